namespace ZVLevelEditor;

/// <summary>Sets which room lies in front.</summary>
[LevelEventInfo]
public sealed class LevelEvent_ReorderRooms : LevelEvent_Base
{
    /// <summary>The numbers, from front to back.</summary>
    [JsonProperty, FixedLength(ZVEditorConstants.RoomCount), ReorderRooms]
    public int[] order { get; set; } = [0, 1, 2, 3];

    public override void Run() =>
        RunOnBeat(() =>
        {
            for (var i = 0; i < order.Length; i++)
                if (game.rooms.ElementAtOrDefault(order[i]) is { quadRenderer: { } quad })
                    quad.sortingOrder = ZVEditorConstants.RoomCount - i;
        });
}
