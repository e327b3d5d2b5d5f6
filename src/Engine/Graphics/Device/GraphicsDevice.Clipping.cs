using Silk.NET.OpenGL;

namespace Zomvara.Engine;

// Leaves out the parts of an image that nobody will see. Without a graphics card, every pixel costs time.
public static partial class GraphicsDevice
{
    /// <summary>Things at the edge of the seen part may be drawn from a little further outside.</summary>
    private const float MarginUnits = 2;

    private static readonly Rect whole = new(0, 0, 1, 1);

    /// <summary>The part to draw, as shares of each target.</summary>
    private static Rect clip = whole;
    private static bool isClipping;

    /// <summary>The result of an effect needs less than what the effect reads.</summary>
    private static RenderTexture? resultTarget;
    private static Rect resultClip;

    private static void SetClip(in Rect part, RenderTexture? result = null, in Rect resultPart = default)
    {
        clip = part;
        resultTarget = result;
        resultClip = resultPart;
        if (part == whole)
            EnableClipping(on: false);
    }

    private static void EnableClipping(bool on)
    {
        if (isClipping == on)
            return;
        isClipping = on;
        if (on)
            gl.Enable(EnableCap.ScissorTest);
        else
            gl.Disable(EnableCap.ScissorTest);
    }

    private static void ClipTo(RenderTexture target)
    {
        if (clip == whole)
            return;
        var (x, y, width, height) = PixelsOf(target == resultTarget ? resultClip : clip, target);
        EnableClipping(on: true);
        gl.Scissor(x, y, (uint)width, (uint)height);
    }

    private static (int X, int Y, int Width, int Height) PixelsOf(in Rect part, RenderTexture target)
    {
        var (left, bottom) = ((int)(part.xMin * target.width), (int)(part.yMin * target.height));
        return (left, bottom, (int)MathF.Ceiling(part.xMax * target.width) - left, (int)MathF.Ceiling(part.yMax * target.height) - bottom);
    }

    /// <summary>The part that a camera must draw for its first effect, or for the screen.</summary>
    private static Rect ReadOf(Camera camera, RenderTexture target)
    {
        for (var i = 0; i < camera.Effects.Count; i++)
            if (camera.Effects[i] is { enabled: true, changesNothing: false } first)
                return first.readPart is var part && part != whole ? part : NeededBefore(camera, 0, target);
        return NeededBefore(camera, 0, target);
    }

    /// <summary>The part of an image that must be there before this effect of its camera runs, so that the seen part is right in the end.</summary>
    private static Rect NeededBefore(Camera camera, int effect, RenderTexture target)
    {
        if (camera.seenPart == whole)
            return whole;
        var margin = MarginUnits;
        for (var i = effect; i < camera.Effects.Count; i++)
            if (camera.Effects[i] is { enabled: true, changesNothing: false } runs)
                margin += runs.ReachIn(target);
        if (!float.IsFinite(margin))
            return whole;
        var (x, y) = (margin / UnitsWide, margin / UnitsHigh);
        var seen = camera.seenPart;
        return Rect.MinMax(
            MathF.Max(0, seen.xMin - x),
            MathF.Max(0, seen.yMin - y),
            MathF.Min(1, seen.xMax + x),
            MathF.Min(1, seen.yMax + y)
        );
    }
}
