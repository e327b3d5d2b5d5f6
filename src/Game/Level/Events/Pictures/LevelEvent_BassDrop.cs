namespace ZVLevelEditor;

public enum StrengthLevel
{
    Low,
    Medium,
    High,
}

/// <summary>Lets the picture quake as the bass drops.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_BassDrop : LevelEvent_Base
{
    [JsonProperty, Description("editor.BassDrop.description")]
    public string? description => null;

    [JsonProperty, ToggleGroup]
    public StrengthLevel strength { get; set; } = StrengthLevel.High;
}
