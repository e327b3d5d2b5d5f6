/*
 * Places an event on its decoration's line, no wider than a cell or IconCell, and draws tints in
 * their own colours.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event of a decoration, on its line.</summary>
public sealed class LevelEventControl_Sprite(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    public override BlockPlace Measure(TimelineGrid grid) => At(grid, SpriteLine, Math.Min(grid.cellWidth, IconCell));

    protected override void Draw(BlockElement on, TimelineGrid grid)
    {
        // Unless tint.tint is true, the fill colour is null, though the border is still passed on.
        if (levelEvent is LevelEvent_Tint tint)
            DrawTinted(on, tint.tint == true ? tint.tintColor.ToColor(document.colorPalette) : null, tint.border, tint.borderColor);
        else
            base.Draw(on, grid);
    }
}
