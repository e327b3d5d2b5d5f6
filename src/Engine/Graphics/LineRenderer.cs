using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A line of even width through points in the object's space.</summary>
public sealed class LineRenderer : Renderer
{
    public List<Vector3> points { get; } = [];
    public float width { get; set; } = 1;
    public Color color { get; set; } = Color.white;
    public bool closed { get; set; }
}
