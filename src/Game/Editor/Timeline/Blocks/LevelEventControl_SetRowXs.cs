using ZVLevelEditor;

namespace Zomvara;

/// <summary>The pattern of skipped beats of a row.</summary>
public sealed class LevelEventControl_SetRowXs(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    private const int PatternWidth = 28;

    public override BlockPlace Measure(TimelineGrid grid) => At(grid, visualRowIndex, PatternWidth);
}
