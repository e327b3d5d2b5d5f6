namespace Zomvara;

/// <summary>
/// Finds the beat that a press means: the earliest one, or if the press doesn't hit that, the next one that it hits. A press that hits none
/// is one too many if it is close to the beat before, and then it means nothing. It needs the waiting beats of the player who presses, on
/// all rows.
/// </summary>
/// <param name="now">When the player presses.</param>
/// <param name="usual">The player's window for ordinary beats. Only a press within it can mean a later beat than the earliest.</param>
/// <param name="before">The player's last beat that was judged.</param>
/// <param name="isPartOfLast">Another key of the same press has already meant a beat, whether it hit it or not.</param>
public sealed class PressTarget(double now, HitWindow usual, JudgedBeat before = default, bool isPartOfLast = false)
{
    /// <summary>A time that never comes.</summary>
    public const double None = double.MaxValue;

    private double earliest = None;
    private HitWindow window;
    private bool hitsAny;
    private readonly List<double> times = [];

    /// <param name="needsPress">Beats that need no press of their own are never the earliest.</param>
    public void Add(double time, HitWindow window, bool needsPress = true)
    {
        times.Add(time);
        hitsAny |= window.Hits(now - time);
        // Of several beats at the same time, the newest one decides.
        if (!needsPress || time > earliest)
            return;
        earliest = time;
        this.window = window;
    }

    /// <summary>The time of the beat that the press means, or <see cref="None"/>.</summary>
    /// <param name="looksAhead">False: the press always means the earliest beat.</param>
    public double Find(bool looksAhead)
    {
        var late = now - earliest;
        var hits = window.Hits(late);
        if (!looksAhead || hits && late <= window.Barely)
            return earliest;
        // On the lowest difficulty, a press can be within a hit's time and still too late. Then it means another beat if that is nearer.
        var next = None;
        foreach (var time in times)
            if (time > earliest && time < next && usual.Hits(now - time) && (!hits || Math.Abs(now - time) < Math.Min(late, usual.Barely)))
                next = time;
        if (next != None)
            return next;
        return !hitsAny && (isPartOfLast || before.IsMeantAt(now)) ? None : earliest;
    }
}
