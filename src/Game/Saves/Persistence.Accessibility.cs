/*
 * Holds the player's choices about flashes, fonts, dialogue, menus and spoken narration, and
 * nothing here acts on them. Each choice is a static Setting with a text key and a starting value,
 * and its getter and setter only pass through to that Setting's value, so code that uses the
 * methods and code that uses the field see the same state. The key ties a choice to what was
 * stored earlier: under a changed key the stored value is no longer found.
 */
namespace Zomvara;

// What makes the game easier to see and hear.
public static partial class Persistence
{
    /// <summary>
    /// As a constant it is filled in at compile time, so the setting below can use it whatever the
    /// order in which static fields of this partial class are initialized across its parts.
    /// </summary>
    public const bool UsualReducePixelFontUsage = false;

    /// <summary>
    /// The starting value is the second member of the enum, so default(AccessibilityScope), which
    /// is StoryLevelsOnly, must not be used in its place.
    /// </summary>
    public static readonly Setting<AccessibilityScope> accessibilityScope = Setting.Choice(
        "accessibility_scope",
        AccessibilityScope.AllLevels
    );

    public static AccessibilityScope GetAccessibilityScope() => accessibilityScope.value;

    public static void SetAccessibilityScope(AccessibilityScope value) => accessibilityScope.value = value;

    /// <summary>
    /// Starts at the top of its range of 0 to 100, so a player who never touched it gets the full
    /// intensity.
    /// </summary>
    public static readonly Setting<int> flashIntensity = Setting.Number("flash_intensity", 100, 0, 100);

    public static int GetFlashIntensity() => flashIntensity.value;

    public static void SetFlashIntensity(int value) => flashIntensity.value = value;

    /// <summary>
    /// Has the same range as the flash intensity but starts at the bottom: 0 means no dimming.
    /// </summary>
    public static readonly Setting<int> backgroundDimming = Setting.Number("background_dimming", 0, 0, 100);

    public static int GetBackgroundDimming() => backgroundDimming.value;

    public static void SetBackgroundDimming(int value) => backgroundDimming.value = value;

    /// <summary>
    /// Independent of flashIntensity: switching this on leaves that number as it was, so code that
    /// cares about flashes has to read both.
    /// </summary>
    public static readonly Setting<bool> reducedFlash = Setting.Switch("reduced_flash", false);

    public static bool GetReducedFlash() => reducedFlash.value;

    public static void SetReducedFlash(bool value) => reducedFlash.value = value;

    /// <summary>
    /// The only setting in this group that asks to be saved at once; the others leave that argument
    /// out.
    /// </summary>
    public static readonly Setting<bool> reducePixelFontUsage = Setting.Switch(
        "reduce_pixel_font_usage",
        UsualReducePixelFontUsage,
        savesAtOnce: true
    );

    public static bool GetReducePixelFontUsage() => reducePixelFontUsage.value;

    public static void SetReducePixelFontUsage(bool value) => reducePixelFontUsage.value = value;

    public static readonly Setting<bool> instantDialogue = Setting.Switch("instant_dialogue", false);

    public static bool GetInstantDialogue() => instantDialogue.value;

    public static void SetInstantDialogue(bool value) => instantDialogue.value = value;

    public static readonly Setting<bool> fastMenu = Setting.Switch("fast_menu", false);

    public static bool GetFastMenu() => fastMenu.value;

    public static void SetFastMenu(bool value) => fastMenu.value = value;

    /// <summary>
    /// On for new players. Load switches it off through SetNarration when the settings come from
    /// release 39 or older, hold no "narration" key, and some slot has passed the first act.
    /// </summary>
    public static readonly Setting<bool> narration = Setting.Switch("narration", true);

    public static bool GetNarration() => narration.value;

    public static void SetNarration(bool value) => narration.value = value;

    public static readonly Setting<bool> forceSAPINarration = Setting.Switch("force_sapi_narration", false);

    public static bool GetForceSAPINarration() => forceSAPINarration.value;

    public static void SetForceSAPINarration(bool value) => forceSAPINarration.value = value;

    /// <summary>
    /// No bounds are given here, unlike for flashIntensity, so a reader can't count on a range.
    /// </summary>
    public static readonly Setting<int> speechRate = Setting.Number("speech_rate", 0);

    public static int GetSpeechRate() => speechRate.value;

    public static void SetSpeechRate(int value) => speechRate.value = value;

    /// <summary>
    /// Starts at 11, the same number as MostVolume, but is made with Setting.Number and without
    /// bounds, not with Setting.Volume like the volumes of the mixer.
    /// </summary>
    public static readonly Setting<int> speechVolume = Setting.Number("speech_volume", 11);

    public static int GetSpeechVolume() => speechVolume.value;

    public static void SetSpeechVolume(int value) => speechVolume.value = value;

    public static readonly Setting<bool> narrateSubtitles = Setting.Switch("narrate_subtitles", true);

    public static bool GetNarrateSubtitles() => narrateSubtitles.value;

    public static void SetNarrateSubtitles(bool value) => narrateSubtitles.value = value;

    public static readonly Setting<bool> narrateDescriptions = Setting.Switch("narrate_descriptions", true);

    public static bool GetNarrateDescriptions() => narrateDescriptions.value;

    public static void SetNarrateDescriptions(bool value) => narrateDescriptions.value = value;

    /// <summary>
    /// Level selection and the other menus have separate keys, so changing one leaves the other
    /// alone, though both start at Once.
    /// </summary>
    public static readonly Setting<ReportPosition> levelSelectReportPosition = Setting.Choice(
        "level_select_report_position",
        ReportPosition.Once
    );

    public static ReportPosition GetLevelSelectReportPosition() => levelSelectReportPosition.value;

    public static void SetLevelSelectReportPosition(ReportPosition value) => levelSelectReportPosition.value = value;

    public static readonly Setting<ReportPosition> otherMenusReportPosition = Setting.Choice(
        "other_menus_report_position",
        ReportPosition.Once
    );

    public static ReportPosition GetOtherMenusReportPosition() => otherMenusReportPosition.value;

    public static void SetOtherMenusReportPosition(ReportPosition value) => otherMenusReportPosition.value = value;

    public static readonly Setting<bool> forceNarrateCustomLevels = Setting.Switch("force_narrate_custom_levels", false);

    public static bool GetForceNarrateCustomLevels() => forceNarrateCustomLevels.value;

    public static void SetForceNarrateCustomLevels(bool value) => forceNarrateCustomLevels.value = value;
}
