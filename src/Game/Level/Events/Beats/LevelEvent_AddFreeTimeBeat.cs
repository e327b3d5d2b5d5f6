using Zomvara;

namespace ZVLevelEditor;

/// <summary>Starts a classic beat whose later pulses are events of their own, placed by the author.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, defaultRow: 0, actsOnItsOwnBar: true, rowKind: RowKind.Classic, block: "FreeTimeBeat")]
public sealed class LevelEvent_AddFreeTimeBeat : LevelEvent_Base
{
    private const int HitPulse = 6;
    private const int EventsPreparedInFrame = 1000;

    /// <summary>The action that ends the beat before its hit.</summary>
    private const int EndOfPattern = -99;

    /// <summary>The box of the first pulse, from 0; 6 is the hit.</summary>
    [JsonProperty, IntInfo(0, 6), PulsePicker]
    public int pulse { get; set; }

    [JsonProperty, InputField("beats")]
    public float hold { get; set; }

    /// <summary>The number of each box, from 1, with the beats of its pulse and its release, counted from the start of the bar.</summary>
    private readonly List<int> boxes = [];
    private readonly List<float> pulseBeats = [];
    private readonly List<float> releaseBeats = [];

    /// <summary>Finds the later pulses of this beat, once. They are events of their own.</summary>
    public override IEnumerator<Wait> Prepare()
    {
        var events = game.currentLevel.levelEvents;
        // Each beat looks through the whole level. In one frame, thousands of them would make the loading screen stand still.
        for (var turn = events.IndexOf(this) / EventsPreparedInFrame; turn >= 0; turn--)
            yield return Wait.Frame;
        var place = events.IndexOf(this);
        var bars = game.currentLevel.crotchetsInEachBar;
        var current = Math.Clamp(pulse, 0, HitPulse);
        Add(current + 1, beat - 1, hold);
        for (var i = place + 1; i < events.Count && current != HitPulse && boxes.Count < LevelBudget.MaxFreeTimePulses; i++)
        {
            if (events[i] is not LevelEvent_PulseFreeTimeBeat next || next.row != row || next.sortOrder <= sortOrder)
                continue;
            current = next.PulseAfter(current);
            var removes = next.action == PulseAction.Remove;
            Add(
                removes ? EndOfPattern : current + 1,
                (float)(bars.ColumnOf(next.barAndBeat) - bars.FirstColumnOf(bar)),
                removes ? 0 : next.hold
            );
        }
        prepared = true;
    }

    /// <summary>Runs whatever the event's tag and conditions are. The beat checks the conditions at its first pulse.</summary>
    public override void Run()
    {
        if (game.HasTooManyBeats())
            return;
        var hit = boxes.IndexOf(HitPulse + 1);
        var late = StartBeat(pulseBeats[hit < 0 ? ^1 : hit] - pulseBeats[0]) - (beat - 1);
        var times = pulseBeats.Select(b => conductor.BeatToTime(b + late)).ToArray();
        var releases = releaseBeats.Select(b => conductor.BeatToTime(b + late)).ToArray();
        foreach (var r in game.rows)
        {
            if (
                r.ent is null
                || r.id != row && !(r.isShadow && r.shadowOrHostID == row)
                || game.currentLevel.RowEvent(r.id) is { muted: true }
            )
                continue;
            if (game.AddBeatFreeFlex(r.id, [.. boxes], [.. times], [.. releases]) is not { } made)
                break;
            made.freeTimeEvent = this;
        }
    }

    private void Add(int box, float onBeat, float held)
    {
        boxes.Add(box);
        pulseBeats.Add(onBeat);
        releaseBeats.Add(onBeat + held);
    }
}
