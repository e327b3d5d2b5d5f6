namespace Zomvara.Engine;

/// <summary>
/// Tells which sample the device has reached at any moment. A device takes its buffers late, never early, by amounts that vary, and its
/// crystal runs a little fast or slow. So the true line lies above all that was seen and touches the promptest ones.
/// </summary>
internal sealed class OutputClock
{
    private const double SpanSeconds = 0.25;
    private const int Spans = 64;

    /// <summary>Less than this says too little about the device's speed.</summary>
    private const double SteadySeconds = 2.5;
    private const double UsualSkew = 0.0003;
    private const double MostSkew = 0.1;

    /// <summary>No device that plays without a gap is ever this late: it stood still, and its line begins anew.</summary>
    private const double GapSeconds = 0.04;

    /// <summary>When for this many spans everything comes later than this, the device has lost samples and its line is a new one.</summary>
    private const int LateSpans = 3;
    private const double LateSeconds = 0.003;

    // The promptest buffer of each span: when it was taken, and the seconds of sound before it.
    private readonly (double Wall, double Sound)[] prompt = new (double, double)[Spans + 1];
    private readonly (double Wall, double Sound)[] hull = new (double, double)[Spans + 1];
    private int count;
    private double spanStart = double.NegativeInfinity;
    private double anchorWall;
    private double anchorSound;
    private double rate = 1;
    private double steadyRate = 1;

    /// <summary>Begins a line at a moment, until a device tells more.</summary>
    public void Restart(double wall, double sound)
    {
        anchorWall = wall;
        anchorSound = sound;
        rate = 1;
        steadyRate = 1;
        count = 0;
        spanStart = double.NegativeInfinity;
    }

    public void BufferTaken(double wall, double sound)
    {
        if (count > 0 && SoundAt(wall) - sound > GapSeconds)
        {
            count = 0;
            spanStart = double.NegativeInfinity;
        }
        if (wall - spanStart >= SpanSeconds)
        {
            if (count > Spans)
                Forget(1);
            DropOldLine();
            prompt[count++] = (wall, sound);
            spanStart = wall;
        }
        else if (sound - wall > prompt[count - 1].Sound - prompt[count - 1].Wall)
            prompt[count - 1] = (wall, sound);
        else
            return;
        Fit();
    }

    public double SoundAt(double wall) => anchorSound + (wall - anchorWall) * rate;

    private bool IsSteady => prompt[count - 1].Wall - prompt[0].Wall >= SteadySeconds;

    private void DropOldLine()
    {
        if (count <= LateSpans || !IsSteady)
            return;
        for (var i = count - LateSpans; i < count; i++)
            if (SoundAt(prompt[i].Wall) - prompt[i].Sound < LateSeconds)
                return;
        Forget(count - LateSpans);
    }

    private void Forget(int oldest)
    {
        Array.Copy(prompt, oldest, prompt, 0, count - oldest);
        count -= oldest;
    }

    /// <summary>Of all lines with no point above them, the one that is nearest to the points: along an edge of their hull, over their middle.</summary>
    private void Fit()
    {
        var size = 0;
        double middle = 0;
        for (var i = 0; i < count; i++)
        {
            middle += prompt[i].Wall / count;
            while (size > 1 && Turn(hull[size - 2], hull[size - 1], prompt[i]) >= 0)
                size--;
            hull[size++] = prompt[i];
        }
        var edge = Math.Min(1, size - 1);
        while (edge < size - 1 && hull[edge].Wall < middle)
            edge++;
        var (a, b) = (hull[Math.Max(edge - 1, 0)], hull[edge]);
        if (edge > 0)
            rate = (b.Sound - a.Sound) / (b.Wall - a.Wall);
        rate = IsSteady
            ? steadyRate = Math.Clamp(rate, 1 - MostSkew, 1 + MostSkew)
            : Math.Clamp(rate, steadyRate - UsualSkew, steadyRate + UsualSkew);
        (anchorWall, anchorSound) = hull[0];
        for (var i = 1; i < size; i++)
            if (hull[i].Sound > SoundAt(hull[i].Wall))
                (anchorWall, anchorSound) = hull[i];
    }

    private static double Turn((double X, double Y) a, (double X, double Y) b, (double X, double Y) c) =>
        (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
}
