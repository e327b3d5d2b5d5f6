namespace Zomvara;

/// <summary>
/// Finds the beat that a press means: the earliest one, or if the press doesn't hit that, the next one that it hits. It needs the beats of
/// the player who presses, on all rows. Beats that the same press has already hit on another row belong to them. Otherwise each row would
/// choose a later beat than the one before it.
/// </summary>
/// <param name="now">When the player presses.</param>
/// <param name="usual">The player's window for ordinary beats. Only a press within it can mean a later beat than the earliest.</param>
public sealed class PressTarget(double now, HitWindow usual)
{
    private readonly List<double> times = [];
    private double earliest = double.MaxValue;
    private HitWindow window;

    /// <param name="needsPress">Beats that need no press of their own are never the earliest.</param>
    public void Add(double time, HitWindow window, bool needsPress = true)
    {
        times.Add(time);
        // Of several beats at the same time, the newest one decides.
        if (!needsPress || time > earliest)
            return;
        earliest = time;
        this.window = window;
    }

    /// <summary>The time of the beat that the press means. Without any beats, it is a time that never comes.</summary>
    public double Find(bool looksAhead)
    {
        if (!looksAhead || window.Hits(now - earliest))
            return earliest;
        var next = double.MaxValue;
        foreach (var time in times)
            if (time > earliest && time < next && usual.Hits(now - time))
                next = time;
        return next == double.MaxValue ? earliest : next;
    }
}
