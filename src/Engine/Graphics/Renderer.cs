namespace Zomvara.Engine;

/// <summary>
/// Base of everything that cameras draw. The drawing order is decided by sorting layer, order in the layer, the material's render queue,
/// distance (far first), age.
/// </summary>
public abstract class Renderer : Component
{
    public SortingLayer sortingLayer { get; set; } = SortingLayer.Default;
    public int sortingOrder { get; set; }

    /// <summary>Null uses the default material of this kind of renderer.</summary>
    public Material? material { get; set; }

    /// <summary>False hides only what this component draws. The object stays active.</summary>
    public bool visible { get; set; } = true;

    /// <summary>True for what is drawn over the finished screen, in screen pixels from the lower left, and not by a camera.</summary>
    public virtual bool liesOverScreen => false;

    /// <summary>The only camera that draws this. Null means every camera that sees the object's layer.</summary>
    public virtual Camera? onlyCamera => null;

    /// <summary>Adds what this renderer shows to the frame's list. Called for each camera that may see it.</summary>
    protected internal abstract void Collect(DrawList list);

    protected override void OnEnable()
    {
        base.OnEnable();
        DrawOrder.Add(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        DrawOrder.HasRemoved = true;
    }

    internal bool ListedForDrawing;
}
