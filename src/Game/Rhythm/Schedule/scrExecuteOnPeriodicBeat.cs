namespace Zomvara;

/// <summary>Runs again and again after the same number of beats.</summary>
public sealed class scrExecuteOnPeriodicBeat : ZVExecuteOn
{
    public float frequency;
    public double timeToExecute;
    public bool active = true;

    public static scrExecuteOnPeriodicBeat Add(Action onBeatAction, float frequency, float beatNumber = 0)
    {
        // Near the end of a bar, the next one may already be prepared. Then the beat belongs to the bar that the player sees.
        var late = beatNumber + 1 >= conductor.coming.beats && !conductor.isScrubbingRefreshOnBar;
        return new()
        {
            action = onBeatAction,
            frequency = frequency,
            timeToExecute = (late ? conductor.seen : conductor.coming).TimeOf(beatNumber),
        };
    }

    public static void Clear() => ClearAll<scrExecuteOnPeriodicBeat>();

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
            timeToExecute += frequency * conductor.crotchet;
        }
    }
}
