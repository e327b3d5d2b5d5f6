/*
 * Decides for MaskShape.Contains whether a local point lies in a circle, whose radius can be
 * animated.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A circle around its object.</summary>
public sealed class CircleShape : MaskShape
{
    public float radius = 1;

    public Tween TweenRadius(float to, float seconds, TweenOptions options = default) =>
        Tween.To(() => radius, v => radius = v, to, seconds, options.On(this));

    /// <summary>
    /// Comparing squares avoids a square root; the rim counts as inside.
    /// </summary>
    protected override bool Covers(Vector2 local) => local.LengthSquared() <= radius * radius;
}
