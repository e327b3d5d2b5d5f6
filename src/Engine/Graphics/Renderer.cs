namespace Zomvara.Engine;

/// <summary>
/// Whatever cameras draw. Order: sorting layer, order in the layer, the material's render queue, distance (far first), age.
/// </summary>
public abstract class Renderer : Component
{
    public SortingLayer sortingLayer { get; set; } = SortingLayer.Default;
    public int sortingOrder { get; set; }

    /// <summary>None means the usual one for this kind.</summary>
    public Material? material { get; set; }

    /// <summary>Hides the picture alone; the object goes on.</summary>
    public bool visible { get; set; } = true;
}
