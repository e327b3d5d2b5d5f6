namespace Zomvara;

// Volumes and other settings of the sound.
public static partial class Persistence
{
    public static int GetGlobalVolume() => GetVolume("global_volume", 7);

    public static void SetGlobalVolume(int value) => generalPrefs.Set("global_volume", value);

    public static int GetMusicVolume() => GetVolume("music_volume", 10);

    public static void SetMusicVolume(int value) => generalPrefs.Set("music_volume", value);

    public static int GetGameplayVolume() => GetVolume("gameplay_volume", 10);

    public static void SetGameplayVolume(int value) => generalPrefs.Set("gameplay_volume", value);

    public static int GetBeatsoundsVolume() => GetVolume("beatsounds_volume", 10);

    public static void SetBeatsoundsVolume(int value) => generalPrefs.Set("beatsounds_volume", value);

    public static int GetHitsoundsVolume() => GetVolume("hitsounds_volume", 10);

    public static void SetHitsoundsVolume(int value) => generalPrefs.Set("hitsounds_volume", value);

    public static int GetCountingVoiceVolume() => GetVolume("counting_voice_volume", 10);

    public static void SetCountingVoiceVolume(int value) => generalPrefs.Set("counting_voice_volume", value);

    public static int GetCuesoundsVolume() => GetVolume("cuesounds_volume", 10);

    public static void SetCuesoundsVolume(int value) => generalPrefs.Set("cuesounds_volume", value);

    public static int GetFeedbackVolume() => GetVolume("feedback_volume", 10);

    public static void SetFeedbackVolume(int value) => generalPrefs.Set("feedback_volume", value);

    public static int GetInterfaceVolume() => GetVolume("interface_volume", 10);

    public static void SetInterfaceVolume(int value) => generalPrefs.Set("interface_volume", value);

    public static int GetDialogueVolume() => GetVolume("dialogue_volume", 10);

    public static void SetDialogueVolume(int value) => generalPrefs.Set("dialogue_volume", value);

    public static int GetAmbienceVolume() => GetVolume("ambience_volume", 7);

    public static void SetAmbienceVolume(int value) => generalPrefs.Set("ambience_volume", value);

    public static int GetLevelEditorVolume() => GetVolume("level_editor_volume", 10);

    public static void SetLevelEditorVolume(int value) => generalPrefs.Set("level_editor_volume", value);

    public static bool GetMuteInBackground() => generalPrefs.GetBool("mute_in_background", defaultValue: false);

    public static void SetMuteInBackground(bool value) => generalPrefs.Set("mute_in_background", value);

    public static int GetPanningStrength() => Math.Clamp(generalPrefs.GetInt("panning_strength", 100), 0, 200);

    public static void SetPanningStrength(int value) => generalPrefs.Set("panning_strength", value);

    public static int GetPanningStrength2P() => Math.Clamp(generalPrefs.GetInt("panning_strength_2P", 80), 40, 100);

    public static void SetPanningStrength2P(int value) => generalPrefs.Set("panning_strength_2P", value);

    public static bool GetPanningInvert() => generalPrefs.GetBool("panning_invert", defaultValue: false);

    public static void SetPanningInvert(bool value) => generalPrefs.Set("panning_invert", value);

    public static int GetBeatsoundPitchVariance() => generalPrefs.GetInt("beatsound_pitch_variance", 5);

    public static void SetBeatsoundPitchVariance(int value) => generalPrefs.Set("beatsound_pitch_variance", value);

    public static bool GetBeatsoundPitchMode() => generalPrefs.GetBool("beatsound_pitch_mode", defaultValue: false);

    public static void SetBeatsoundPitchMode(bool value) => generalPrefs.Set("beatsound_pitch_mode", value);

    // The usual values are those that hold while nothing is stored.

    public static void RestoreVolumes() =>
        generalPrefs.Remove(
            "global_volume",
            "music_volume",
            "gameplay_volume",
            "beatsounds_volume",
            "hitsounds_volume",
            "counting_voice_volume",
            "cuesounds_volume",
            "feedback_volume",
            "interface_volume",
            "dialogue_volume",
            "ambience_volume",
            "mute_in_background"
        );

    public static void RestorePanning() =>
        generalPrefs.Remove(
            "panning_strength",
            "panning_strength_2P",
            "panning_invert",
            "beatsound_pitch_variance",
            "beatsound_pitch_mode"
        );

    public static bool GetMoreVolumeSettings() => generalPrefs.GetBool("more_volume_settings", defaultValue: false);

    public static void SetMoreVolumeSettings(bool value) => generalPrefs.Set("more_volume_settings", value);
}
