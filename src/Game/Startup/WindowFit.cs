/*
 * Corrects the window on desktop systems. InitResolution lets Fit raise a size that is too small
 * and restore the ratio, and applies the result if it differs. Unless the window fills the screen,
 * IsVisible then tests its place, and a delayed call resets the position if too little of it
 * shows.
 */
namespace Zomvara;

/// <summary>Gives the window a size and a place in which the game can be played.</summary>
internal static class WindowFit
{
    private const int SmallestWidth = 704;
    private const int SmallestHeight = 396;
    private const float WidthByHeight = 1.7777778f;
    private const float RatioMargin = 0.01f;

    /// <summary>If less than this many pixels of the window can be seen, it is moved back onto the screen.</summary>
    private const int MinVisiblePixels = 100;

    public static void InitResolution()
    {
        if (App.window is not { } window || !scnBase.isDesktop)
            return;
        var before = Screen.desktopSize;
        ZVStartup.StartupLog($"InitResolution: Current resolution ({before}).");
        var size = Fit(before);
        if (size != before)
        {
            scrVfxControl.SetResolution(size.width, size.height, window.mode);
            ZVStartup.StartupLog($"InitResolution: Size changed to {size.width}");
        }
        if (window.fullScreen || PlatformHelper.instance is not { } helper)
            return;

        var stage = helper.DesktopSize;
        var place = helper.DesktopPosition(window);
        ZVStartup.StartupLog($"InitResolution: {place}, stageSize {stage}");
        // A desktop size of (0, 0) gives nothing to measure against, so the window stays where it
        // is.
        if (stage == (0, 0) || IsVisible(place, size, stage))
            return;
        ZVStartup.StartupLog("InitResolution: Resetting position because it's out of bounds.");
        // The reset waits longer if the size has just changed: 0.5 seconds instead of 0.1.
        Tween.Call(
            size == before ? 0.1f : 0.5f,
            () => helper.ResetPosition(window),
            new() { unscaled = true, id = GC.NoKillOnReloadGeneral }
        );
    }

    internal static (int width, int height) Fit((int width, int height) size)
    {
        // One short side is enough to replace both: 1920 x 300 becomes 704 x 396.
        if (size.width < SmallestWidth || size.height < SmallestHeight)
        {
            size = (SmallestWidth, SmallestHeight);
            ZVStartup.StartupLog($"InitResolution: Window size too small; defaulting to smallest size ({size}).");
        }
        if (MathF.Abs((float)size.width / size.height - WidthByHeight) <= RatioMargin)
            return size;
        // The width stays and the height follows: 1280 x 1024 becomes 1280 x 720. As the width is
        // at least 704 here, the height can't fall below 396.
        size.height = (int)MathF.Round(size.width / WidthByHeight);
        ZVStartup.StartupLog($"InitResolution: Window aspect ratio is not 16:9, chanding to that ({size}).");
        return size;
    }

    /// <summary>
    /// Tests the left, top, right and bottom overlap in turn, and all must hold. A window 1280 wide
    /// at x = -1200 shows only 80 pixels and fails.
    /// </summary>
    internal static bool IsVisible((int x, int y) place, (int width, int height) size, (int x, int y) stage) =>
        place.x + size.width > MinVisiblePixels
        && place.y + size.height > MinVisiblePixels
        && stage.x - place.x > MinVisiblePixels
        && stage.y - place.y > MinVisiblePixels;
}
