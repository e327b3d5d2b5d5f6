namespace Zomvara;

/// <summary>Counts the beats of a steady tempo. However long it was not asked, it is right again at once.</summary>
public struct BeatCounter(float crotchet)
{
    /// <summary>The number of the next beat; the first one is 0.</summary>
    public int next { get; private set; }

    /// <summary>How much of the current beat has passed, from 0 to 1.</summary>
    public float share { get; private set; }

    public void Follow(double seconds)
    {
        var beats = seconds / crotchet;
        // A clock that is corrected a little backwards must not repeat a beat.
        next = Math.Max(next, (int)Math.Floor(beats) + 1);
        share = (float)Math.Clamp(1 - (next - beats), 0, 1);
    }
}
