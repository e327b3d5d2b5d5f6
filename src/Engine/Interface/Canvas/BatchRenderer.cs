using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>A part of the vertices that is drawn in one go, with the state that it needs.</summary>
public readonly record struct UIBatch(int first, int count, Texture texture, Material? material, ShapeUse shape);

/// <summary>A renderer that keeps its triangles, from back to front, and builds them again only after a change.</summary>
public abstract class BatchRenderer : Renderer
{
    /// <summary>The shader for clipping shapes. It reads the lowest alpha that belongs to the shape from the vertex colour.</summary>
    private static readonly Material shapes = new("Mask");
    private const uint HalfAlpha = 0x80FFFFFF;

    private static int lastVersion;

    /// <summary>The vertices, three for each triangle.</summary>
    public List<UIVertex> vertices { get; } = [];
    public List<UIBatch> batches { get; } = [];

    /// <summary>A number that changes whenever the triangles change. No two renderers share a number.</summary>
    public int drawVersion { get; private set; }

    protected void MarkDrawn() => drawVersion = ++lastVersion;

    /// <summary>Brings vertices and batches up to date.</summary>
    public abstract void Refresh();

    /// <summary>The matrix from the vertices' space to the space in which they are drawn.</summary>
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
                // On the graphics card, textures begin at the lower left.
                to[i] = new Vertex
                {
                    position = Vector3.Transform(v.position, place),
                    uv = new Vector2(v.uv.X, 1 - v.uv.Y),
                    color = isShape ? HalfAlpha : v.color,
                };
            }
        }
    }
}
