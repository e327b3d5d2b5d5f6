/*
 * Builds a flat mesh for a regular polygon and renews it when the part, the side count or the
 * radius has changed. OnFrameEnd makes that comparison and chooses two radii, and Band joins two
 * rings of corners at those radii with triangles. The filled shape is a band whose inner radius is
 * 0.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A regular polygon: the filled shape, its contour or its glow.</summary>
public sealed class PolygonWave : MeshRenderer
{
    public enum Part
    {
        Base,
        Outline,
        Glow,
    }

    private const float OutlineWidth = 1;
    private const float GlowWidth = 3;
    private const int LeastSides = 3;

    public Part part;
    public int sides = 4;

    /// <summary>From the middle to the corners of the filled shape.</summary>
    public float radius1 = 13.43f;
    private (Part, int, float) built;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (sides < LeastSides || built == (part, sides, radius1))
            return;
        built = (part, sides, radius1);
        // Distance from the middle to a side when the corners are at 1. Dividing by it gives the
        // band its full width across the sides: with 4 sides, 1 / 0.707 puts the outer corners
        // 1.414 further out.
        var apothem = MathF.Cos(MathF.PI / sides);
        mesh = part switch
        {
            Part.Base => Band(0, radius1, outerAlpha: 1),
            Part.Outline => Band(radius1, radius1 + OutlineWidth / apothem, outerAlpha: 1),
            _ => Band(radius1, radius1 + GlowWidth / apothem, outerAlpha: 0),
        };
    }

    private Mesh Band(float innerRadius, float outerRadius, float outerAlpha)
    {
        ReadOnlySpan<(float Radius, float Alpha)> rings = [(innerRadius, 1), (outerRadius, outerAlpha)];
        var corners = new Vector3[rings.Length * sides];
        var colors = new Color[corners.Length];
        var triangles = new List<int>();
        for (var k = 0; k < sides; k++)
        {
            var next = (k + 1) % sides;
            // Inner corners are numbered from 0 and outer ones from sides; the modulo closes the
            // last side at corner 0.
            triangles.AddRange([k, next, sides + k, next, sides + next, sides + k]);
        }
        for (var ring = 0; ring < rings.Length; ring++)
        for (var k = 0; k < sides; k++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * k / sides);
            corners[ring * sides + k] = new Vector3(cos, sin, 0) * rings[ring].Radius;
            colors[ring * sides + k] = Color.white.WithAlpha(rings[ring].Alpha);
        }
        return new Mesh
        {
            vertices = corners,
            uv = new Vector2[corners.Length],
            colors = colors,
            triangles = [.. triangles],
        };
    }
}
