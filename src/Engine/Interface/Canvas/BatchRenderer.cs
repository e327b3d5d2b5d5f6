namespace Zomvara.Engine;

/// <summary>How a batch meets the shapes of masks.</summary>
public enum MaskUse
{
    None,

    /// <summary>Adds to the shape and draws nothing.</summary>
    Shape,

    /// <summary>Shows only where the shape is.</summary>
    Inside,

    /// <summary>Takes its triangles out of the shape again.</summary>
    EndShape,
}

/// <summary>Triangles that are drawn in one go: a stretch of the vertices with what they share.</summary>
public readonly record struct UIBatch(int first, int count, Texture texture, Material? material, MaskUse mask);

/// <summary>
/// A renderer that hands over finished triangles in its object's space, back to front. Call <see cref="Refresh"/>, then draw the
/// batches in order; nothing has changed while <see cref="drawVersion"/> is the same.
/// </summary>
public abstract class BatchRenderer : Renderer
{
    /// <summary>Three for each triangle. Texture coordinates count from the upper left; colours are straight.</summary>
    public List<UIVertex> vertices { get; } = [];
    public List<UIBatch> batches { get; } = [];
    public int drawVersion { get; protected set; }

    /// <summary>Brings vertices and batches up to date.</summary>
    public abstract void Refresh();
}
