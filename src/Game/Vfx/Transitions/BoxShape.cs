/*
 * Decides for MaskShape.Contains whether a local point lies in a centred rectangle.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A rectangle around its object.</summary>
public sealed class BoxShape : MaskShape
{
    public Vector2 size = Vector2.One;

    /// <summary>
    /// Halves make size full extents: width 4 covers -2 to 2, edges included.
    /// </summary>
    protected override bool Covers(Vector2 local) => MathF.Abs(local.X) <= size.X / 2 && MathF.Abs(local.Y) <= size.Y / 2;
}
