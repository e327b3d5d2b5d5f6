namespace Zomvara;

/// <summary>Makes oneshots at equal distances. Their pace can change on any beat.</summary>
public sealed class scrBeatLoopOneshot : scrBeatLoop
{
    private const int PauseBeat = 6;

    /// <summary>A slow oneshot counts more than a fast one: its weight is its tick.</summary>
    public bool autoSetWeights = true;

    /// <summary>How many crotchets lie between two cues; 0 stands for two ticks.</summary>
    public float customBoomInterval;
    public bool kill = true;

    /// <summary>Everything on the screen moves faster or slower with the pace of the oneshots.</summary>
    public bool visualSpeedChange = true;
    public List<LoopOneshotChange> loopChanges = [];

    /// <summary>The oneshots of a new bar keep their distance from the last one, and don't start again on the first beat.</summary>
    public bool spilloverDelay;
    public float beatOfFirstBoomOfBar;

    public float boomInterval => customBoomInterval == 0 ? 2 * tick : customBoomInterval;

    public static float TickToVisualSpeed(float tick) => 1 / tick;

    public void Setup(int _i, int _rowID, float _startbeat, float _tick, float _customBoomInterval = 0, bool spilloverDelay = false)
    {
        i = _i;
        rowID = _rowID;
        startbeat = _startbeat;
        tick = _tick;
        customBoomInterval = _customBoomInterval;
        this.spilloverDelay = spilloverDelay;
        rowType = RowType.Oneshot;
        AddLoopChange(_startbeat, _tick, _customBoomInterval);
        game.beatLoops.Add(this);
    }

    public void AddLoopChange(float beat, float tick, float customBoomInterval = 0, bool kill = false)
    {
        if (!kill && !(tick > 0 && (customBoomInterval == 0 || customBoomInterval > 0)))
        {
            Log.Warning($"A stream of oneshots with a tick of {tick} and an interval of {customBoomInterval} is left out");
            return;
        }
        loopChanges.Add(
            new LoopOneshotChange
            {
                beat = beat,
                tick = tick,
                customBoomInterval = customBoomInterval,
                kill = kill,
            }
        );
    }

    public override void Cycle()
    {
        if (!game.beatAlarm[i])
            return;
        var next = spilloverDelay ? beatOfFirstBoomOfBar : 0;
        var barBeats = conductor.crotchetsPerBar;
        while (true)
        {
            // Of several changes on the same beat, the one that was added last comes first.
            var change = Enumerable.Reverse(loopChanges).MinBy(static c => c.beat);
            if (change is null || change.beat >= barBeats)
            {
                next = MakeOneshots(next, barBeats, change is null && autoSetWeights);
                foreach (var later in loopChanges)
                    later.beat -= barBeats;
                break;
            }
            MakeOneshots(next, change.beat, setWeights: false);
            loopChanges.Remove(change);
            kill = change.kill;
            next = change.beat;
            if (kill)
                continue;
            tick = change.tick;
            customBoomInterval = change.customBoomInterval;
            if (visualSpeedChange)
                game.SetVisualSpeed(TickToVisualSpeed(tick), change.beat);
        }
        beatOfFirstBoomOfBar = next - barBeats;
    }

    private float MakeOneshots(float from, float until, bool setWeights)
    {
        if (kill)
            return from;
        for (; from < until; from = Next(from))
            if (game.AddBeatOneshot(rowID, from, tick) is { } beat && setWeights)
                beat.weight = tick;
        return from;
    }

    private float Next(float beat)
    {
        var next = beat + boomInterval;
        return game.currentLevel.pauseOn7thBeat && beat < PauseBeat && next >= PauseBeat ? next + 1 : next;
    }
}
