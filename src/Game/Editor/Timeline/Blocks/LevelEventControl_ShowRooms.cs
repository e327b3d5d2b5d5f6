/*
 * Draws events that concern all rooms as one tall block, with either the order of the rooms or a
 * window for each.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event for all rooms at once.</summary>
public sealed class LevelEventControl_ShowRooms(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    private const int LargestRoom = 10;

    public override BlockPlace Measure(TimelineGrid grid) =>
        isBase ? base.Measure(grid) : At(grid, 0, grid.cellWidth, ZVEditorConstants.RoomCount);

    protected override void Draw(BlockElement on, TimelineGrid grid)
    {
        if (levelEvent is LevelEvent_ReorderRooms reorder)
            DrawOrder(on, reorder.order);
        else if (levelEvent is LevelEvent_ShowRooms)
            for (var room = 0; room < ZVEditorConstants.RoomCount; room++)
                DrawRoom(on, grid, room, levelEvent.rooms.Contains(room));
        else
            base.Draw(on, grid);
    }

    /// <summary>A bright window is a room that is seen.</summary>
    private static void DrawRoom(BlockElement on, TimelineGrid grid, int room, bool isShown)
    {
        // Leaves two pixels free on both sides in narrow cells.
        var width = Math.Min(LargestRoom, on.rectTransform.width - 4);
        var height = MathF.Floor(grid.cellHeight * 0.6f);
        var x = MathF.Floor((on.rectTransform.width - width) / 2);
        // Centres the window in its room's line: with cells 20 high it is 12 high, and room 1
        // begins at 20 + 4 = 24.
        var y = room * grid.cellHeight + MathF.Floor((grid.cellHeight - height) / 2);
        on.drawing.Add(x, y, width, height, Theme.Ink);
        on.drawing.Add(x + 1, y + 1, width - 2, height - 2, isShown ? Theme.Paper : EditorLook.ShadeOf(Tab.Rooms));
        if (isShown)
            on.drawing.Add(x + 1, y + height - 3, width - 2, 2, Theme.Yellow);
    }
}
