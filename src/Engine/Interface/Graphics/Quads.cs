using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>Writes rectangles as pairs of triangles.</summary>
internal static class Quads
{
    /// <summary>Adds a rectangle. The texture position u0, v0 is its upper left corner.</summary>
    public static void Add(List<UIVertex> into, float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, uint color)
    {
        var start = into.Count;
        CollectionsMarshal.SetCount(into, start + 6);
        Write(CollectionsMarshal.AsSpan(into)[start..], x0, y0, x1, y1, u0, v0, u1, v1, color);
    }

    /// <summary>
    /// Adds a rectangle of one colour. It uses a white spot in the texture of the letters, so that it shares their draw call.
    /// </summary>
    public static void AddPlain(List<UIVertex> into, Rect r, uint color)
    {
        var atlas = GlyphAtlas.Shared;
        var (u, v) = (atlas.White.U / atlas.Width, atlas.White.V / atlas.Height);
        Add(into, r.xMin, r.yMin, r.xMax, r.yMax, u, v, u, v, color);
    }

    public static void Write(
        Span<UIVertex> quad,
        float x0,
        float y0,
        float x1,
        float y1,
        float u0,
        float v0,
        float u1,
        float v1,
        uint color
    )
    {
        quad[5] = quad[0] = new UIVertex
        {
            position = new Vector3(x0, y1, 0),
            uv = new Vector2(u0, v0),
            color = color,
        };
        quad[1] = new UIVertex
        {
            position = new Vector3(x1, y1, 0),
            uv = new Vector2(u1, v0),
            color = color,
        };
        quad[3] = quad[2] = new UIVertex
        {
            position = new Vector3(x1, y0, 0),
            uv = new Vector2(u1, v1),
            color = color,
        };
        quad[4] = new UIVertex
        {
            position = new Vector3(x0, y0, 0),
            uv = new Vector2(u0, v1),
            color = color,
        };
    }
}
