namespace Zomvara;

/// <summary>What a player's keys did at one moment.</summary>
/// <param name="Time">The moment, on the clock of the sound.</param>
public readonly record struct KeyMoment(double Time, MainKeys Keys);

/// <summary>
/// Divides what a player's keys did in a frame into moments. In a long frame, two presses can come one after the other, or a press after the
/// release of a held beat.
/// </summary>
public sealed class KeyMoments
{
    private readonly record struct Change(double Time, UInt128 Key, bool IsDown);

    private readonly List<Change> changes = [];
    private readonly List<KeyMoment> moments = [];

    /// <summary>The moments of this frame in their order. The last one is the frame itself, in which no key changes any more.</summary>
    /// <param name="now">The time of the frame. What happened exactly then belongs to the last moment.</param>
    /// <param name="timeOf">When a key, given by the number of its bit, went down (false) or up (true).</param>
    public IReadOnlyList<KeyMoment> Divide(MainKeys keys, double now, Func<int, bool, double> timeOf)
    {
        changes.Clear();
        for (var rest = keys.Down | keys.Up; rest != 0; rest &= rest - 1)
        {
            var bit = (int)UInt128.TrailingZeroCount(rest);
            var key = UInt128.One << bit;
            var (wentDown, wentUp) = ((keys.Down & key) != 0, (keys.Up & key) != 0);
            var down = wentDown ? timeOf(bit, false) : 0;
            var up = wentUp ? timeOf(bit, true) : 0;
            if (wentDown && wentUp && down > up && down - up < Input.BounceSeconds)
                up = down;
            if (wentDown)
                changes.Add(new(down, key, IsDown: true));
            if (wentUp)
                changes.Add(new(up, key, IsDown: false));
        }
        changes.Sort(static (a, b) => a.Time.CompareTo(b.Time));

        // Only the keys that are held at the end are known, so this goes back from there.
        moments.Clear();
        var held = keys.Held;
        Take(now, ref held);
        while (changes.Count > 0)
            Take(changes[^1].Time, ref held);
        moments.Reverse();
        return moments;
    }

    /// <summary>Makes a moment of all changes at this time. Afterwards, the keys are those that were held before it.</summary>
    private void Take(double time, ref UInt128 held)
    {
        UInt128 down = 0;
        UInt128 up = 0;
        for (var i = changes.Count - 1; i >= 0; i--)
        {
            if (changes[i].Time != time)
                continue;
            if (changes[i].IsDown)
                down |= changes[i].Key;
            else
                up |= changes[i].Key;
            changes.RemoveAt(i);
        }
        moments.Add(new(time, new(down, held, up)));
        // A key that did both and is down now was down before, too.
        held = held & (~down | up) | up & ~down;
    }
}
