/*
 * Places the event's block on the line of its row, at most one icon wide.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event that changes its row.</summary>
public sealed class LevelEventControl_RowAction(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    public override BlockPlace Measure(TimelineGrid grid) => At(grid, visualRowIndex, Math.Min(grid.cellWidth, IconCell));
}
