using Zomvara;

namespace ZVLevelEditor;

/// <summary>When an event's work is done: at once or on its beat, if its tag and its conditions allow it.</summary>
public partial class LevelEvent_Base
{
    public const int RunOnBeatMaxDepth = 100;

    private static int runOnBeatRecursionDepth;
    private static bool exitingRecursion;

    /// <param name="forcePrebar">Treat it as one that runs at the pre-bar.</param>
    /// <param name="beatOverrideZI">A beat of this bar, from 0, in place of the event's own; -1 for none.</param>
    /// <param name="forceCheckConditionsEarlier">Ask the conditions a latency ahead and act on the beat itself.</param>
    /// <param name="forceMinusLatency">Run a latency ahead of the beat: the work is sound.</param>
    protected void RunOnBeat(
        Action action,
        bool forcePrebar = false,
        float beatOverrideZI = -1,
        bool forceNoIncrementTimesRun = false,
        bool forceCheckConditionsEarlier = false,
        bool forceMinusLatency = false
    )
    {
        // Tags that run each other would go on for ever.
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
            var tagged = !string.IsNullOrEmpty(tag);
            if (tagged && !level.runningFromTag && !tagRunNormally && !(conductor.isScrubbing && level.runTaggedEventsWhileScrubbing))
                return;
            if (tagged && level.runningFromTag)
                RunNow(action, forceNoIncrementTimesRun);
            else
                Schedule(
                    action,
                    forcePrebar,
                    beatOverrideZI == -1 ? beat - 1 : beatOverrideZI,
                    forceNoIncrementTimesRun,
                    forceCheckConditionsEarlier,
                    forceMinusLatency
                );
        }
        finally
        {
            if (--runOnBeatRecursionDepth == 0)
                exitingRecursion = false;
        }
    }

    /// <summary>True when every condition attached to the event holds; those that name none are passed over.</summary>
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
        Conditionals.Find(reference, ZVLevelData.current?.conditionals ?? []);

    private void Schedule(Action action, bool forcePrebar, float onBeat, bool dontCount, bool checkEarlier, bool minusLatency)
    {
        var atPrebar = executionTime == LevelEventExecutionTime.OnPrebar || forcePrebar;
        // Constant conditions were asked when the level was made; without others nothing is left to wait for.
        if (
            atPrebar
            && !(HasAnyConditionals && GetAllConditionals().Exists(static r => FetchConditional(r) is { info.attribute.isConstant: false }))
        )
        {
            Act(action, dontCount);
            return;
        }
        Later(() => OnBeat(action, onBeat, dontCount, checkEarlier), onBeat, minusLatency || atPrebar || checkEarlier);
    }

    private void OnBeat(Action action, float onBeat, bool dontCount, bool checkedEarly)
    {
        if (conditionalDuration > 0)
            OpenWindow(() => Act(action, dontCount: true), onBeat);
        else if (!CheckConditionals())
            OnConditionsFailed();
        else if (checkedEarly)
            Later(() => Act(action, dontCount), onBeat, minusLatency: false);
        else
            Act(action, dontCount);
    }

    /// <summary>The clock runs it on its beat. If it fails there, the log still names this event.</summary>
    private void Later(Action what, float onBeat, bool minusLatency) =>
        scrExecuteOnCertainBeat.Add(() => LevelBase.Guard(this, _ => what()), onBeat, "", minusLatency, levelEventType: type);

    /// <summary>The tag's run has already waited for the right beat.</summary>
    private void RunNow(Action action, bool dontCount)
    {
        if (conditionalDuration > 0)
        {
            var now = conductor.TimeToBeatRefreshOnBar(conductor.audioPos - conductor.startOfNextBarRefreshOnlyOnBar);
            OpenWindow(hasTaggedSpecialMethod ? TaggedActionVariant : () => Act(action, dontCount: true), now);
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
            Act(action, dontCount: true);
    }

    /// <summary>For a number of beats the event runs in every frame in which its conditions hold.</summary>
    private void OpenWindow(Action action, float fromBeat) =>
        game.timedActions.Add(
            new TimedAction(
                action,
                GetAllConditionals(),
                (float)(Time.time + conductor.DurationBeatsToTime(fromBeat, conditionalDuration)),
                this
            )
        );

    private void Act(Action action, bool dontCount)
    {
        if (!dontCount)
            timesRun++;
        action();
        game.currentLevel.LevelEventWasRun(this);
    }

    /// <summary>The beat came and the event may not run.</summary>
    protected virtual void OnConditionsFailed() { }
}
