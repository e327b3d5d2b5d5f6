namespace Zomvara.Engine;

/// <summary>
/// Calculates which sample the device plays at any moment. A device requests its buffers with a varying delay, and never early, and its
/// clock runs a little fast or slow. So the line of sound over time lies above all requests and touches those with the least delay.
/// </summary>
internal sealed class OutputClock
{
    private const double SpanSeconds = 0.25;
    private const int Spans = 64;

    /// <summary>A shorter time of measurement says too little about the device's speed.</summary>
    private const double SteadySeconds = 2.5;
    private const double UsualSkew = 0.0003;
    private const double MaxSkew = 0.1;

    /// <summary>A device that is this late has had a gap, and its line begins again.</summary>
    private const double GapSeconds = 0.04;

    /// <summary>
    /// If all requests of this many spans are later than <see cref="LateSeconds"/>, the device has lost samples, and its line begins again.
    /// </summary>
    private const int LateSpans = 3;
    private const double LateSeconds = 0.003;

    // The request with the least delay in each span: its time, and the seconds of sound before it
    private readonly (double Wall, double Sound)[] prompt = new (double, double)[Spans + 1];
    private readonly (double Wall, double Sound)[] hull = new (double, double)[Spans + 1];
    private int count;
    private double spanStart = double.NegativeInfinity;
    private double anchorWall;
    private double anchorSound;
    private double rate = 1;
    private double steadyRate = 1;

    /// <summary>Begins a new line at a point.</summary>
    public void Restart(double wall, double sound)
    {
        anchorWall = wall;
        anchorSound = sound;
        rate = 1;
        steadyRate = 1;
        count = 0;
        spanStart = double.NegativeInfinity;
    }

    /// <summary>Takes a request of the device.</summary>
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
                DropFirst(1);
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
        DropFirst(count - LateSpans);
    }

    private void DropFirst(int number)
    {
        Array.Copy(prompt, number, prompt, 0, count - number);
        count -= number;
    }

    /// <summary>
    /// Fits the line: of all lines above the points, the one that is nearest to them. It runs along the edge of their convex hull above
    /// their middle.
    /// </summary>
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
            ? steadyRate = Math.Clamp(rate, 1 - MaxSkew, 1 + MaxSkew)
            : Math.Clamp(rate, steadyRate - UsualSkew, steadyRate + UsualSkew);
        (anchorWall, anchorSound) = hull[0];
        for (var i = 1; i < size; i++)
            if (hull[i].Sound > SoundAt(hull[i].Wall))
                (anchorWall, anchorSound) = hull[i];
    }

    private static double Turn((double X, double Y) a, (double X, double Y) b, (double X, double Y) c) =>
        (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
}
