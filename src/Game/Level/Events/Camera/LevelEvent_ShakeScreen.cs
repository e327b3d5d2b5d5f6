namespace ZVLevelEditor;

public enum EditorShakeType
{
    Normal,
    Smooth,
    Rotate,
    BassDrop,
}

/// <summary>Shakes the picture.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_ShakeScreen : LevelEvent_Base
{
    [JsonProperty, ToggleGroup]
    public StrengthLevel shakeLevel { get; set; } = StrengthLevel.Medium;

    [JsonProperty, ToggleGroup(options: [nameof(EditorShakeType.Normal), nameof(EditorShakeType.Smooth), nameof(EditorShakeType.Rotate)])]
    public EditorShakeType shakeType { get; set; }
}
