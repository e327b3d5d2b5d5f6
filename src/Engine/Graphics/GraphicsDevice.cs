/*
 * Gives the engine the entry points of a renderer without drawing: the methods do nothing, and
 * reading back yields no bytes.
 */
namespace Zomvara.Engine;

/// <summary>Stands here until the renderer lands.</summary>
public static class GraphicsDevice
{
    internal static void Start(Func<string, nint> getProcAddress) { }
    internal static void Stop() { }
    internal static void DrawFrame() { }
    internal static void Present(int width, int height, Texture? picture = null) { }
    public static byte[] ReadBack(Texture texture) => [];
}
