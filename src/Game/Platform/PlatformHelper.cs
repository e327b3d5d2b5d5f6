using System.Numerics;

namespace Zomvara;

/// <summary>
/// What depends on the operating system: monitors, and where windows may stand. The stage is the rectangle around all monitors. Positions
/// on it are those of a window's lower left corner, measured up and right from the stage's lower left corner.
/// </summary>
public abstract class PlatformHelper
{
    public static PlatformHelper? instance;

    private (int x, int y) windowDanceResolution;
    private List<Engine.Monitor>? monitors;

    internal static void ResetStatics() => instance = null;

    /// <summary>The size of the stage, calculated once.</summary>
    public (int x, int y) WindowDanceResolution
    {
        get
        {
            if (windowDanceResolution != (0, 0))
                return windowDanceResolution;
            windowDanceResolution = GetWindowDanceResolution();
            if (windowDanceResolution != (0, 0))
                Log.Info($"Window Dance Resolution: {windowDanceResolution}");
            return windowDanceResolution;
        }
    }

    public List<Engine.Monitor> Monitors
    {
        get
        {
            if (monitors is not null)
                return monitors;
            monitors = Engine.Monitor.All();
            Log.Info($"Found {monitors.Count} monitors");
            return monitors;
        }
    }

    public void ResetWindowStageValues()
    {
        windowDanceResolution = (0, 0);
        monitors = null;
    }

    public (int x, int y) StagePosition(Engine.GameWindow window)
    {
        var stage = Stage();
        return ((int)(window.position.X - stage.x), (int)(stage.yMax - window.position.Y - window.size.Y));
    }

    /// <summary>Centres a window on the first monitor.</summary>
    public void ResetPosition(Engine.GameWindow window)
    {
        if (Monitors is not [var first, ..])
            return;
        window.position = new Vector2(first.workX, first.workY) + (new Vector2(first.workWidth, first.workHeight) - window.size) / 2;
    }

    protected abstract (int x, int y) GetWindowDanceResolution();

    /// <summary>The rectangle around all monitors, in desktop units from the top left.</summary>
    protected Rect Stage() =>
        Monitors.Count == 0
            ? default
            : Rect.MinMax(
                Monitors.Min(m => m.x),
                Monitors.Min(m => m.y),
                Monitors.Max(m => m.x + m.width),
                Monitors.Max(m => m.y + m.height)
            );
}
