using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A mesh of triangles. Call <see cref="Apply"/> after changing the arrays.</summary>
public sealed class Mesh
{
    public Vector3[] vertices { get; set; } = [];
    public Vector2[] uv { get; set; } = [];

    /// <summary>A second set of texture positions, for shaders that use it.</summary>
    public Vector2[] uv2 { get; set; } = [];
    public Color[] colors { get; set; } = [];
    public Vector3[] normals { get; set; } = [];
    public int[] triangles { get; set; } = [];
    public int version { get; private set; } = 1;

    /// <summary>A square with sides of 1 around the position, with texture positions. Renderers share it.</summary>
    public static readonly Mesh square = new()
    {
        vertices = [new(-.5f, -.5f, 0), new(.5f, -.5f, 0), new(-.5f, .5f, 0), new(.5f, .5f, 0)],
        uv = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)],
        triangles = [0, 2, 1, 2, 3, 1],
    };

    /// <summary>A model of coloured cubes with sides of 1. Faces between two cubes are left out.</summary>
    public static Mesh Boxes(IReadOnlyDictionary<(int x, int y, int z), Color> cells)
    {
        var (vertices, normals, colors, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<Color>(), new List<int>());
        foreach (var ((x, y, z), color) in cells)
        {
            foreach (
                var (dx, dy, dz) in (ReadOnlySpan<(int, int, int)>)[(1, 0, 0), (-1, 0, 0), (0, 1, 0), (0, -1, 0), (0, 0, 1), (0, 0, -1)]
            )
            {
                if (cells.ContainsKey((x + dx, y + dy, z + dz)))
                    continue;
                var out_ = new Vector3(dx, dy, dz);
                // Seen from outside, the corners of all faces go round in the same direction.
                var right = new Vector3(dy, dz, dx);
                var up = Vector3.Cross(right, out_);
                var first = vertices.Count;
                foreach (var (a, b) in (ReadOnlySpan<(float, float)>)[(-.5f, -.5f), (.5f, -.5f), (-.5f, .5f), (.5f, .5f)])
                {
                    vertices.Add(new Vector3(x, y, z) + out_ / 2 + right * a + up * b);
                    normals.Add(out_);
                    colors.Add(color);
                }
                triangles.AddRange([first, first + 2, first + 1, first + 2, first + 3, first + 1]);
            }
        }
        return new Mesh
        {
            vertices = [.. vertices],
            normals = [.. normals],
            colors = [.. colors],
            triangles = [.. triangles],
        };
    }

    public void Apply() => version++;

    internal GpuMesh? Gpu;
}
