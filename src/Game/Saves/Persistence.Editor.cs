namespace Zomvara;

// Settings of the level editor.
public static partial class Persistence
{
    public static bool GetLevelEditorAlwaysShowTooltips() => generalPrefs.GetBool("level_editor_always_show_tooltips", defaultValue: true);

    public static void SetLevelEditorAlwaysShowTooltips(bool value) => SetAndSave("level_editor_always_show_tooltips", value);

    public static bool GetUndoEnabled() => generalPrefs.GetBool("undo_enabled", defaultValue: true);

    public static void SetUndoEnabled(bool value) => SetAndSave("undo_enabled", value);

    public static bool GetCommentPlaybackEnabled() => generalPrefs.GetBool("comment_playback_enabled", defaultValue: true);

    public static void SetCommentPlaybackEnabled(bool value) => generalPrefs.Set("comment_playback_enabled", value);

    public static bool GetWindowTabEnabled() => generalPrefs.GetBool("show_window_tab", defaultValue: false);

    public static void SetWindowTabEnabled(bool value) => SetAndSave("show_window_tab", value);

    public static bool GetSawWindowTab() => generalPrefs.GetBool("saw_window_tab_alert", defaultValue: false);

    public static void SetSawWindowTab(bool value) => SetAndSave("saw_window_tab_alert", value);

    public static bool GetAcceptedAgreement() => generalPrefs.GetBool("acceptedAgreement", defaultValue: false);

    public static void SetAcceptedAgreement(bool value) => SetAndSave("acceptedAgreement", value);

    public static bool GetAdvancedEditorFeatures() => generalPrefs.GetBool("level_editor_advanced_features", defaultValue: false);

    public static void SetAdvancedEditorFeatures(bool value) => generalPrefs.Set("level_editor_advanced_features", value);

    public static int GetLevelEditorScaleFactor() => generalPrefs.GetInt("level_editor_scale_factor", -1);

    public static void SetLevelEditorScaleFactor(int value) => generalPrefs.Set("level_editor_scale_factor", value);

    public static float GetLevelEditorGamePreviewScale() => generalPrefs.GetFloat("level_editor_game_preview_scale", 1);

    public static void SetLevelEditorGamePreviewScale(float value) => generalPrefs.Set("level_editor_game_preview_scale", value);

    public static int GetLevelEditorTimelineHeight() => generalPrefs.GetInt("level_editor_game_timeline_height", 4);

    public static void SetLevelEditorTimelineHeight(int value) => generalPrefs.Set("level_editor_game_timeline_height", value);

    public static bool GetLevelEditorCollapseSoundEventList() =>
        generalPrefs.GetBool("level_editor_collapse_sound_event_list", defaultValue: false);

    public static void SetLevelEditorCollapseSoundEventList(bool value) =>
        generalPrefs.Set("level_editor_collapse_sound_event_list", value);

    public static bool GetLevelEditorCollapseActionEventList() =>
        generalPrefs.GetBool("level_editor_collapse_action_event_list", defaultValue: false);

    public static void SetLevelEditorCollapseActionEventList(bool value) =>
        generalPrefs.Set("level_editor_collapse_action_event_list", value);

    public static WindowMovement GetLevelEditorWindowMovement() =>
        OffIsSimulate(
            generalPrefs.GetEnum("level_editor_window_movement", scnBase.isLinux ? WindowMovement.Simulate : WindowMovement.Full)
        );

    public static void SetLevelEditorWindowMovement(WindowMovement value) => generalPrefs.Set("level_editor_window_movement", value);

    public static string GetDownloadedLevelsPath() =>
        generalPrefs.GetString("downloaded_levels_path", null) ?? LevelValidation.CustomLevelsPath;

    public static void SetDownloadedLevelsPath(string value) => generalPrefs.Set("downloaded_levels_path", value);
}
