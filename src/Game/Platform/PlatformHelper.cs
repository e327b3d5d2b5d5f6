using System.Numerics;

namespace Zomvara;

/// <summary>
/// What depends on the operating system: monitors, and where windows may stand. Positions of the game's window are those of its lower left
/// corner, measured up and right from the lower left corner of the rectangle around all monitors.
/// </summary>
public abstract class PlatformHelper
{
    public static PlatformHelper? instance;

    private Stage? foundStage;
    private List<Engine.Monitor>? monitors;

    internal static void ResetStatics() => instance = null;

    /// <summary>Where windows dance, found once.</summary>
    public Stage stage
    {
        get
        {
            if (foundStage is { } known)
                return known;
            var found = FindStage();
            // Later the game's own window may stand aside.
            var own = App.window?.monitor;
            monitorCenter = own is null ? found.size / 2 : found.FromDesktop((own.x + own.width / 2, own.y + own.height / 2));
            Log.Info($"Window Dance Resolution: {found.size}");
            foundStage = found;
            return found;
        }
    }

    /// <summary>The middle of the game's monitor, as a place on the stage.</summary>
    public Int2 monitorCenter { get; private set; }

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

    /// <summary>The size of the rectangle around all monitors.</summary>
    public (int x, int y) DesktopSize => ((int)Desktop.width, (int)Desktop.height);

    public void ResetWindowStageValues()
    {
        foundStage = null;
        monitors = null;
    }

    public (int x, int y) DesktopPosition(Engine.GameWindow window) =>
        ((int)(window.position.X - Desktop.x), (int)(Desktop.yMax - window.position.Y - window.size.Y));

    /// <summary>Centres a window on the first monitor.</summary>
    public void ResetPosition(Engine.GameWindow window)
    {
        if (Monitors is not [var first, ..])
            return;
        window.position = new Vector2(first.workX, first.workY) + (new Vector2(first.workWidth, first.workHeight) - window.size) / 2;
    }

    protected abstract Stage FindStage();

    /// <summary>In desktop units from the top left.</summary>
    private Rect Desktop =>
        Monitors.Count == 0
            ? default
            : Rect.MinMax(
                Monitors.Min(m => m.x),
                Monitors.Min(m => m.y),
                Monitors.Max(m => m.x + m.width),
                Monitors.Max(m => m.y + m.height)
            );
}
