namespace Zomvara;

/// <summary>Lays a row's pattern again and again, without an event for each bar. It plays while its alarm is on.</summary>
public class scrBeatLoop : ZVClass
{
    public RowType rowType;

    /// <summary>Which of the scene's alarms switches it.</summary>
    public int i;
    public int rowID;
    public float startbeat;
    public float tick;

    /// <summary>Pre-bars since it was set up.</summary>
    public int cyclecount;

    /// <summary>Every so many bars; -1 is every bar, 0 never.</summary>
    public int cyclefreq;
    public int beattype;
    public float customswing;
    public float holdTimeInCrotchets;

    public void SetupClassic(int _i, int _rowID, float _startbeat, float _tick, int _cyclefreq = 1, int beattype = 0, float customswing = 0)
    {
        this.beattype = beattype;
        this.customswing = customswing;
        Setup(RowType.Classic, _i, _rowID, _startbeat, _tick, _cyclefreq);
    }

    public void SetupOneshot(int _i, int _rowID, float _startbeat, float _tick, int _cyclefreq) =>
        Setup(RowType.Oneshot, _i, _rowID, _startbeat, _tick, _cyclefreq);

    public void SetupHold(int _i, int _rowID, float _startbeat, float _tick, int _cyclefreq = 1, float _holdTimeInCrotchets = 1)
    {
        holdTimeInCrotchets = _holdTimeInCrotchets;
        Setup(RowType.Hold, _i, _rowID, _startbeat, _tick, _cyclefreq);
    }

    /// <summary>Lays what falls into the coming bar.</summary>
    public virtual void Cycle()
    {
        var row = game.rows[rowID];
        if (row.ent is not { } drawn)
            return;
        if (GC.twoPlayerMode && game.currentLevel.shouldMakeHealthBar && drawn.heartHasCracked)
            return;
        cyclecount++;
        // The set-up laid the first one.
        if (!game.beatAlarm[i] || cyclecount == 0)
            return;
        if (cyclefreq == -1 || cyclefreq > 0 && cyclecount % cyclefreq == 0)
            Lay();
    }

    private void Setup(RowType type, int loop, int row, float start, float tick, int frequency)
    {
        rowType = type;
        i = loop;
        rowID = row;
        startbeat = start;
        this.tick = tick;
        cyclefreq = frequency;
        cyclecount = -1;
        Lay();
        game.beatLoops.Add(this);
    }

    private void Lay()
    {
        switch (rowType)
        {
            case RowType.Classic:
                game.AddBeat(rowID, startbeat, tick, (SwingBeatType)beattype, customswing);
                break;
            case RowType.Oneshot:
                game.AddBeatOneshot(rowID, startbeat, tick);
                break;
            case RowType.Hold:
                game.AddBeatHold(rowID, startbeat, tick, holdTimeInCrotchets);
                break;
        }
    }
}
