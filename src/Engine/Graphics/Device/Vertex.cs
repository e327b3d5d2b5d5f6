using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>One corner in the frame's list, as the graphics card reads it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex
{
    public Vector3 position;

    /// <summary>0, 0 is the texture's lower left.</summary>
    public Vector2 uv;

    /// <summary>See <see cref="Color.Packed"/>.</summary>
    public uint color;

    /// <summary>Place of its record in the frame's table of looks; 0 is the plain picture.</summary>
    public int look;
}
