using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Where the picture under a look lies in its texture.</summary>
/// <param name="bounds">Left, bottom, right and top of all that is shown.</param>
/// <param name="frame">Left, bottom, width and height of the picture in its sheet.</param>
/// <param name="repeats">More is shown than the frame holds: it is shown again.</param>
/// <param name="unit">The length of one unit; without it there is no border.</param>
/// <param name="ownBorder">The border comes from a sheet of its own.</param>
/// <param name="borderAlone">The picture itself stays away.</param>
internal readonly record struct LookFrame(
    Vector4 bounds,
    Vector4 frame,
    bool repeats = false,
    Vector2 unit = default,
    bool ownBorder = false,
    bool borderAlone = false
)
{
    public static readonly LookFrame Whole = new(new Vector4(0, 0, 1, 1), new Vector4(0, 0, 1, 1));
}
