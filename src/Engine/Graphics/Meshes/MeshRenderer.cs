namespace Zomvara.Engine;

/// <summary>Draws a mesh at the object's position. Several renderers can share one mesh.</summary>
public class MeshRenderer : Renderer
{
    public Mesh? mesh { get; set; }
    public Texture? texture { get; set; }
    public Color color { get; set; } = Color.white;
    public SpriteLook? look { get; set; }

    protected internal override void Collect(DrawList list)
    {
        if (mesh is null || mesh.triangles.Length == 0)
            return;
        list.AddMesh(mesh, new DrawState(texture, material?.blend ?? Blend.Normal, material), transform.worldMatrix, color, look);
    }
}
