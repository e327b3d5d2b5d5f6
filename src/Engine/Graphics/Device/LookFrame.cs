using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Where a sprite with a look lies in its texture.</summary>
/// <param name="bounds">Left, bottom, right and top of the visible part.</param>
/// <param name="frame">Left, bottom, width and height of the sprite's frame in its sheet.</param>
/// <param name="repeats">True if the visible part is larger than the frame, which then repeats.</param>
/// <param name="unit">The size of one unit in the texture. Without it, no border is drawn.</param>
/// <param name="ownBorder">True if the border comes from a sheet of its own.</param>
internal readonly record struct LookFrame(
    Vector4 bounds,
    Vector4 frame,
    bool repeats = false,
    Vector2 unit = default,
    bool ownBorder = false
)
{
    public static readonly LookFrame Whole = new(new Vector4(0, 0, 1, 1), new Vector4(0, 0, 1, 1));
}
