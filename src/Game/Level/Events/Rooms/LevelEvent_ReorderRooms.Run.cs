/*
 * Gives the listed rooms falling sorting orders on the beat: the first gets RoomCount, the next
 * one less.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_ReorderRooms
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            for (var i = 0; i < order.Length; i++)
                if (game.rooms.ElementAtOrDefault(order[i]) is { quadRenderer: { } quad })
                    quad.sortingOrder = ZVEditorConstants.RoomCount - i;
        });
}
