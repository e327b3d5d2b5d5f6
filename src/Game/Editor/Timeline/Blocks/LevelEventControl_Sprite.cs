using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event of a decoration, on its line.</summary>
public sealed class LevelEventControl_Sprite(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    public override BlockPlace Measure(TimelineGrid grid) => At(grid, SpriteLine, Math.Min(grid.cellWidth, IconCell));
}
