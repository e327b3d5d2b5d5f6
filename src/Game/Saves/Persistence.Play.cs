/*
 * Declares the settings that change how the game is played, as static Setting objects with thin
 * getters and setters over their value. The two defibrillator settings are choices of a DefibMode,
 * and the others are switches that start off. Nothing is checked or combined here, so callers must
 * apply the effects and any rules between the settings themselves.
 */
namespace Zomvara;

// Difficulty and aids for playing.
public static partial class Persistence
{
    /// <summary>
    /// Each player has a separate object and a separate name, so changing P1 leaves P2 as it is.
    /// Both start at DefibMode.Normal.
    /// </summary>
    public static readonly Setting<DefibMode> defibrillatorP1 = Setting.Choice("defibrillator_p1", DefibMode.Normal);

    public static DefibMode GetDefibrillatorP1() => defibrillatorP1.value;

    public static void SetDefibrillatorP1(DefibMode value) => defibrillatorP1.value = value;

    public static readonly Setting<DefibMode> defibrillatorP2 = Setting.Choice("defibrillator_p2", DefibMode.Normal);

    public static DefibMode GetDefibrillatorP2() => defibrillatorP2.value;

    public static void SetDefibrillatorP2(DefibMode value) => defibrillatorP2.value = value;

    public static readonly Setting<bool> extraDifficultyOptions = Setting.Switch("extra_difficulty_options", false);

    public static bool GetExtraDifficultyOptions() => extraDifficultyOptions.value;

    public static void SetExtraDifficultyOptions(bool value) => extraDifficultyOptions.value = value;

    public static readonly Setting<bool> tapsOnly = Setting.Switch("taps_only", false);

    public static bool GetTapsOnly() => tapsOnly.value;

    public static void SetTapsOnly(bool value) => tapsOnly.value = value;

    public static readonly Setting<bool> drumMode = Setting.Switch("drum_mode", false);

    public static bool GetDrumMode() => drumMode.value;

    public static void SetDrumMode(bool value) => drumMode.value = value;

    public static readonly Setting<bool> audibleSkipBeats = Setting.Switch("audible_skip_beats", false);

    public static bool GetAudibleSkipBeats() => audibleSkipBeats.value;

    public static void SetAudibleSkipBeats(bool value) => audibleSkipBeats.value = value;

    /// <summary>
    /// Only records the choice. The defibrillator settings above are not exchanged when this is
    /// switched on.
    /// </summary>
    public static readonly Setting<bool> swapP1AndP2Controls = Setting.Switch("swap_p1_and_p2_controls", false);

    public static bool GetSwapP1AndP2Controls() => swapP1AndP2Controls.value;

    public static void SetSwapP1AndP2Controls(bool value) => swapP1AndP2Controls.value = value;
}
