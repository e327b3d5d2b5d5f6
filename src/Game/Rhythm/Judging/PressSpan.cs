namespace Zomvara;

/// <summary>
/// The times at which a press may be meant. When the sound has just stalled, some players go on in time, and others already follow what they
/// hear. Both are right, and so is everything between. Without a stall, the span has no length.
/// </summary>
public readonly record struct PressSpan(double From, double To)
{
    /// <summary>The time in this span that is nearest to one of these beats, and of several the earliest.</summary>
    public double Nearest(IEnumerable<double> beats)
    {
        var best = From;
        var leastOff = double.MaxValue;
        foreach (var beat in beats)
        {
            var time = Math.Clamp(beat, From, To);
            var off = Math.Abs(time - beat);
            if (off < leastOff || off == leastOff && time < best)
                (best, leastOff) = (time, off);
        }
        return best;
    }
}
