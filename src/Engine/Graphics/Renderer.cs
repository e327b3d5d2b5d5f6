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

    /// <summary>Lies over the finished screen, in screen pixels from the lower left, instead of standing before the cameras.</summary>
    public virtual bool liesOverScreen => false;

    /// <summary>The only camera that sees this; none means every one that sees the object's layer.</summary>
    public virtual Camera? onlyCamera => null;

    /// <summary>Adds what this shows to the frame's list: once for each camera that may see it.</summary>
    protected internal abstract void Collect(DrawList list);

    protected override void OnEnable()
    {
        base.OnEnable();
        DrawOrder.Add(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        DrawOrder.HasLeavers = true;
    }

    internal bool ListedForDrawing;
}
