/*
 * Stretches events that reorder windows or colour the desktop over WindowCount lines from the top,
 * since they concern all windows, and leaves other events to the base class.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event of a window, or of all windows.</summary>
public sealed class LevelEventControl_Window(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    public override BlockPlace Measure(TimelineGrid grid) =>
        levelEvent is LevelEvent_ReorderWindows or LevelEvent_DesktopColor
            ? At(grid, 0, grid.cellWidth, ZVEditorConstants.WindowCount)
            : base.Measure(grid);

    protected override void Draw(BlockElement on, TimelineGrid grid)
    {
        // Without an endColor, null goes to AddIcon as the colour.
        if (levelEvent is LevelEvent_ReorderWindows reorder)
            DrawOrder(on, reorder.order);
        else if (levelEvent is LevelEvent_DesktopColor desktop)
            on.AddIcon(Icon(), desktop.endColor?.ToColor(document.colorPalette));
        else
            base.Draw(on, grid);
    }
}
