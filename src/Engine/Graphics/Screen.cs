namespace Zomvara.Engine;

/// <summary>The picture that the main window shows: a texture of our own that lives from frame to frame.</summary>
public static class Screen
{
    public static int width { get; internal set; } = 704;
    public static int height { get; internal set; } = 396;

    internal static void Reset() => (width, height) = (704, 396);
}
