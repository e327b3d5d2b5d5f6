/*
 * Tests a circle against another circle or a rectangle by comparing squared distances, which
 * spares a square root.
 */
using System.Numerics;

namespace Zomvara;

public sealed class RXCircle(Vector2 center, float radius)
{
    public Vector2 center = center;
    public float radius = radius;
    /// <summary>
    /// Computed once, from the constructor's argument. The rectangle test reads this value, while
    /// the circle test reads radius.
    /// </summary>
    public float radiusSquared = radius * radius;

    /// <summary>Circles that only touch count too.</summary>
    public bool CheckIntersectWithCircle(RXCircle other) =>
        Vector2.DistanceSquared(center, other.center) <= (radius + other.radius) * (radius + other.radius);

    public bool CheckIntersectWithRect(Rect rect) => rect.CheckIntersectWithCircle(this);
}
