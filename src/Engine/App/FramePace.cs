namespace Zomvara.Engine;

/// <summary>Decides how long a frame takes at least.</summary>
public sealed class FramePace
{
    /// <summary>
    /// While frames wait for the display, the limit lies this far above the display's rate. Exactly at that rate, each frame would begin a little
    /// later than the one before, until one misses its refresh.
    /// </summary>
    private const float LimitByRefreshRate = 1.25f;

    /// <summary>Frames a second. 0 sets no limit.</summary>
    public int limit { get; set; }

    /// <summary>When true, the game wants each frame to wait for the display.</summary>
    public bool vsync { get; set; } = true;

    /// <summary>The graphics driver doesn't let frames wait for the display.</summary>
    public bool vsyncIsRefused { get; set; }

    /// <summary>Pictures a second of the window's monitor, or 0 if the system doesn't tell.</summary>
    public float refreshRate { get; set; }

    /// <summary>How long to wait at the end of a frame that began so many seconds ago.</summary>
    public double SecondsLeft(double sinceBegin) => limit <= 0 ? 0 : Math.Max(0, 1.0 / framesASecond - sinceBegin);

    /// <summary>The limit holds with VSync, too: the frames of a minimized window wait for nothing else.</summary>
    private float framesASecond => vsync && !vsyncIsRefused ? MathF.Max(limit, refreshRate * LimitByRefreshRate) : limit;
}
