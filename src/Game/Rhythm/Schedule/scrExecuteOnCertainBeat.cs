using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// Runs once, on a beat of the coming bar or of the one that the player sees. An action that schedules sounds runs earlier, so that they are in time.
/// </summary>
public sealed class scrExecuteOnCertainBeat : ZVExecuteOn
{
    /// <summary>
    /// The tweens that started in bars that were skipped. When the song clock has finished its jump, they move to where they should be.
    /// </summary>
    public static readonly Dictionary<Tween, TweenCachedInfo> tweensStillLeftToScrub = [];

    /// <summary>A name by which several actions can be removed together.</summary>
    public string debugStats = "";
    public int barToExecute;
    public float timeToExecuteFromBarStart;
    public double timeToExecuteAbs;
    public bool isAudioEvent;
    public LevelEventType levelEventType;
    internal readonly int scheduledBar = conductor.scheduledBar;
    private readonly double hitLate = conductor.hitLate;
    private float crotchet = conductor.crotchet;

    /// <summary>
    /// Actions that start sounds outside of the prepared bar run so much earlier. The swell before the beat of a voice or a clap takes less
    /// than that. What a level changes on the beats before still counts.
    /// </summary>
    private const double SoundLeadSeconds = 0.2;

    private bool startsSounds;

    /// <summary>Actions that schedule each other without end would keep a jump from ending.</summary>
    private const int MaxActionsInJump = 200_000;

    /// <summary>While the song clock skips time: when the action that runs now would have run, its bar, and the length of a beat there.</summary>
    private static (double Time, int Bar, float Crotchet)? skippedTo;
    public static double? skippedTime => skippedTo?.Time;

    public static void ResetStatics()
    {
        tweensStillLeftToScrub.Clear();
        skippedTo = null;
    }

    /// <summary>So many actions wait that no other can be added. A jump runs many bars at once, so it has a limit of its own.</summary>
    public static bool IsFull()
    {
        if (executes.Count < (conductor.isScrubbingRefreshOnBar ? MaxActionsInJump : LevelBudget.MaxPendingActions))
            return false;
        if (!conductor.hasTooManyActions)
            Log.Error($"[scrConductor] The level is over its budget: {executes.Count} actions wait for their beat. Others are left out.");
        return conductor.hasTooManyActions = true;
    }

    /// <summary>
    /// Schedules an action. If the beat lies before the bar, the action runs now, and the answer is null. It is also null when too many wait.
    /// </summary>
    public static scrExecuteOnCertainBeat? Add(
        Action _onBeatAction,
        float _timeInBeats,
        string debugStats = "",
        bool minusLatency = false,
        bool calledCloseToNextBarMaybe = false,
        LevelEventType levelEventType = LevelEventType.None
    )
    {
        if (_timeInBeats < 0)
        {
            _onBeatAction();
            return null;
        }
        if (IsFull())
            return null;
        var bar = calledCloseToNextBarMaybe ? conductor.seen : conductor.coming;
        var fromBarStart = bar.SecondsTo(_timeInBeats) - (minusLatency ? scrConductor.latency : 0);
        return new scrExecuteOnCertainBeat
        {
            action = _onBeatAction,
            debugStats = debugStats,
            isAudioEvent = minusLatency,
            barToExecute = conductor.barNumber,
            levelEventType = levelEventType,
            timeToExecuteFromBarStart = fromBarStart,
            timeToExecuteAbs = bar.start + fromBarStart,
        };
    }

    /// <summary>Schedules an action so many beats after the one that runs now. Code that runs ahead of its bar counts from the start of that bar.</summary>
    public static void AddAfter(Action action, float beats)
    {
        if (beats > 0 && conductor.runsAheadOfBar)
            Add(action, beats);
        else
            Add(action, conductor.dueBeat + beats, calledCloseToNextBarMaybe: true);
    }

    /// <summary>Runs an action ahead of a time of the sound clock. Meanwhile, <see cref="scrConductor.soundsDue"/> is that time.</summary>
    public static void AddSounds(Action action, double time, LevelEventType levelEventType = LevelEventType.None)
    {
        if (IsFull())
            return;
        _ = new scrExecuteOnCertainBeat
        {
            action = action,
            isAudioEvent = true,
            startsSounds = true,
            barToExecute = conductor.barNumber,
            levelEventType = levelEventType,
            timeToExecuteFromBarStart = (float)(time - SoundLeadSeconds - conductor.coming.start),
            timeToExecuteAbs = time - SoundLeadSeconds,
        };
    }

    public bool isReadyToExecute => (isAudioEvent ? conductor.audioPos : conductor.visualPos) > timeToExecuteAbs;

