namespace Zomvara;

public static class ZVSortingLayerExtensions
{
    /// <summary>Rows and decorations know three layers: whatever else a file names is the usual one.</summary>
    public static SortingLayer ToSortingLayer(this ZVSortingLayer layer) =>
        layer switch
        {
            ZVSortingLayer.Background => SortingLayer.Background,
            ZVSortingLayer.Foreground => SortingLayer.Foreground,
            _ => SortingLayer.Default,
        };
}
