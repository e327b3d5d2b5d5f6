/*
 * Holds the preferences of the level editor: tooltips, undo, tabs, sizes, collapsed lists, window
 * movement and the folder for downloaded levels. Switches and whole numbers are static settings
 * with pass-through accessors. The preview scale, the window movement and the folder go straight
 * to generalPrefs and give their fallback on each read; their setters do not save, so a change
 * needs a later save of the preferences to reach the file.
 */
namespace Zomvara;

// Settings of the level editor.
public static partial class Persistence
{
    /// <summary>
    /// Saved at once, like undo, the window tab and the agreement; the sizes and collapsed lists
    /// below are not.
    /// </summary>
    public static readonly Setting<bool> levelEditorAlwaysShowTooltips = Setting.Switch(
        "level_editor_always_show_tooltips",
        true,
        savesAtOnce: true
    );

    public static bool GetLevelEditorAlwaysShowTooltips() => levelEditorAlwaysShowTooltips.value;

    public static void SetLevelEditorAlwaysShowTooltips(bool value) => levelEditorAlwaysShowTooltips.value = value;

    public static readonly Setting<bool> undoEnabled = Setting.Switch("undo_enabled", true, savesAtOnce: true);

    public static bool GetUndoEnabled() => undoEnabled.value;

    public static void SetUndoEnabled(bool value) => undoEnabled.value = value;

    public static readonly Setting<bool> commentPlaybackEnabled = Setting.Switch("comment_playback_enabled", true);

    public static bool GetCommentPlaybackEnabled() => commentPlaybackEnabled.value;

    public static void SetCommentPlaybackEnabled(bool value) => commentPlaybackEnabled.value = value;

    /// <summary>
    /// The key is "show_window_tab", and the alert about the tab has a setting of its own, so
    /// hiding the tab does not make the alert count as unseen.
    /// </summary>
    public static readonly Setting<bool> windowTabEnabled = Setting.Switch("show_window_tab", false, savesAtOnce: true);

    public static bool GetWindowTabEnabled() => windowTabEnabled.value;

    public static void SetWindowTabEnabled(bool value) => windowTabEnabled.value = value;

    public static readonly Setting<bool> sawWindowTab = Setting.Switch("saw_window_tab_alert", false, savesAtOnce: true);

    public static bool GetSawWindowTab() => sawWindowTab.value;

    public static void SetSawWindowTab(bool value) => sawWindowTab.value = value;

    /// <summary>
    /// This key is in camel case, unlike the others here; with another spelling, players who have
    /// agreed would read as not having done so.
    /// </summary>
    public static readonly Setting<bool> acceptedAgreement = Setting.Switch("acceptedAgreement", false, savesAtOnce: true);

    public static bool GetAcceptedAgreement() => acceptedAgreement.value;

    public static void SetAcceptedAgreement(bool value) => acceptedAgreement.value = value;

    public static readonly Setting<bool> advancedEditorFeatures = Setting.Switch("level_editor_advanced_features", false);

    public static bool GetAdvancedEditorFeatures() => advancedEditorFeatures.value;

    public static void SetAdvancedEditorFeatures(bool value) => advancedEditorFeatures.value = value;

    /// <summary>
    /// Starts at -1, which can't be a real scale, so callers must check for it before they multiply
    /// or divide.
    /// </summary>
    public static readonly Setting<int> levelEditorScaleFactor = Setting.Number("level_editor_scale_factor", -1);

    public static int GetLevelEditorScaleFactor() => levelEditorScaleFactor.value;

    public static void SetLevelEditorScaleFactor(int value) => levelEditorScaleFactor.value = value;

    /// <summary>
    /// Reads 1, the unscaled size, until something is stored. No range is enforced here.
    /// </summary>
    public static float GetLevelEditorGamePreviewScale() => generalPrefs.GetFloat("level_editor_game_preview_scale", 1);

    public static void SetLevelEditorGamePreviewScale(float value) => generalPrefs.Set("level_editor_game_preview_scale", value);

    /// <summary>
    /// The key contains "game_timeline", which the field name does not.
    /// </summary>
    public static readonly Setting<int> levelEditorTimelineHeight = Setting.Number("level_editor_game_timeline_height", 4);

    public static int GetLevelEditorTimelineHeight() => levelEditorTimelineHeight.value;

    public static void SetLevelEditorTimelineHeight(int value) => levelEditorTimelineHeight.value = value;

    public static readonly Setting<bool> levelEditorCollapseSoundEventList = Setting.Switch(
        "level_editor_collapse_sound_event_list",
        false
    );

    public static bool GetLevelEditorCollapseSoundEventList() => levelEditorCollapseSoundEventList.value;

    public static void SetLevelEditorCollapseSoundEventList(bool value) => levelEditorCollapseSoundEventList.value = value;

    public static readonly Setting<bool> levelEditorCollapseActionEventList = Setting.Switch(
        "level_editor_collapse_action_event_list",
        false
    );

    public static bool GetLevelEditorCollapseActionEventList() => levelEditorCollapseActionEventList.value;

    public static void SetLevelEditorCollapseActionEventList(bool value) => levelEditorCollapseActionEventList.value = value;

    /// <summary>
    /// The fallback depends on the system: with nothing stored, Linux gets Simulate and others get
    /// Full. A stored Off also becomes Simulate, by the same translation as in GetWindowMovement.
    /// The two movements have separate keys, so the editor can differ from the game.
    /// </summary>
    public static WindowMovement GetLevelEditorWindowMovement() =>
        OffIsSimulate(
            generalPrefs.GetEnum("level_editor_window_movement", scnBase.isLinux ? WindowMovement.Simulate : WindowMovement.Full)
        );

    /// <summary>
    /// Stores the value untranslated: Off is accepted here but reads back as Simulate.
    /// </summary>
    public static void SetLevelEditorWindowMovement(WindowMovement value) => generalPrefs.Set("level_editor_window_movement", value);

    /// <summary>
    /// Only null leads to the usual folder. It is looked up on each call and not written to the
    /// preferences, so a player without a choice of their own follows CustomLevelsPath.
    /// </summary>
    public static string GetDownloadedLevelsPath() =>
        generalPrefs.GetString("downloaded_levels_path", null) ?? LevelValidation.CustomLevelsPath;

    /// <summary>
    /// The path is stored as given, without a check that the folder exists.
    /// </summary>
    public static void SetDownloadedLevelsPath(string value) => generalPrefs.Set("downloaded_levels_path", value);
}
