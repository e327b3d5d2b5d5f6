namespace Zomvara;

/// <summary>Runs again and again after the same number of beats.</summary>
public sealed class scrExecuteOnPeriodicBeat : ZVExecuteOn
{
    public float frequency;
    public double timeToExecute;
    public bool active = true;

    public static scrExecuteOnPeriodicBeat Add(Action onBeatAction, float frequency, float beatNumber = 0)
    {
        var bar = conductor.meansComingBar ? conductor.coming : conductor.seen;
        return new()
        {
            action = onBeatAction,
            frequency = frequency,
            timeToExecute = bar.TimeOf(beatNumber),
        };
    }

    public static void Clear() => ClearAll<scrExecuteOnPeriodicBeat>();

    /// <summary>The song clock skipped so many seconds. The actions stay on their beats, but don't run for those that were skipped.</summary>
    public static void MoveBackBy(double time)
    {
        foreach (var action in FindAll<scrExecuteOnPeriodicBeat>())
        {
            action.timeToExecute -= time;
            var late = conductor.visualPos - action.timeToExecute;
            var period = action.frequency * conductor.crotchet;
            if (late > 0 && period > 0)
                action.timeToExecute += period * Math.Ceiling(late / period);
        }
    }

    public override void OnFrame()
    {
        if (conductor.visualPos <= timeToExecute)
            return;
        try
        {
            if (active && !removed)
                action?.Invoke();
        }
        finally
        {
            // If the action has changed the tempo, the new one counts.
            timeToExecute = conductor.TimeAfter(timeToExecute, frequency);
        }
    }
}
