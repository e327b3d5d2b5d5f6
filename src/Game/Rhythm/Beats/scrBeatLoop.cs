namespace Zomvara;

/// <summary>Makes the same beat again and again, so that the level needs no event for each bar. It works while its switch is on.</summary>
public class scrBeatLoop : ZVClass
{
    public RowType rowType;

    /// <summary>The number of the loop's switch in <see cref="scnGame.beatAlarm"/>.</summary>
    public int i;
    public int rowID;
    public float startbeat;
    public float tick;

    /// <summary>How many bars have been prepared since the loop was made.</summary>
    public int cyclecount;

    /// <summary>After how many bars the beat is made again; -1 for each bar, 0 for never.</summary>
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

    /// <summary>Makes the beats of the coming bar.</summary>
    public virtual void Cycle()
    {
        var row = game.rows[rowID];
        if (row.ent is not { } drawn)
            return;
        if (GC.twoPlayerMode && game.currentLevel.shouldMakeHealthBar && drawn.heartHasCracked)
            return;
        cyclecount++;
        // The first beat was already made together with the loop.
        if (!game.beatAlarm[i] || cyclecount == 0)
            return;
        if (cyclefreq == -1 || cyclefreq > 0 && cyclecount % cyclefreq == 0)
            MakeBeat();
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
        MakeBeat();
        game.beatLoops.Add(this);
    }

    private void MakeBeat()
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
