using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Gives a sprite another pivot, or moves and repeats its texture. Most sprites need neither.</summary>
public sealed class SpriteShift
{
    /// <summary>
    /// The point that lies on the object's position, from 0 to 1 and from the lower left, for a sprite whose anchor is in its middle.
    /// </summary>
    public Vector2 pivot = new(.5f, .5f);

    /// <summary>How often the sprite's frame repeats in x and y. <see cref="offset"/> moves it, in whole frames.</summary>
    public Vector2 tiles = Vector2.One;
    public Vector2 offset;

    internal bool repeats => tiles != Vector2.One || offset != Vector2.Zero;

    internal SpriteQuad Apply(in SpriteQuad q)
    {
        var (x, y) = ((.5f - pivot.X) * (q.right - q.left), (.5f - pivot.Y) * (q.top - q.bottom));
        // Counted from the frame's own corner, so that all frames of an animation repeat alike.
        var (wide, high) = (q.u1 - q.u0, q.v1 - q.v0);
        var (u, v) = (q.u0 + offset.X * wide, q.v0 + offset.Y * high);
        return new SpriteQuad(q.left + x, q.bottom + y, q.right + x, q.top + y, u, v, u + wide * tiles.X, v + high * tiles.Y);
    }
}
