using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A corner of an interface triangle: units, texture coordinates (0, 0 is the upper left) and a straight colour.</summary>
public struct UIVertex
{
    public Vector3 position;
    public Vector2 uv;

    /// <summary>Eight bits a part, red in the lowest byte.</summary>
    public uint color;
}
