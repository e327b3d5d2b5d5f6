/*
 * Builds a flat ring mesh from an inner and an outer circle of points and gives it to the
 * MeshRenderer on the same object. The mode selects which pair of radii is used. Changed fields
 * show only after shouldRecreateMesh is set again or GenerateMesh is called.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>How large the signs of a subdivided beat are.</summary>
public enum SubdivisionRowMode
{
    Mini,
    Normal,
}

/// <summary>Draws a ring.</summary>
public sealed class ZVDonut : Component
{
    public bool shouldRecreateMesh = true;
    public SubdivisionRowMode mode = SubdivisionRowMode.Mini;
    public float miniInnerRadius = 10;
    public float miniOuterRadius = 20;
    public float normalInnerRadius = 10;
    public float normalOuterRadius = 20;
    public int sides = 50;

    public void GenerateMesh()
    {
        var (inner, outer) = mode == SubdivisionRowMode.Mini ? (miniInnerRadius, miniOuterRadius) : (normalInnerRadius, normalOuterRadius);
        var vertices = new Vector3[2 * sides];
        var triangles = new int[6 * sides];
        for (var i = 0; i < sides; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sides);
            var at = 2 * i;
            vertices[at] = new Vector3(cos, sin, 0) * inner;
            vertices[at + 1] = new Vector3(cos, sin, 0) * outer;
            // Two triangles fill the piece between this side and the next. Even vertices are inner
            // and odd ones outer, so side 1 gives 2, 5, 3 and 2, 4, 5.
            int[] corners = [at, at + 3, at + 1, at, at + 2, at + 3];
            // The remainder joins the last side to the first: with 50 sides, corners 100 and 101
            // become 0 and 1.
            for (var j = 0; j < corners.Length; j++)
                triangles[6 * i + j] = corners[j] % vertices.Length;
        }
        GetComponent<MeshRenderer>()!.mesh = new Mesh
        {
            vertices = vertices,
            uv = new Vector2[vertices.Length],
            triangles = triangles,
        };
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!shouldRecreateMesh)
            return;
        shouldRecreateMesh = false;
        GenerateMesh();
    }
}