    public override void OnFrame()
    {
        if (!removed && isReadyToExecute && conductor.frameBudget.Take())
            RunAction();
    }

    public void RunAction()
    {
        if (removed || !enabled)
            return;
        enabled = false;
        var before = (conductor.soundsDue, conductor.actionDue, conductor.scheduledBar, conductor.hitLate);
        conductor.soundsDue = startsSounds ? timeToExecuteAbs + SoundLeadSeconds : null;
        conductor.actionDue = isAudioEvent ? null : timeToExecuteAbs;
        conductor.scheduledBar = scheduledBar;
        conductor.hitLate = hitLate;
        try
        {
            action?.Invoke();
        }
        finally
        {
            (conductor.soundsDue, conductor.actionDue, conductor.scheduledBar, conductor.hitLate) = before;
        }
        Remove();
    }

    /// <summary>Removes all waiting actions, or runs them now in the order of their beats. With a tag, only those that have it.</summary>
    public static void Clear(bool execute, string tag = "")
    {
        foreach (var e in FindAll<scrExecuteOnCertainBeat>().OrderBy(static e => e.timeToExecuteFromBarStart))
        {
            if (tag != "" && e.debugStats != tag)
                continue;
            if (execute)
                e.RunAction();
            else
                e.Remove();
        }
    }

    /// <summary>
    /// The song clock skipped so many seconds. Actions from this time run now, and the tweens that they start move to where they should be.
    /// </summary>
    public static void MoveBackBy(double time, bool andPlay)
    {
        var barLength = conductor.coming.SecondsTo(conductor.coming.beats);
        foreach (var (tween, info) in tweensStillLeftToScrub.ToArray())
        {
            var position = info.position + SecondsOf(tween, barLength);
            tweensStillLeftToScrub[tween] = info with { position = position };
            if (info.duration <= position)
            {
                tween.Complete();
                tweensStillLeftToScrub.Remove(tween);
            }
            else if (andPlay)
                tween.CatchUp(position);
        }
        if (andPlay)
            tweensStillLeftToScrub.Clear();

        try
        {
            RunSkipped(time, andPlay);
        }
        finally
        {
            skippedTo = null;
        }
    }

    /// <summary>
    /// While the song clock skips time, this schedules an action some beats after the one that runs now. Otherwise the action runs now.
    /// </summary>
    public static void AddWhileSkipping(Action action, float beats)
    {
        if (skippedTo is not { } now)
        {
            action();
            return;
        }
        _ = new scrExecuteOnCertainBeat
        {
            action = action,
            barToExecute = now.Bar,
            crotchet = now.Crotchet,
            timeToExecuteAbs = now.Time + beats * now.Crotchet,
        };
    }

    private static void RunSkipped(double time, bool andPlay)
    {
        // Actions can schedule other actions, which then take their place in the order.
        var waiting = new PriorityQueue<scrExecuteOnCertainBeat, (double Time, int Number)>();
        for (var known = 0; known < MaxActionsInJump; )
        {
            for (; known < executes.Count; known++)
                if (executes[known] is scrExecuteOnCertainBeat { removed: false } e)
                {
                    e.timeToExecuteAbs -= time;
                    waiting.Enqueue(e, (e.timeToExecuteAbs, known));
                }
            if (!waiting.TryDequeue(out var next, out _))
                return;
            skippedTo = (next.timeToExecuteAbs + time, next.barToExecute, next.crotchet);
            if (!next.removed && next.isReadyToExecute)
                next.RunLate(andPlay);
            if (next.barToExecute < conductor.barNumber)
                next.RunAction();
        }
    }

    private void RunLate(bool andPlay)
    {
        var lateOnClock = conductor.visualPos - timeToExecuteAbs;
        var newestBefore = Tweens.LastSerial;
        RunAction();
        if (levelEventType == LevelEventType.ShowDialogue)
        {
            game.FastForwardDialogue(lateOnClock);
            return;
        }
        foreach (var tween in Tweens.Playing())
        {
            if (tween.serial <= newestBefore)
                continue;
            var late = SecondsOf(tween, lateOnClock);
            var duration = tween.delay + tween.duration;
            if (duration <= late)
                tween.Complete();
            else if (andPlay)
                tween.CatchUp(late);
            else
                tweensStillLeftToScrub.TryAdd(tween, new TweenCachedInfo(duration, late));
        }
    }

    /// <summary>Converts seconds of the sound clock to those of a tween. In a faster level, tweens go further in the same time.</summary>
    private static float SecondsOf(Tween tween, double seconds) => (float)(tween.unscaled ? seconds : seconds * ZVTime.speed);
}
