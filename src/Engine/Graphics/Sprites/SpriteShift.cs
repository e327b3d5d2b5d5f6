using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Moves a picture against its object, or its texture under the picture. Most sprites need neither.</summary>
public sealed class SpriteShift
{
    /// <summary>The point that lies on the object's position, in shares of the picture from its lower left, for a sprite anchored in its middle.</summary>
    public Vector2 pivot = new(.5f, .5f);

    /// <summary>How often the texture repeats under the picture, and by how many textures it is moved. It repeats within its frame of the sheet.</summary>
    public Vector2 tiles = Vector2.One;
    public Vector2 offset;

    internal bool repeats => tiles != Vector2.One || offset != Vector2.Zero;

    internal SpriteQuad Apply(in SpriteQuad q)
    {
        var (x, y) = ((.5f - pivot.X) * (q.right - q.left), (.5f - pivot.Y) * (q.top - q.bottom));
        // Counted from the frame's own corner: all frames of a moving picture repeat alike.
        var (u, v) = (q.u0 + offset.X, q.v0 + offset.Y);
        return new SpriteQuad(
            q.left + x,
            q.bottom + y,
            q.right + x,
            q.top + y,
            u,
            v,
            u + (q.u1 - q.u0) * tiles.X,
            v + (q.v1 - q.v0) * tiles.Y
        );
    }
}
