/*
 * Holds the volumes, the stereo panning and the pitch options of the beat sounds as static
 * settings with pass-through getters and setters. Volumes are whole steps from 0 to 11, and
 * GetVolume forces a stored number into that range when it is read, so a damaged or hand-edited
 * file can't give its callers more. Panning and pitch are plain numbers and switches outside that
 * scale. Setting a value here does not touch the sound that is playing; whoever changes it must
 * also have it applied.
 */
namespace Zomvara;

// Volumes and other settings of the sound.
public static partial class Persistence
{
    /// <summary>
    /// The top step of the volume scale. GetVolume clamps to it on reading: a stored 14 comes back
    /// as 11 and a stored -2 as 0, while the file keeps the odd number. The usual value passes
    /// through the same clamp.
    /// </summary>
    private const int MostVolume = 11;

    /// <summary>Each volume is a number of steps from 0 to 11.</summary>
    public static int GetVolume(string key, int usual) => Math.Clamp(generalPrefs.GetInt(key, usual), 0, MostVolume);

    /// <summary>
    /// Starts lower than most other volumes. Load writes 10 instead when the settings count as
    /// release 26 or older and have no "global_volume" key, so the 7 shows only where that upgrade
    /// did not run.
    /// </summary>
    public static readonly Setting<int> globalVolume = Setting.Volume("global_volume", 7);

    public static int GetGlobalVolume() => globalVolume.value;

    public static void SetGlobalVolume(int value) => globalVolume.value = value;

    /// <summary>
    /// Starts at 10, one step below the top, which leaves the player room to raise it. The other
    /// volumes do the same, except the global and the ambience volume, which start at 7.
    /// </summary>
    public static readonly Setting<int> musicVolume = Setting.Volume("music_volume", 10);

    public static int GetMusicVolume() => musicVolume.value;

    public static void SetMusicVolume(int value) => musicVolume.value = value;

    public static readonly Setting<int> gameplayVolume = Setting.Volume("gameplay_volume", 10);

    public static int GetGameplayVolume() => gameplayVolume.value;

    public static void SetGameplayVolume(int value) => gameplayVolume.value = value;

    /// <summary>
    /// Beat sounds, hit sounds and cue sounds have a key each, so none of them follows when another
    /// is changed.
    /// </summary>
    public static readonly Setting<int> beatsoundsVolume = Setting.Volume("beatsounds_volume", 10);

    public static int GetBeatsoundsVolume() => beatsoundsVolume.value;

    public static void SetBeatsoundsVolume(int value) => beatsoundsVolume.value = value;

    public static readonly Setting<int> hitsoundsVolume = Setting.Volume("hitsounds_volume", 10);

    public static int GetHitsoundsVolume() => hitsoundsVolume.value;

    public static void SetHitsoundsVolume(int value) => hitsoundsVolume.value = value;

    public static readonly Setting<int> countingVoiceVolume = Setting.Volume("counting_voice_volume", 10);

    public static int GetCountingVoiceVolume() => countingVoiceVolume.value;

    public static void SetCountingVoiceVolume(int value) => countingVoiceVolume.value = value;

    public static readonly Setting<int> cuesoundsVolume = Setting.Volume("cuesounds_volume", 10);

    public static int GetCuesoundsVolume() => cuesoundsVolume.value;

    public static void SetCuesoundsVolume(int value) => cuesoundsVolume.value = value;

    public static readonly Setting<int> feedbackVolume = Setting.Volume("feedback_volume", 10);

    public static int GetFeedbackVolume() => feedbackVolume.value;

    public static void SetFeedbackVolume(int value) => feedbackVolume.value = value;

    public static readonly Setting<int> interfaceVolume = Setting.Volume("interface_volume", 10);

    public static int GetInterfaceVolume() => interfaceVolume.value;

    public static void SetInterfaceVolume(int value) => interfaceVolume.value = value;

    public static readonly Setting<int> dialogueVolume = Setting.Volume("dialogue_volume", 10);

    public static int GetDialogueVolume() => dialogueVolume.value;

    public static void SetDialogueVolume(int value) => dialogueVolume.value = value;

    /// <summary>
    /// Starts three steps below the music and the dialogue.
    /// </summary>
    public static readonly Setting<int> ambienceVolume = Setting.Volume("ambience_volume", 7);

    public static int GetAmbienceVolume() => ambienceVolume.value;

    public static void SetAmbienceVolume(int value) => ambienceVolume.value = value;

    public static readonly Setting<int> levelEditorVolume = Setting.Volume("level_editor_volume", 10);

    public static int GetLevelEditorVolume() => levelEditorVolume.value;

    public static void SetLevelEditorVolume(int value) => levelEditorVolume.value = value;

    public static readonly Setting<bool> muteInBackground = Setting.Switch("mute_in_background", false);

    public static bool GetMuteInBackground() => muteInBackground.value;

    public static void SetMuteInBackground(bool value) => muteInBackground.value = value;

    /// <summary>
    /// Goes from 0 to 200 with the start in the middle, so panning can be doubled as well as
    /// removed.
    /// </summary>
    public static readonly Setting<int> panningStrength = Setting.Number("panning_strength", 100, 0, 200);

    public static int GetPanningStrength() => panningStrength.value;

    public static void SetPanningStrength(int value) => panningStrength.value = value;

    /// <summary>
    /// A narrower range than for panningStrength: 40 to 100, starting at 80. A value such as 20 or
    /// 150 fits there but not here, so the two can't simply be copied into each other.
    /// </summary>
    public static readonly Setting<int> panningStrength2P = Setting.Number("panning_strength_2P", 80, 40, 100);

    public static int GetPanningStrength2P() => panningStrength2P.value;

    public static void SetPanningStrength2P(int value) => panningStrength2P.value = value;

    /// <summary>
    /// Kept apart from both strengths, which are never negative within their ranges; the direction
    /// has to be read from here.
    /// </summary>
    public static readonly Setting<bool> panningInvert = Setting.Switch("panning_invert", false);

    public static bool GetPanningInvert() => panningInvert.value;

    public static void SetPanningInvert(bool value) => panningInvert.value = value;

    /// <summary>
    /// Given without bounds, so code that computes with it should not assume any.
    /// </summary>
    public static readonly Setting<int> beatsoundPitchVariance = Setting.Number("beatsound_pitch_variance", 5);

    public static int GetBeatsoundPitchVariance() => beatsoundPitchVariance.value;

    public static void SetBeatsoundPitchVariance(int value) => beatsoundPitchVariance.value = value;

    /// <summary>
    /// Stored apart from the variance: switching the mode does not reset the number above.
    /// </summary>
    public static readonly Setting<bool> beatsoundPitchMode = Setting.Switch("beatsound_pitch_mode", false);

    public static bool GetBeatsoundPitchMode() => beatsoundPitchMode.value;

    public static void SetBeatsoundPitchMode(bool value) => beatsoundPitchMode.value = value;

    /// <summary>
    /// No volume getter looks at this switch, so volumes that were changed while it was on stay in
    /// force after it is switched off.
    /// </summary>
    public static readonly Setting<bool> moreVolumeSettings = Setting.Switch("more_volume_settings", false);

    public static bool GetMoreVolumeSettings() => moreVolumeSettings.value;

    public static void SetMoreVolumeSettings(bool value) => moreVolumeSettings.value = value;
}
