namespace Zomvara;

/// <summary>
/// The times at which a press may be meant. When the sound has just stalled, some players go on in time, and others already follow what they
/// hear. Both are right, and so is everything between. Without a stall, the span has no length.
/// </summary>
public readonly record struct PressSpan(double From, double To)
{
    /// <summary>The time in this span that is nearest to another one.</summary>
    public double Nearest(double time) => Math.Clamp(time, From, To);

    /// <summary>
    /// The time at which the press hits the earliest beat that it can hit: nobody plays a later one first. If it hits none, the time nearest to
    /// any of them, or to the last beat that was judged, because one press too many means that one.
    /// </summary>
    public double Meant(IEnumerable<(double Time, HitWindow Window)> waiting, double lastJudged)
    {
        var best = Nearest(lastJudged);
        var leastOff = Math.Abs(best - lastJudged);
        foreach (var (beat, window) in waiting.OrderBy(static beat => beat.Time))
        {
            var time = Nearest(beat);
            if (window.Hits(time - beat))
                return time;
            if (Math.Abs(time - beat) < leastOff)
                (best, leastOff) = (time, Math.Abs(time - beat));
        }
        return best;
    }
}
