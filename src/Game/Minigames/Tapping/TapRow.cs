namespace Zomvara;

/// <summary>
/// The rules of the tapping game: one tap for each bar, and from the third tap on each must come later after the last one than that one did.
/// </summary>
public sealed class TapRow(int bars)
{
    /// <summary>Frames of equal length differ by less than this, so a tap must be slower by more.</summary>
    private const double SmallestDifference = 0.0005;

    private readonly double[] times = new double[bars];

    /// <summary>The bar that the next tap lights.</summary>
    public int tapCount { get; private set; }

    public bool isFull { get; private set; }

    /// <summary>From the first tap to the last one, in seconds.</summary>
    public double length => times[tapCount] - times[0];

    /// <summary>The time before the tap of the current bar. The charts of a finished game are drawn to its scale.</summary>
    public double lastInterval => tapCount == 0 ? 0 : times[tapCount] - times[tapCount - 1];

    public double TimeOf(int bar) => times[bar];

    public bool IsSlowEnough(double now) =>
        tapCount < 2 || now - times[tapCount - 1] > times[tapCount - 1] - times[tapCount - 2] + SmallestDifference;

    public void Light(double now)
    {
        times[tapCount] = now;
        if (tapCount == times.Length - 1)
            isFull = true;
        else
            tapCount++;
    }

    /// <summary>Ends the game with a tap that came too early. The current bar is then the last one that was lit.</summary>
    public void Fail(double now)
    {
        times[tapCount] = now;
        tapCount--;
    }

    public void Clear()
    {
        tapCount = 0;
        isFull = false;
    }

    /// <summary>The time before a bar's tap as a share of the longest one.</summary>
    public float ShareOf(int bar, double longest) => longest <= 0 ? 0 : (float)Math.Clamp((times[bar] - times[bar - 1]) / longest, 0, 1);
}
