namespace ZVLevelEditor;

/// <summary>Sets which room lies in front.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_ReorderRooms : LevelEvent_Base
{
    /// <summary>Front to back.</summary>
    [JsonProperty, FixedLength(ZVEditorConstants.RoomCount), ReorderRooms]
    public int[] order { get; set; } = [0, 1, 2, 3];
}
