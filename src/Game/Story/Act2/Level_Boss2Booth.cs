/*
 * Fills in what CounterAttack leaves open for the show version. The base calls DressWard while
 * assets load, and that also counts the chart's beat events into notesCount; Init adds a hit
 * counter to the base's bar table, so hits count only once bar 3 has started it.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>The second boss as it is played at shows.</summary>
public sealed class Level_Boss2Booth(ZVLevelData data) : CounterAttack(data)
{
    /// <inheritdoc cref="Level_Boss2.passedCheckpoint"/>
    [LevelCall]
    public static bool passedCheckpoint;

    // The chart's formulas can read these

    [LevelCall]
    public int notesHitCorrectly;

    [LevelCall]
    public int notesMissed;

    [LevelCall]
    public int notesCount;

    protected override bool HasPassedCheckpoint => passedCheckpoint;
    /// <summary>
    /// Once the chart returns a camera, the speed is 0 and ScrollWard leaves the ward alone, even
    /// while it is shown.
    /// </summary>
    protected override bool WardScrolls => room3CamScrollX != 0;

    internal static new void ResetStatics() => passedCheckpoint = false;

    public override void Init()
    {
        base.Init();
        bars.At(3, () => scrExecuteOnHit.Add(() => notesHitCorrectly++, HitType.Hit, persistent: true));
    }

    protected override void DressWard()
    {
        mainWard.leftEnd.SetActive(false);
        mainWard.rightEnd.SetActive(false);
        mainWard.seamlessExtra.SetActive(true);
        mainWard.ShowVendingMachine(false);
        notesCount = levelEvents.Count(static e =>
            e is LevelEvent_AddClassicBeat or LevelEvent_AddOneshotBeat or LevelEvent_AddFreeTimeBeat
        );
    }
}
