namespace Zomvara.Engine;

/// <summary>Draws a mesh at the object's place; several may share one mesh.</summary>
public class MeshRenderer : Renderer
{
    public Mesh? mesh { get; set; }
    public Color color { get; set; } = Color.white;
    public SpriteLook? look { get; set; }
}
