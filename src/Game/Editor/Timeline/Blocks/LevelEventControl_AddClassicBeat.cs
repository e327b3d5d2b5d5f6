using ZVLevelEditor;

namespace Zomvara;

/// <summary>Beats of a row: each pulse is a mark at its exact time.</summary>
public sealed class LevelEventControl_AddClassicBeat(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    private const int FullLength = 7;
    private const int FreeTimeWidth = 7;

    /// <summary>From the first pulse to the hit of the last loop.</summary>
    private float beats =>
        levelEvent switch
        {
            LevelEvent_AddClassicBeat classic => ((classic.length ?? FullLength) - 1) * classic.tick,
            LevelEvent_AddOneshotBeat oneshot => oneshot.tick + ActualDelay(oneshot) + oneshot.interval * oneshot.loops,
            _ => 0,
        };

    internal override double lengthInBeats => float.IsFinite(beats) ? beats : 0;

    public override BlockPlace Measure(TimelineGrid grid)
    {
        var width = levelEvent switch
        {
            LevelEvent_AddClassicBeat or LevelEvent_AddOneshotBeat => Math.Max(2, (float)lengthInBeats * grid.cellWidth),
            LevelEvent_AddFreeTimeBeat or LevelEvent_PulseFreeTimeBeat => Math.Min(grid.cellWidth, FreeTimeWidth),
            _ => Math.Min(grid.cellWidth, IconCell),
        };
        return At(grid, isBase ? levelEvent.y : visualRowIndex, width);
    }

    internal override void Draw(BlockElement on, TimelineGrid grid)
    {
        base.Draw(on, grid);
        if (levelEvent is LevelEvent_AddClassicBeat classic)
            ShowPulses(on, grid, (classic.length ?? FullLength) - 1, classic.tick);
        else if (levelEvent is LevelEvent_AddOneshotBeat oneshot)
            ShowPulses(on, grid, 1, oneshot.tick + ActualDelay(oneshot));
    }

    private static void ShowPulses(BlockElement on, TimelineGrid grid, int beforeHit, float tick)
    {
        on.ShowIcon(null);
        on.ShowPulses(beforeHit + 1, tick * grid.cellWidth);
    }

    private static float ActualDelay(LevelEvent_AddOneshotBeat oneshot) =>
        oneshot.freezeBurnMode == FreezeBurnMode.Freezeshot ? oneshot.delay : 0;
}
