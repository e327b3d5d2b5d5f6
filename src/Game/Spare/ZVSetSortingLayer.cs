namespace Zomvara;

/// <summary>Keeps a renderer at a place in the drawing order, whatever else changes it.</summary>
public sealed class ZVSetSortingLayer : ZVBase
{
    private static readonly SortingLayer[] layers = [.. Enum.GetNames<ZVSortingLayer>().Select(Enum.Parse<SortingLayer>)];

    public ZVSortingLayer sortingLayer = ZVSortingLayer.Default;
    public int sortingOrder;
    private Renderer renderer = null!;

    /// <summary>Applies a change at once instead of in the next frame.</summary>
    public void Apply()
    {
        renderer.sortingLayer = layers[(int)sortingLayer];
        renderer.sortingOrder = sortingOrder;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        renderer = GetComponent<Renderer>()!;
        Apply();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Apply();
    }
}
