namespace Zomvara;

/// <summary>
/// The sizes that the game offers for its window: the picture two, three, four times and so on, and last the largest of its shape that fits
/// the monitor.
/// </summary>
public static class WindowSizes
{
    /// <summary>A window has its title bar only once it is shown. This is enough for the usual desktops.</summary>
    private const int TitleBarHeight = 40;

    /// <summary>The picture's size in a window so many times as large, without regard to the monitor.</summary>
    public static (int width, int height) Scaled(int scale) => (scale * scrVfxControl.CanvasWidth, scale * scrVfxControl.CanvasHeight);

    public static List<(int width, int height)> OfferedOn((int width, int height) monitor)
    {
        var largest = LargestOn(monitor);
        var sizes = new List<(int width, int height)> { Scaled(scrVfxControl.MinimumResolutionScale) };
        for (var scale = scrVfxControl.MinimumResolutionScale + 1; ; scale++)
        {
            var size = Scaled(scale);
            if (size.width >= largest.width || size.height >= largest.height)
                break;
            sizes.Add(size);
        }
        if (!sizes.Contains(largest))
            sizes.Add(largest);
        return sizes;
    }

    /// <summary>The index of the largest size that fits this room together with a title bar, or else of the smallest size.</summary>
    public static int LargestWithTitleBar(List<(int width, int height)> sizes, (int width, int height) room) =>
        Math.Max(0, sizes.FindLastIndex(size => size.width <= room.width && size.height + TitleBarHeight <= room.height));

    /// <summary>The largest offered size at which a window has room for its title bar.</summary>
    public static (int width, int height) LargestWindowOn(Engine.Monitor monitor)
    {
        var sizes = OfferedOn((monitor.width, monitor.height));
        return sizes[LargestWithTitleBar(sizes, (monitor.workWidth, monitor.workHeight))];
    }

    /// <summary>The largest size of the picture's shape within these pixels.</summary>
    public static (int width, int height) LargestOn((int width, int height) monitor) =>
        (float)monitor.width / monitor.height > scrVfxControl.DefaultAspectRatio
            ? ((int)MathF.Round(monitor.height * scrVfxControl.DefaultAspectRatio), monitor.height)
            : (monitor.width, (int)MathF.Round(monitor.width / scrVfxControl.DefaultAspectRatio));
}
