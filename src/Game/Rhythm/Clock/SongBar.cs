namespace Zomvara;

/// <summary>
/// One bar of the song: its number, when it starts, and its tempo. Beats are counted in crotchets from the start of the bar, and begin with 0.
/// </summary>
public sealed class SongBar
{
    public int number;

    /// <summary>On the sound clock.</summary>
    public double start;

    /// <summary>In seconds.</summary>
    public float length;
    public int beats = 8;

    /// <summary>The tempo with which the bar starts.</summary>
    public float bpm = 100;

    /// <summary>The changes of tempo inside the bar, in the order of their beats.</summary>
    public readonly List<BPMChange> changes = [];

    /// <summary>The tempo that was set last, which isn't always the last one in the bar. The next bar begins with it.</summary>
    public float newestChange;

    /// <summary>The seconds of a beat at the start of the bar.</summary>
    public float crotchet => 60 / bpm;

    public float lastBpm => changes is [.., var last] ? last.bpm : bpm;
    public float lastCrotchet => 60 / lastBpm;

    /// <summary>When a beat comes, on the sound clock.</summary>
    public double TimeOf(float beat) => start + SecondsTo(beat);

    /// <summary>The beat, with its fraction, at a time of the sound clock.</summary>
    public float BeatAt(double time) => BeatAfter(time - start);

    /// <summary>How many seconds after the start of the bar a beat comes.</summary>
    public float SecondsTo(float beat)
    {
        float time = 0,
            from = 0;
        var seconds = crotchet;
        foreach (var change in changes)
        {
            if (change.beat >= beat)
                break;
            time += seconds * (change.beat - from);
            seconds = 60 / change.bpm;
            from = change.beat;
        }
        return time + seconds * (beat - from);
    }

    /// <summary>The beat, with its fraction, so many seconds after the start of the bar.</summary>
    public float BeatAfter(double time)
    {
        float start = 0,
            from = 0;
        var seconds = crotchet;
        foreach (var change in changes)
        {
            var next = start + seconds * (change.beat - from);
            if (next > time)
                break;
            start = next;
            seconds = 60 / change.bpm;
            from = change.beat;
        }
        return (float)(from + (time - start) / seconds);
    }

    /// <summary>Changes the tempo from a beat on.</summary>
    public void Change(float beat, float newBpm)
    {
        newestChange = newBpm;
        var place = changes.FindIndex(c => c.beat > beat);
        changes.Insert(place < 0 ? changes.Count : place, new BPMChange(0, beat, newBpm, SecondsTo(beat)));
    }

    /// <summary>Takes over everything from another bar.</summary>
    public void Become(SongBar other)
    {
        number = other.number;
        start = other.start;
        length = other.length;
        beats = other.beats;
        bpm = other.bpm;
        newestChange = other.newestChange;
        changes.Clear();
        foreach (var change in other.changes)
            changes.Add(new BPMChange(change.bar, change.beat, change.bpm, other.SecondsTo(change.beat)));
    }
}
