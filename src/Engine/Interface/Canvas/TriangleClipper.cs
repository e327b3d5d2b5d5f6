/*
 * Cuts interface triangles to an axis-aligned rectangle, interpolating texture coordinates and
 * colours along the cut edges. Clip copies the tail of the vertex list into a shared scratch list,
 * then appends the surviving pieces in the same order. A triangle that crosses the border passes
 * through CutSide once per side, each pass working on the last one's polygon. Because of the
 * shared list, calls must not overlap.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Clips triangles at a rectangle.</summary>
internal static class TriangleClipper
{
    /// <summary>A triangle cut by four lines has at most seven corners.</summary>
    private const int MaxCorners = 8;

    private static readonly List<UIVertex> whole = [];

    /// <summary>Replaces the triangles from an index on by their parts within the rectangle.</summary>
    public static void Clip(List<UIVertex> vertices, int start, Rect clip)
    {
        whole.Clear();
        for (var i = start; i < vertices.Count; i++)
            whole.Add(vertices[i]);
        vertices.RemoveRange(start, vertices.Count - start);
        // Both buffers are allocated outside the loop, since stackalloc memory is only freed when
        // the method returns.
        Span<UIVertex> shape = stackalloc UIVertex[MaxCorners];
        Span<UIVertex> next = stackalloc UIVertex[MaxCorners];
        for (var i = 0; i + 2 < whole.Count; i += 3)
        {
            var (a, b, c) = (whole[i], whole[i + 1], whole[i + 2]);
            if (IsInside(a, clip) && IsInside(b, clip) && IsInside(c, clip))
            {
                vertices.Add(a);
                vertices.Add(b);
                vertices.Add(c);
                continue;
            }
            shape[0] = a;
            shape[1] = b;
            shape[2] = c;
            var count = 3;
            for (var side = 0; side < 4 && count > 0; side++)
            {
                count = CutSide(shape[..count], next, side, clip);
                var t = shape;
                shape = next;
                next = t;
            }
            // Splits the convex polygon into a fan around corner 0: five corners give (0,1,2),
            // (0,2,3) and (0,3,4), and an empty one gives nothing.
            for (var k = 1; k + 1 < count; k++)
            {
                vertices.Add(shape[0]);
                vertices.Add(shape[k]);
                vertices.Add(shape[k + 1]);
            }
        }
    }

    private static int CutSide(ReadOnlySpan<UIVertex> shape, Span<UIVertex> into, int side, Rect clip)
    {
        var count = 0;
        for (var i = 0; i < shape.Length; i++)
        {
            ref readonly var from = ref shape[i];
            ref readonly var to = ref shape[(i + 1) % shape.Length];
            var (a, b) = (Distance(from, side, clip), Distance(to, side, clip));
            if (a >= 0 && count < MaxCorners)
                into[count++] = from;
            // The signs differ here, so a - b can't be zero. With a = 3 and b = -1, the new corner
            // lies at 3 / 4 of the edge.
            if (a >= 0 != b >= 0 && count < MaxCorners)
                into[count++] = Between(from, to, a / (a - b));
        }
        return count;
    }

    /// <summary>
    /// Negative means outside: with xMax = 10, a vertex at x = 12 gives -2 for side 1.
    /// </summary>
    private static float Distance(in UIVertex v, int side, Rect clip) =>
        side switch
        {
            0 => v.position.X - clip.xMin,
            1 => clip.xMax - v.position.X,
            2 => v.position.Y - clip.yMin,
            _ => clip.yMax - v.position.Y,
        };

    /// <summary>
    /// Equal colours skip the unpacking and stay exactly as they were.
    /// </summary>
    private static UIVertex Between(in UIVertex a, in UIVertex b, float k) =>
        new()
        {
            position = Vector3.Lerp(a.position, b.position, k),
            uv = Vector2.Lerp(a.uv, b.uv, k),
            color = a.color == b.color ? a.color : Color.Lerp(Color.FromPacked(a.color), Color.FromPacked(b.color), k).Packed,
        };

    private static bool IsInside(in UIVertex v, Rect r) =>
        v.position.X >= r.xMin && v.position.X <= r.xMax && v.position.Y >= r.yMin && v.position.Y <= r.yMax;
}
