using ZVLevelEditor;

namespace Zomvara;

/// <summary>Runs once, on a beat of the bar whose pre-bar ran last. What sets up sound runs a latency earlier.</summary>
public sealed class scrExecuteOnCertainBeat : ZVExecuteOn
{
    /// <summary>Tweens started by events that a scrub over several bars skipped; they wait here until it ends.</summary>
    public static readonly Dictionary<Tween, TweenCachedInfo> tweensStillLeftToScrub = [];

    /// <summary>A tag to clear by.</summary>
    public string debugStats = "";
    public int barToExecute;
    public float timeToExecuteFromBarStart;
    public double timeToExecuteAbs;
    public bool isAudioEvent;
    public LevelEventType levelEventType;

    public static void ResetStatics() => tweensStillLeftToScrub.Clear();

    /// <summary>None when the beat lies before the bar: the action has then run already.</summary>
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
        var fromBarStart = conductor.BeatToTime(_timeInBeats, calledCloseToNextBarMaybe) - (minusLatency ? scrConductor.latency : 0);
        return new scrExecuteOnCertainBeat
        {
            action = _onBeatAction,
            debugStats = debugStats,
            isAudioEvent = minusLatency,
            barToExecute = conductor.barNumber,
            levelEventType = levelEventType,
            timeToExecuteFromBarStart = fromBarStart,
            timeToExecuteAbs =
                (calledCloseToNextBarMaybe ? conductor.startOfNextBarRefreshOnlyOnBar : conductor.startOfNextBar) + fromBarStart,
        };
    }

    public bool isReadyToExecute => (isAudioEvent ? conductor.audioPos : conductor.visualPos) > timeToExecuteAbs;

    public override void OnFrame()
    {
        if (!removed && isReadyToExecute)
            RunAction();
    }

    public void RunAction()
    {
        if (removed || !enabled)
            return;
        enabled = false;
        action?.Invoke();
        Remove();
    }

    /// <summary>Drops the pending ones (those with this tag, if one is given), or runs them now in the order of their beats.</summary>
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
    /// The clock jumped ahead by this time: what became due runs now, and the tweens that it starts are brought to where they would be.
    /// </summary>
    public static void MoveBackBy(double time, bool andPlay)
    {
        var barLength = conductor.BeatToTime(conductor.crotchetsPerBar);
        foreach (var (tween, info) in tweensStillLeftToScrub.ToArray())
        {
            var position = info.position + barLength;
            tweensStillLeftToScrub[tween] = info with { position = position };
            if (info.duration <= position)
            {
                tween.Complete();
                tweensStillLeftToScrub.Remove(tween);
            }
            else if (andPlay)
                tween.Goto(position);
        }
        if (andPlay)
            tweensStillLeftToScrub.Clear();

        // Callbacks schedule further actions: those get a pass of their own.
        var first = FindAll<scrExecuteOnCertainBeat>();
        MoveBack(first, time, andPlay);
        var seen = first.ToHashSet();
        MoveBack(FindAll<scrExecuteOnCertainBeat>().FindAll(e => !seen.Contains(e)), time, andPlay);
    }

    private static void MoveBack(List<scrExecuteOnCertainBeat> actions, double time, bool andPlay)
    {
        foreach (var e in actions.OrderBy(static e => e.timeToExecuteAbs))
        {
            if (e.removed)
                continue;
            e.timeToExecuteAbs -= time;
            if (e.isReadyToExecute)
                e.RunLate(andPlay);
            if (e.barToExecute < conductor.barNumber)
                e.RunAction();
        }
    }

    private void RunLate(bool andPlay)
    {
        var late = (float)(conductor.visualPos - timeToExecuteAbs);
        var newestBefore = Tweens.LastSerial;
        RunAction();
        if (levelEventType == LevelEventType.ShowDialogue)
        {
            game.FastForwardDialogue(late);
            return;
        }
        foreach (var tween in Tweens.Playing())
        {
            if (tween.serial <= newestBefore)
                continue;
            if (tween.duration <= late)
                tween.Complete();
            else if (andPlay)
                tween.Goto(late);
            else
                tweensStillLeftToScrub.TryAdd(tween, new TweenCachedInfo(tween.duration, late));
        }
    }
}
