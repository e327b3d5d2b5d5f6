/*
 * Moves its object left at a steady speed by half its width, then puts it back at the start.
 * OnStart fixes both ends, so width must be set by then, and OnFrame does the moving.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A band of clouds that passes by without end. Its picture repeats after half its width.</summary>
public sealed class ZVRooftopClouds : ZVBase
{
    private const float Arrived = 1e-10f;

    /// <summary>Units a second.</summary>
    public float speed = 6;
    public float width;
    public Vector3 startPosition;
    public Vector3 targetPosition;
    private Vector3 place;

    protected override void OnStart()
    {
        base.OnStart();
        startPosition = place = transform.localPosition;
        targetPosition = startPosition - new Vector3(width / 2, 0, 0);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var left = targetPosition - place;
        var step = speed * Time.deltaTime;
        // The last step lands exactly on the target, which also keeps Normalize away from a zero
        // vector.
        place = left.Length() <= step ? targetPosition : place + Vector3.Normalize(left) * step;
        if (Vector3.DistanceSquared(place, targetPosition) < Arrived)
            place = startPosition;
        // The rounding stays out of place: at speed 6 and 60 frames a second a step is 0.1, which
        // it would swallow.
        transform.localPosition = place with { X = MathF.Round(place.X) };
    }
}
