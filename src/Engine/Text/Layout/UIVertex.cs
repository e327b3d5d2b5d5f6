using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A vertex of an interface triangle: a position in units, a texture position (0, 0 is the upper left) and a straight colour.
/// </summary>
public struct UIVertex
{
    public Vector3 position;
    public Vector2 uv;

    /// <summary>The colour in the form of <see cref="Color.Packed"/>.</summary>
    public uint color;
}
