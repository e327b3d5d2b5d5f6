namespace Zomvara;

/// <summary>Finds a tempo from presses with the beat.</summary>
public sealed class TapTempo
{
    /// <summary>The intervals between twenty presses.</summary>
    private const int tapsToComplete = 19;
    private const int PercentAPress = 5;

    private readonly List<float> bpmList = [];
    private double? lastInputTime;

    /// <summary>Grows by five with each press.</summary>
    public int percent => lastInputTime is null ? 0 : (bpmList.Count + 1) * PercentAPress;

    /// <summary>Counts a press. Returns the tempo after the last one, else null.</summary>
    /// <param name="songTime">In seconds.</param>
    public float? Press(double songTime)
    {
        var since = songTime - lastInputTime;
        // Two presses in one step of the sound's clock have no tempo.
        if (since <= 0)
            return null;
        lastInputTime = songTime;
        if (since is { } seconds)
            bpmList.Add((float)(60 / seconds));
        return bpmList.Count < tapsToComplete ? null : bpmList.Average();
    }
}
