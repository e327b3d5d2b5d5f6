namespace Zomvara;

// Difficulty and aids for playing.
public static partial class Persistence
{
    public static DefibMode GetDefibrillatorP1() => generalPrefs.GetEnum("defibrillator_p1", DefibMode.Normal);

    public static void SetDefibrillatorP1(DefibMode value) => generalPrefs.Set("defibrillator_p1", value);

    public static DefibMode GetDefibrillatorP2() => generalPrefs.GetEnum("defibrillator_p2", DefibMode.Normal);

    public static void SetDefibrillatorP2(DefibMode value) => generalPrefs.Set("defibrillator_p2", value);

    public static bool GetExtraDifficultyOptions() => generalPrefs.GetBool("extra_difficulty_options", defaultValue: false);

    public static void SetExtraDifficultyOptions(bool value) => generalPrefs.Set("extra_difficulty_options", value);

    public static bool GetTapsOnly() => generalPrefs.GetBool("taps_only", defaultValue: false);

    public static void SetTapsOnly(bool value) => generalPrefs.Set("taps_only", value);

    public static bool GetDrumMode() => generalPrefs.GetBool("drum_mode", defaultValue: false);

    public static void SetDrumMode(bool value) => generalPrefs.Set("drum_mode", value);

    public static bool GetAudibleSkipBeats() => generalPrefs.GetBool("audible_skip_beats", defaultValue: false);

    public static void SetAudibleSkipBeats(bool value) => generalPrefs.Set("audible_skip_beats", value);

    public static bool GetSwapP1AndP2Controls() => generalPrefs.GetBool("swap_p1_and_p2_controls", defaultValue: false);

    public static void SetSwapP1AndP2Controls(bool value) => generalPrefs.Set("swap_p1_and_p2_controls", value);
}
