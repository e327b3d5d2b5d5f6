namespace ZVLevelEditor;

/// <summary>Shows or hides a decoration.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed partial class LevelEvent_SetVisible : LevelEvent_Base
{
    [JsonProperty(customLocalizationKey: "editor.SetVisible.visible"), ToggleGroup]
    public bool visible { get; set; } = true;
}
