namespace Zomvara;

// What makes the game easier to see and hear.
public static partial class Persistence
{
    public const bool UsualReducePixelFontUsage = false;

    public static AccessibilityScope GetAccessibilityScope() =>
        generalPrefs.GetEnum("accessibility_scope", AccessibilityScope.StoryLevelsOnly);

    public static void SetAccessibilityScope(AccessibilityScope value) => generalPrefs.Set("accessibility_scope", value);

    public static int GetFlashIntensity() => Math.Clamp(generalPrefs.GetInt("flash_intensity", 100), 0, 100);

    public static void SetFlashIntensity(int value) => generalPrefs.Set("flash_intensity", value);

    public static int GetBackgroundDimming() => Math.Clamp(generalPrefs.GetInt("background_dimming", 0), 0, 100);

    public static void SetBackgroundDimming(int value) => generalPrefs.Set("background_dimming", value);

    public static bool GetReducedFlash() => generalPrefs.GetBool("reduced_flash", defaultValue: false);

    public static void SetReducedFlash(bool value) => generalPrefs.Set("reduced_flash", value);

    public static bool GetReducePixelFontUsage() => generalPrefs.GetBool("reduce_pixel_font_usage", UsualReducePixelFontUsage);

    public static void SetReducePixelFontUsage(bool value) => SetAndSave("reduce_pixel_font_usage", value);

    public static bool GetInstantDialogue() => generalPrefs.GetBool("instant_dialogue", defaultValue: false);

    public static void SetInstantDialogue(bool value) => generalPrefs.Set("instant_dialogue", value);

    public static bool GetFastMenu() => generalPrefs.GetBool("fast_menu", defaultValue: false);

    public static void SetFastMenu(bool value) => generalPrefs.Set("fast_menu", value);

    public static bool GetNarration() => generalPrefs.GetBool("narration", defaultValue: true);

    public static void SetNarration(bool value) => generalPrefs.Set("narration", value);

    public static bool GetForceSAPINarration() => generalPrefs.GetBool("force_sapi_narration", defaultValue: false);

    public static void SetForceSAPINarration(bool value) => generalPrefs.Set("force_sapi_narration", value);

    public static int GetSpeechRate() => generalPrefs.GetInt("speech_rate", 0);

    public static void SetSpeechRate(int value) => generalPrefs.Set("speech_rate", value);

    public static int GetSpeechVolume() => generalPrefs.GetInt("speech_volume", 11);

    public static void SetSpeechVolume(int value) => generalPrefs.Set("speech_volume", value);

    public static bool GetNarrateSubtitles() => generalPrefs.GetBool("narrate_subtitles", defaultValue: true);

    public static void SetNarrateSubtitles(bool value) => generalPrefs.Set("narrate_subtitles", value);

    public static bool GetNarrateDescriptions() => generalPrefs.GetBool("narrate_descriptions", defaultValue: true);

    public static void SetNarrateDescriptions(bool value) => generalPrefs.Set("narrate_descriptions", value);

    public static ReportPosition GetLevelSelectReportPosition() =>
        generalPrefs.GetEnum("level_select_report_position", ReportPosition.Once);

    public static void SetLevelSelectReportPosition(ReportPosition value) => generalPrefs.Set("level_select_report_position", value);

    public static ReportPosition GetOtherMenusReportPosition() => generalPrefs.GetEnum("other_menus_report_position", ReportPosition.Once);

    public static void SetOtherMenusReportPosition(ReportPosition value) => generalPrefs.Set("other_menus_report_position", value);

    public static bool GetForceNarrateCustomLevels() => generalPrefs.GetBool("force_narrate_custom_levels", defaultValue: false);

    public static void SetForceNarrateCustomLevels(bool value) => generalPrefs.Set("force_narrate_custom_levels", value);

    // The usual values are those that hold while nothing is stored.

    public static void RestoreNarration() =>
        generalPrefs.Remove(
            "narration",
            "speech_rate",
            "speech_volume",
            "narrate_subtitles",
            "narrate_descriptions",
            "level_select_report_position",
            "other_menus_report_position",
            "force_narrate_custom_levels",
            "force_sapi_narration"
        );

    /// <summary>Some players can't do without the other aids of the page, so those stay.</summary>
    public static void RestoreComfort() =>
        generalPrefs.Remove("extra_difficulty_options", "window_movement", "audible_skip_beats", "flash_intensity", "background_dimming");
}
