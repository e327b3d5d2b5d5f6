namespace Zomvara;

/// <summary>The tempo of one bar. Beats are counted in crotchets and times in seconds, both from the start of the bar.</summary>
/// <param name="crotchet">How long a beat is at the start of the bar.</param>
/// <param name="changes">The changes of tempo inside the bar, in the order of their beats.</param>
public readonly record struct BarTempo(float crotchet, List<BPMChange> changes)
{
    public float BeatToTime(float beat)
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

    /// <summary>The reverse of <see cref="BeatToTime"/>.</summary>
    public float TimeToBeat(double time)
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
}
