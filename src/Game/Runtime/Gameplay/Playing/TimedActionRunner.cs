using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// An event can have a time span in which its conditions are checked in each frame. Its action runs whenever they all come true.
/// </summary>
public sealed class TimedActionRunner : ZVClass
{
    /// <summary>
    /// How many actions and conditions jumps of the song clock run in one frame. A jump to a far bar runs them for each bar on its way.
    /// </summary>
    public const int MaxWorkOfJumps = 5000;

    /// <summary>The actions whose time span has not ended yet.</summary>
    public readonly List<TimedAction> pending = [];

    /// <summary>Where the next frame begins, if the actions took too long for this one.</summary>
    private int first;

    private int frameOfJump;
    private int workOfJumps;

    public void Update()
    {
        // An action may add others: those wait for the next frame.
        var count = pending.Count;
        for (var i = 0; i < count && i < pending.Count; i++)
        {
            var at = (first + i) % count;
            if (at >= pending.Count)
                continue;
            if (!conductor.frameBudget.Take(pending[at].conditionals.Count))
            {
                first = at;
                break;
            }
            Check(pending[at]);
        }
        pending.RemoveAll(HasEnded);
    }

    /// <summary>The song clock skipped so many seconds of the game: every time span ends that much earlier.</summary>
    public void MoveBack(double seconds)
    {
        foreach (var timed in pending)
            timed.timeOfEnd -= (float)seconds;
        if (frameOfJump != Time.frameCount)
            (frameOfJump, workOfJumps) = (Time.frameCount, 0);
        var count = pending.Count;
        for (var i = 0; i < count && i < pending.Count && workOfJumps < MaxWorkOfJumps; i++)
        {
            workOfJumps += 1 + pending[i].conditionals.Count;
            Check(pending[i]);
        }
        pending.RemoveAll(HasEnded);
    }

    /// <summary>
    /// Runs the action if its conditions have come true. While they hold, it doesn't begin anew: what takes time would never get further than its
    /// first frame.
    /// </summary>
    public static void Check(TimedAction timed)
    {
        if (HasEnded(timed))
            return;
        var heldBefore = timed.conditionsHold;
        timed.conditionsHold = ConditionsHold(timed);
        if (!timed.conditionsHold || heldBefore && !timed.levelEvent.runsInEachFrame)
            return;
        timed.levelEvent.goesOn = heldBefore;
        timed.levelEvent.timesRun++;
        LevelBase.Guard(timed.levelEvent, _ => timed.action());
    }

    private static bool HasEnded(TimedAction timed) => timed.timeOfEnd < Time.time;

    private static bool ConditionsHold(TimedAction timed)
    {
        foreach (var reference in timed.conditionals)
            if (LevelEvent_Base.FetchConditional(reference) is { } conditional && !conditional.Check(timed.levelEvent, reference.negated))
                return false;
        return true;
    }
}
