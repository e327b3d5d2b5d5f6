using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A line of even width through points in the object's space.</summary>
public sealed class LineRenderer : Renderer
{
    /// <summary>The maximum length of a corner, in half line widths. Sharper corners are cut off.</summary>
    private const float MaxCornerLength = 3;

    public List<Vector3> points { get; } = [];
    public float width { get; set; } = 1;
    public Color color { get; set; } = Color.white;
    public bool closed { get; set; }

    protected internal override void Collect(DrawList list)
    {
        var pieces = closed && points.Count > 2 ? points.Count : points.Count - 1;
        if (pieces < 1)
            return;
        var v = list.Add(pieces, new DrawState(null, material?.blend ?? Blend.Normal, material));
        ref readonly var m = ref transform.worldMatrix;
        var packed = color.Packed;
        for (var i = 0; i < pieces; i++)
        {
            var next = (i + 1) % points.Count;
            var (a, b) = (Side(i), Side(next));
            v[4 * i] = new Vertex
            {
                position = Vector3.Transform(points[i] - a, m),
                uv = new Vector2(0, 0),
                color = packed,
            };
            v[4 * i + 1] = new Vertex
            {
                position = Vector3.Transform(points[next] - b, m),
                uv = new Vector2(1, 0),
                color = packed,
            };
            v[4 * i + 2] = new Vertex
            {
                position = Vector3.Transform(points[i] + a, m),
                uv = new Vector2(0, 1),
                color = packed,
            };
            v[4 * i + 3] = new Vertex
            {
                position = Vector3.Transform(points[next] + b, m),
                uv = new Vector2(1, 1),
                color = packed,
            };
        }
    }

    /// <summary>The vector from a point to the line's edge. Neighbouring segments share it, so that there is no gap between them.</summary>
    private Vector3 Side(int i)
    {
        var before = AcrossSegment(i - 1);
        var after = AcrossSegment(i);
        var middle = before + after;
        if (middle.LengthSquared() < 1e-6f)
            return new Vector3(after, 0) * (width / 2);
        middle = Vector2.Normalize(middle);
        return new Vector3(middle * Math.Min(MaxCornerLength, 1 / Math.Max(Vector2.Dot(middle, after), 1e-3f)), 0) * (width / 2);
    }

    /// <summary>The direction across the segment that begins at a point. An open line continues beyond its ends.</summary>
    private Vector2 AcrossSegment(int start)
    {
        var n = points.Count;
        if (closed)
            return Across((start + n) % n, (start + 1) % n);
        start = Math.Clamp(start, 0, n - 2);
        return Across(start, start + 1);
    }

    private Vector2 Across(int from, int to)
    {
        var d = points[to] - points[from];
        var length = MathF.Sqrt(d.X * d.X + d.Y * d.Y);
        return length < 1e-6f ? Vector2.UnitY : new Vector2(-d.Y, d.X) / length;
    }
}
