namespace Zomvara;

/// <summary>Counts the beats of a steady tempo. However long it was not asked, it is right again at once.</summary>
public struct BeatCounter(float crotchet)
{
    /// <summary>The number of the next beat; the first one is 0.</summary>
    public int next { get; private set; }

    /// <summary>How much of the current beat has passed, from 0 to 1.</summary>
    public float share { get; private set; }

    /// <summary>True when at least one beat has begun since the last call.</summary>
    public bool Follow(double seconds)
    {
        var beats = seconds / crotchet;
        var following = Math.Max(0, (int)Math.Floor(beats) + 1);
        var hasBegun = following > next;
        // A clock that is corrected a little backwards must not repeat a beat.
        next = Math.Max(next, following);
        share = (float)Math.Clamp(1 - (next - beats), 0, 1);
        return hasBegun;
    }
}
