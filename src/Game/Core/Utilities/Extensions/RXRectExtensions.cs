/*
 * Tests a rectangle against a circle through the rectangle's point nearest to the circle's centre.
 */
using System.Numerics;

namespace Zomvara;

public static class RXRectExtensions
{
    public static bool CheckIntersectWithCircle(this Rect rect, RXCircle circle)
    {
        // A centre inside the rectangle is its own closest point, so the distance is 0.
        var closest = Vector2.Clamp(circle.center, new(rect.xMin, rect.yMin), new(rect.xMax, rect.yMax));
        return Vector2.DistanceSquared(closest, circle.center) <= circle.radiusSquared;
    }
}
