using System.Numerics;

namespace Zomvara;

/// <summary>A regular polygon as a ring: the line itself, its contour, its glow, or what lies inside.</summary>
public sealed class PolygonWave : MeshRenderer
{
    public enum Part
    {
        Base,
        Outline,
        Glow,
        Inside,
    }

    private const float LineWidth = 2;

    private const float OutlineWidth = 1;

    private const float GlowWidth = 3;
    private const int LeastSides = 3;

    public Part part;
    public int sides = 4;

    /// <summary>From the middle to the corners of the line's outer edge.</summary>
    public float radius1 = 13.43f;
    private (Part, int, float) built;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (sides < LeastSides || built == (part, sides, radius1))
            return;
        built = (part, sides, radius1);
        var apothem = MathF.Cos(MathF.PI / sides);
        var inner = (radius1 * apothem - LineWidth) / apothem;
        mesh = part switch
        {
            Part.Base => Rings((inner, 1), (radius1, 1)),
            Part.Inside => Rings((0, 1), (inner, 1)),
            _ => Rings(
                (inner - Wide(apothem), part == Part.Glow ? 0 : 1),
                (inner, 1),
                (radius1, 1),
                (radius1 + Wide(apothem), part == Part.Glow ? 0 : 1)
            ),
        };
    }

    private float Wide(float apothem) => (part == Part.Glow ? GlowWidth : OutlineWidth) / apothem;

    /// <summary>Bands between the first and the second ring, the third and the fourth.</summary>
    private Mesh Rings(params ReadOnlySpan<(float Radius, float Weight)> rings)
    {
        var corners = new Vector3[rings.Length * sides];
        var colors = new Color[corners.Length];
        var triangles = new List<int>();
        for (var ring = 0; ring < rings.Length; ring++)
        for (var k = 0; k < sides; k++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * k / sides);
            corners[ring * sides + k] = new Vector3(cos, sin, 0) * rings[ring].Radius;
            colors[ring * sides + k] = Color.white.WithAlpha(rings[ring].Weight);
            if (ring % 2 == 0)
                continue;
            int inner = (ring - 1) * sides,
                outer = ring * sides,
                next = (k + 1) % sides;
            triangles.AddRange([inner + k, inner + next, outer + k, inner + next, outer + next, outer + k]);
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
