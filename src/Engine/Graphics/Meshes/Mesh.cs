using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Free triangles. Call <see cref="Apply"/> after writing into the arrays.</summary>
public sealed class Mesh
{
    public Vector3[] vertices { get; set; } = [];
    public Vector2[] uv { get; set; } = [];

    /// <summary>A second set, for shaders that ask for it.</summary>
    public Vector2[] uv2 { get; set; } = [];
    public Color[] colors { get; set; } = [];
    public Vector3[] normals { get; set; } = [];
    public int[] triangles { get; set; } = [];
    public int version { get; private set; } = 1;

    public void Apply() => version++;

    internal GpuMesh? Gpu;
}
