using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event of a window, or of all windows.</summary>
public sealed class LevelEventControl_Window(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    public override BlockPlace Measure(TimelineGrid grid) =>
        levelEvent is LevelEvent_ReorderWindows or LevelEvent_DesktopColor
            ? At(grid, 0, grid.cellWidth, ZVEditorConstants.WindowCount)
            : base.Measure(grid);
}
