namespace Zomvara;

/// <summary>Runs every so many beats, from a beat of the bar on.</summary>
public sealed class scrExecuteOnPeriodicBeat : ZVExecuteOn
{
    public float frequency;
    public double timeToExecute;
    public bool active = true;

    public static scrExecuteOnPeriodicBeat Add(Action onBeatAction, float frequency, float beatNumber = 0)
    {
        // Near the bar's end the next bar's pre-bar may have run already: then the beat belongs to the bar that is seen.
        var late = beatNumber + 1 >= conductor.crotchetsPerBar && !conductor.isScrubbingRefreshOnBar;
        return new()
        {
            action = onBeatAction,
            frequency = frequency,
            timeToExecute =
                (late ? conductor.startOfNextBarRefreshOnlyOnBar : conductor.startOfNextBar) + conductor.BeatToTime(beatNumber, late),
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
            // With the tempo that the callback leaves behind.
            timeToExecute += frequency * conductor.crotchet;
        }
    }
}
