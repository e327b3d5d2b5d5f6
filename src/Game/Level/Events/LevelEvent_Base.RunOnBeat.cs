using System.Reflection;
using Zomvara;

namespace ZVLevelEditor;

// Decides when the action of an event runs, and whether its tag and its conditions allow it.
public partial class LevelEvent_Base
{
    public const int RunOnBeatMaxDepth = 100;

    private static int runOnBeatRecursionDepth;
    private static bool exitingRecursion;

    /// <summary>
    /// The times in which the event's conditions are checked in every frame. An event can do several things: each has a time of its own.
    /// </summary>
    private Dictionary<MethodInfo, TimedAction>? openWindows;

    /// <summary>The event has failed before, and the log says why.</summary>
    internal bool hasFailed;

    /// <param name="forcePrebar">Treats the event as one that runs ahead of its bar.</param>
    /// <param name="beatOverrideZI">
    /// The beat of this bar, from 0, on which the action runs; -1 for the event's own. If a tag runs the event, all its actions run at once: what
    /// comes some beats later is scheduled within the action, by <see cref="scrExecuteOnCertainBeat.AddAfter"/>.
    /// </param>
    /// <param name="forceCheckConditionsEarlier">Checks the conditions a latency ahead, and runs the action on the beat.</param>
    /// <param name="startsSounds">Runs the action a moment ahead of the beat, on which its sounds are due.</param>
    protected void RunOnBeat(
        Action action,
        bool forcePrebar = false,
        float beatOverrideZI = -1,
        bool forceNoIncrementTimesRun = false,
        bool forceCheckConditionsEarlier = false,
        bool startsSounds = false
    )
    {
        // Tags that run each other would never end.
        if (exitingRecursion)
            return;
        if (runOnBeatRecursionDepth + 1 >= RunOnBeatMaxDepth)
        {
            Log.Error($"Maximum RunOnBeat() recursion depth ({RunOnBeatMaxDepth}) reached! Stopping recursion...");
            exitingRecursion = true;
            return;
        }
        runOnBeatRecursionDepth++;
        try
        {
            var level = game.currentLevel;
            if (waitsForTag && !level.runningFromTag && !(conductor.isScrubbing && level.runTaggedEventsWhileScrubbing))
                return;
            if (!string.IsNullOrEmpty(tag) && level.runningFromTag)
                RunNow(action, forceNoIncrementTimesRun);
            else
                Schedule(
                    action,
                    forcePrebar,
                    beatOverrideZI == -1 ? beat - 1 : beatOverrideZI,
                    forceNoIncrementTimesRun,
                    forceCheckConditionsEarlier,
                    startsSounds
                );
        }
        finally
        {
            if (--runOnBeatRecursionDepth == 0)
                exitingRecursion = false;
        }
    }

    /// <summary>Runs the action for each room of the event. It counts as one run, so "once" is once for all rooms together.</summary>
    protected void RunOnBeatInRooms(Action<int> action) =>
        RunOnBeat(() =>
        {
            foreach (var room in rooms)
                action(room);
        });

    /// <summary>True when all conditions of the event hold. References to conditions that don't exist are ignored.</summary>
    public bool CheckConditionals(bool checkConstantOnly = false)
    {
        if (!HasAnyConditionals)
            return true;
        foreach (var reference in GetAllConditionals())
            if (
                FetchConditional(reference) is { } conditional
                && (!checkConstantOnly || conditional.info.attribute.isConstant)
                && !conditional.Check(this, reference.negated)
            )
                return false;
        return true;
    }

    public static Conditional? FetchConditional(ConditionalID reference) =>
        ZVLevelData.current is { } level ? level.FindConditional(reference) : Conditionals.Find(reference, []);

