using System.Numerics;

namespace Zomvara;

// The size of the game's window. The player picks it in the settings, or goes through all sizes with a key.
public sealed partial class scrVfxControl
{
    /// <summary>With Control, this key goes through all sizes.</summary>
    public const Key WindowSizeKey = Key.W;

    public const int MinimumResolutionScale = 2;
    public const int MinWindowWidth = 704;
    public const int MinWindowHeight = 396;

    /// <summary>How long the desktop needs to move a window after a change of its size.</summary>
    private static readonly float windowSwitchSeconds = OperatingSystem.IsMacOS() ? 1 : 0.2f;

    /// <summary>The size of the monitor on which the game is.</summary>
    public static (int width, int height) monitorResolution =>
        App.window?.monitor is { } monitor ? (monitor.width, monitor.height) : Screen.desktopSize;

    /// <summary>The window's sizes, from scale 2 on. The last one is as large as the monitor allows.</summary>
    public static List<(int width, int height)> availableResolutions => WindowSizes.OfferedOn(monitorResolution);

    /// <summary>Each scene that lets the player change the window by key calls this in every frame.</summary>
    public static void CheckKeyComboForResolutionChange()
    {
        if (Engine.Input.control && Engine.Input.GetKeyDown(WindowSizeKey))
            CycleWindowResolutions();
    }

    /// <summary>The next larger size, or the smallest one after the largest. Returns its scale.</summary>
    public static int CycleWindowResolutions()
    {
        var scale = Persistence.GetResolutionScale();
        Log.Info($"CycleWindowResolutions.CurrentScale: {scale}");
        var mode = App.window?.mode ?? WindowMode.Windowed;
        scale = Math.Max(scale + 1, MinimumResolutionScale);
        if (!SetResolutionWithScale(scale, mode))
        {
            scale = MinimumResolutionScale;
            SetResolutionWithScale(scale, mode);
        }
        Persistence.SetResolutionScale(scale);
        return scale;
    }

    /// <summary>False if the monitor is too small.</summary>
    public static bool SetResolutionWithScale(int scale, WindowMode mode)
    {
        var (width, height) = GetResolutionForScale(scale);
        var monitor = monitorResolution;
        if (monitor.width < width || monitor.height < height)
        {
            Log.Info($"resolution was not set because it was too big: {width} x {height}, {monitor.width} x {monitor.height}");
            return false;
        }
        width = Math.Max(width, MinWindowWidth);
        height = Math.Max(height, MinWindowHeight);
        if (WouldChange(width, height, mode))
            Log.Info($"Resolution with scale {scale}: {width}, {height}, {mode}");
        SetResolution(width, height, mode);
        return true;
    }

    /// <summary>This scale stands for the largest size that the monitor allows.</summary>
    [LevelCall]
    public static bool ScaleIsFullResolution(int scale) => scale == fullScale;

    private static int fullScale => MinimumResolutionScale + availableResolutions.Count - 1;

    [LevelCall]
    public static (int width, int height) GetResolutionForScale(int scale) =>
        ScaleIsFullResolution(scale) ? availableResolutions[^1] : WindowSizes.Scaled(scale);

    /// <summary>
    /// Switches between full screen and a window of this scale. The window leaves room for its title bar, and the largest such window becomes a
    /// picture of the whole monitor again.
    /// </summary>
    public static void SwitchFullscreen(bool on, int scale)
    {
        var largest = LargestWindowScale();
        if (on)
            SetResolutionWithScale(scale < largest ? scale : fullScale, WindowMode.FullScreenWindow);
        else
            SetResolutionWithScale(Math.Min(scale, largest), WindowMode.Windowed);
    }

    /// <summary>The scale of the largest size at which a window has room for its title bar, beside the task bars of the desktop.</summary>
    private static int LargestWindowScale() =>
        App.window?.monitor is { } monitor
            ? MinimumResolutionScale + WindowSizes.LargestWithTitleBar(availableResolutions, (monitor.workWidth, monitor.workHeight))
            : fullScale;

    /// <summary>The largest resolution that the monitor offers.</summary>
    [LevelCall]
    public static (int width, int height) GetHighestResolution() =>
        App.window?.monitor?.Modes() is { Count: > 0 } modes
            ? modes.Select(static m => (m.width, m.height)).MaxBy(static m => (long)m.width * m.height)
            : monitorResolution;

    public static void SetResolution(int width, int height, WindowMode mode)
    {
        if (WouldChange(width, height, mode))
            Log.Info($"Changing resolution from: {Screen.desktopSize.width}, {Screen.desktopSize.height} to: {width} x {height}, {mode}");
        App.window?.SetResolution(width, height, mode);
    }

    private static bool WouldChange(int width, int height, WindowMode mode) =>
        (width, height) != Screen.desktopSize || App.window is { } window && window.mode != mode;

    public static void SetFullscreen(bool on)
    {
        if (App.window is not { } window || window.fullScreen == on)
            return;
        if (on)
            SetDefaultFullscreenResolution(isSteamDeck: false);
        else
        {
            window.fullScreen = false;
            Log.Info($"New window mode: {WindowMode.Windowed}");
        }
    }

    /// <summary>The whole monitor, or a window as large on the handheld, whose system shows each window in full.</summary>
    public static void SetDefaultFullscreenResolution(bool isSteamDeck)
    {
        var (width, height) = monitorResolution;
        height = Math.Min((int)MathF.Round(width / DefaultAspectRatio), height);
        Log.Info($"Default Resolution: {width}, {height}, {WindowMode.FullScreenWindow}");
        SetResolution(width, height, isSteamDeck ? WindowMode.Windowed : WindowMode.FullScreenWindow);
    }

    /// <summary>Gives the window back the size and the place that it had before it danced. Returns false if it didn't dance.</summary>
    public static bool CheckForWindowDanceChanges()
    {
        if (App.window is { visible: false } hidden)
            hidden.visible = true;
        if (!Persistence.GetHasWindowDanceChangedResolution())
            return false;
        var mode = Persistence.GetIsFullscreen() ? WindowMode.FullScreenWindow : WindowMode.Windowed;
        var (width, height) = (Persistence.GetResolutionWidth(), Persistence.GetResolutionHeight());
        Log.Info($"Check WindowDanceResolution: {width}, {height}, {mode}");
        SetResolution(width, height, mode);
        Persistence.SetHasWindowDanceChangedResolution(false);
        Tween.Call(
            windowSwitchSeconds,
            () => PutWindowBack((width, height), mode),
            new() { unscaled = true, id = GC.NoKillOnReloadGeneral }
        );
        return true;
    }

    private static void PutWindowBack((int width, int height) size, WindowMode mode)
    {
        if (App.window is not { } window)
            return;
        if (mode == WindowMode.Windowed && PlatformHelper.instance is { } helper)
        {
            var (x, y) = (Persistence.GetWindowXPosition(), Persistence.GetWindowYPosition());
            Log.Info($"Restoring position to: ({x}, {y})");
            if (IsOnStage((x, y), size, helper.DesktopSize))
                window.position = new Vector2(x, y);
            else
                helper.ResetPosition(window);
        }
        window.title = "Zomvara";
    }

    internal static bool IsOnStage((int x, int y) place, (int width, int height) size, (int x, int y) stage) =>
        place.x >= 1 && place.y >= 1 && place.x + size.width < stage.x && place.y + size.height < stage.y;
}
