/*
 * Describes an immutable rectangle whose edges and centre are computed from its corner and size on
 * each read.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A rectangle by its lower left corner and size, y upwards.</summary>
public readonly record struct Rect(float x, float y, float width, float height)
{
    public float xMin => x;
    public float yMin => y;
    public float xMax => x + width;
    public float yMax => y + height;
    public Vector2 position => new(x, y);
    public Vector2 size => new(width, height);
    public Vector2 center => new(x + width / 2, y + height / 2);

    public static Rect MinMax(float xMin, float yMin, float xMax, float yMax) => new(xMin, yMin, xMax - xMin, yMax - yMin);

    /// <summary>
    /// The left and lower edges count, the right and upper don't, so a point on the border of
    /// adjoining rectangles belongs to one.
    /// </summary>
    public bool Contains(Vector2 p) => p.X >= x && p.X < x + width && p.Y >= y && p.Y < y + height;

    public bool Overlaps(Rect o) => o.x < xMax && x < o.xMax && o.y < yMax && y < o.yMax;
}
