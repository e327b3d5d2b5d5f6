using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>Triangles that are drawn in one go: a stretch of the vertices with what they share.</summary>
public readonly record struct UIBatch(int first, int count, Texture texture, Material? material, ShapeUse shape);

/// <summary>A renderer that keeps finished triangles in its object's space, back to front, and makes them anew only after a change.</summary>
public abstract class BatchRenderer : Renderer
{
    /// <summary>Shapes are where their picture has at least half its weight; this shader reads the limit from the colour's alpha.</summary>
    private static readonly Material shapes = new("Mask");
    private const uint HalfWeight = 0x80FFFFFF;

    private static int lastVersion;

    /// <summary>Three for each triangle.</summary>
    public List<UIVertex> vertices { get; } = [];
    public List<UIBatch> batches { get; } = [];

    /// <summary>Nothing has changed while this is the same. No two renderers share a number.</summary>
    public int drawVersion { get; private set; }

    protected void MarkDrawn() => drawVersion = ++lastVersion;

    /// <summary>Brings vertices and batches up to date.</summary>
    public abstract void Refresh();

    /// <summary>From the vertices' space to where they are drawn.</summary>
    protected virtual Matrix4x4 Place => transform.worldMatrix;

    protected internal override void Collect(DrawList list)
    {
        Refresh();
        var place = Place;
        var all = CollectionsMarshal.AsSpan(vertices);
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(batches))
        {
            var isShape = batch.shape is ShapeUse.Shape or ShapeUse.EndShape;
            var material = isShape ? shapes : batch.material;
            var state = new DrawState(batch.texture, material?.blend ?? Blend.Normal, material);
            var to = list.AddTriangles(batch.count, state, batch.shape);
            var from = all.Slice(batch.first, batch.count);
            for (var i = 0; i < from.Length; i++)
            {
                ref readonly var v = ref from[i];
                // Textures on the card begin at their lower left.
                to[i] = new Vertex
                {
                    position = Vector3.Transform(v.position, place),
                    uv = new Vector2(v.uv.X, 1 - v.uv.Y),
                    color = isShape ? HalfWeight : v.color,
                };
            }
        }
    }
}