    private void Schedule(Action action, bool forcePrebar, float onBeat, bool dontCount, bool checkEarlier, bool startsSounds)
    {
        // The events of the first beat of all can run ahead of it. Their sounds still belong on the beat.
        if (startsSounds && conductor.songStarted)
        {
            scrExecuteOnCertainBeat.AddSounds(
                () => LevelBase.Guard(this, _ => OnBeat(action, onBeat, dontCount, checkedEarly: false, once: true)),
                conductor.coming.TimeOf(onBeat),
                type
            );
            return;
        }
        var atPrebar = executionTime == LevelEventExecutionTime.OnPrebar || forcePrebar;
        var placesAhead = forcePrebar || PlacesAhead;
        // Constant conditions were checked while the level loaded. Without others there is nothing to check again.
        if (
            atPrebar
            && !(HasAnyConditionals && GetAllConditionals().Exists(static r => FetchConditional(r) is { info.attribute.isConstant: false }))
        )
        {
            RunAndCount(action, dontCount);
            return;
        }
        // The first song starts the clock, so its conditions can't wait for a beat.
        if (!conductor.songStarted)
            OnBeat(action, onBeat, dontCount, checkedEarly: false, placesAhead);
        else
            RunOnClock(() => OnBeat(action, onBeat, dontCount, checkEarlier, placesAhead), onBeat, atPrebar || checkEarlier);
    }

    private void OnBeat(Action action, float onBeat, bool dontCount, bool checkedEarly, bool once)
    {
        if (conditionalDuration > 0)
            RunWhileConditionsHold(action, onBeat, once);
        else if (!CheckConditionals())
            OnConditionsFailed();
        else if (checkedEarly)
            RunOnClock(() => RunAndCount(action, dontCount), onBeat, minusLatency: false);
        else
            RunAndCount(action, dontCount);
    }

    /// <summary>The song clock runs the action on this beat. When it fails, the log names this event.</summary>
    private void RunOnClock(Action action, float onBeat, bool minusLatency) =>
        scrExecuteOnCertainBeat.Add(() => LevelBase.Guard(this, _ => action()), onBeat, "", minusLatency, levelEventType: type);

    /// <summary>Runs the action now: whoever runs a tag has already waited for the right beat.</summary>
    private void RunNow(Action action, bool dontCount)
    {
        if (conditionalDuration > 0)
        {
            var now = conductor.seen.BeatAt(conductor.audioPos);
            RunWhileConditionsHold(hasTaggedSpecialMethod ? TaggedActionVariant : action, now, PlacesAhead);
            return;
        }
        var any = false;
        foreach (var reference in GetAllConditionals())
        {
            if (FetchConditional(reference) is not { } conditional)
                continue;
            if (!conditional.Check(this, reference.negated))
                return;
            any = true;
        }
        if (any && conductor.isScrubbingRefreshOnBar)
            return;
        if (!dontCount)
            timesRun++;
        TaggedActionVariant();
        if (!hasTaggedSpecialMethod)
            RunAndCount(action, dontCount: true);
    }

    /// <summary>
    /// From now on, for the duration of the event's conditions, the action runs whenever they come true. An event that runs again in this time
    /// begins anew with the same object: two such events that run each other would otherwise fill the memory.
    /// </summary>
    /// <param name="once">Only the first time counts: each run makes beats or sounds of its own.</param>
    private void RunWhileConditionsHold(Action action, float fromBeat, bool once)
    {
        var end = (float)(Time.time + conductor.DurationBeatsToTime(fromBeat, conditionalDuration));
        openWindows ??= [];
        if (openWindows.TryGetValue(action.Method, out var open) && open.timeOfEnd >= Time.time)
        {
            open.timeOfEnd = MathF.Max(open.timeOfEnd, end);
            open.conditionsHold = false;
            return;
        }
        TimedAction window = null!;
        window = new TimedAction(Run, GetAllConditionals(), end, this);
        openWindows[action.Method] = window;
        game.timedActions.Add(window);
        // If they hold already, the action is exactly on its beat. During a jump, it then catches up.
        TimedActionRunner.Check(window);

        void Run()
        {
            if (once)
                window.timeOfEnd = float.NegativeInfinity;
            RunAndCount(action, dontCount: true);
        }
    }

    /// <summary>Events of this type place beats, sounds or settings for the time after they run.</summary>
    private bool PlacesAhead => info.attribute.executionTime == LevelEventExecutionTime.OnPrebar;

    private void RunAndCount(Action action, bool dontCount)
    {
        if (!dontCount)
            timesRun++;
        action();
        game.currentLevel.LevelEventWasRun(this);
    }

    /// <summary>Runs on the event's beat when the conditions don't hold.</summary>
    protected virtual void OnConditionsFailed() { }
}
