using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>A vertex of the frame's draw list, in the form that the graphics card reads.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex
{
    public Vector3 position;

    /// <summary>The position in the texture. 0, 0 is its lower left.</summary>
    public Vector2 uv;

    /// <summary>The colour in the form of <see cref="Color.Packed"/>.</summary>
    public uint color;

    /// <summary>The index in the frame's table of sprite looks. 0 is the plain look.</summary>
    public int look;
}
