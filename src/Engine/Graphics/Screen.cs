namespace Zomvara.Engine;

/// <summary>The size of the image that the main window shows.</summary>
public static class Screen
{
    /// <summary>
    /// A window whose aspect ratio differs less is filled, because a slight distortion is less visible than a bar of two pixels.
    /// </summary>
    private const float ShapeMargin = 0.01f;

    public static int width { get; internal set; } = 704;
    public static int height { get; internal set; } = 396;

    /// <summary>Pixels for each unit of the desktop, in which windows and monitors are measured. More than 1 on scaled displays.</summary>
    public static float density { get; internal set; } = 1;

    /// <summary>The size in desktop units.</summary>
    public static (int width, int height) desktopSize => ((int)MathF.Round(width / density), (int)MathF.Round(height / density));

    internal static void Reset()
    {
        density = 1;
        width = 704;
        height = 396;
    }

    /// <summary>The largest rectangle with this aspect ratio (0 for any) in the middle of a window.</summary>
    public static (int X, int Y, int Width, int Height) Fit(int windowWidth, int windowHeight, float shape)
    {
        var window = (float)windowWidth / Math.Max(1, windowHeight);
        if (shape <= 0 || MathF.Abs(window - shape) <= ShapeMargin)
            return (0, 0, windowWidth, windowHeight);
        var (w, h) =
            window > shape ? ((int)MathF.Round(windowHeight * shape), windowHeight) : (windowWidth, (int)MathF.Round(windowWidth / shape));
        return ((windowWidth - w) / 2, (windowHeight - h) / 2, w, h);
    }
}
