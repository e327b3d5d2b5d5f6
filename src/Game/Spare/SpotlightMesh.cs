using System.Numerics;

namespace Zomvara;

/// <summary>Draws a wedge of light that opens to the right.</summary>
public sealed class SpotlightMesh : Component
{
    public float radio = 10;

    /// <summary>Half of the opening, in degrees.</summary>
    public float angle = 20;

    protected override void OnStart()
    {
        base.OnStart();
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        GetComponent<MeshRenderer>()!.mesh = new Mesh
        {
            vertices = [Vector3.Zero, new Vector3(cos, sin, 0) * radio, new Vector3(cos, -sin, 0) * radio],
            uv = new Vector2[3],
            triangles = [0, 1, 2],
        };
    }
}
