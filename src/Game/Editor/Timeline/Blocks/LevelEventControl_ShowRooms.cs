using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event for all rooms at once.</summary>
public sealed class LevelEventControl_ShowRooms(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    public override BlockPlace Measure(TimelineGrid grid) =>
        isBase ? base.Measure(grid) : At(grid, 0, grid.cellWidth, ZVEditorConstants.RoomCount);
}
