namespace Zomvara;

/// <summary>What the store's program does with an item.</summary>
[Flags]
public enum StoreItemState
{
    None = 0,
    Subscribed = 1,
    Legacy = 2,
    Installed = 4,
    NeedsUpdate = 8,
    Downloading = 16,
    DownloadPending = 32,
}

/// <summary>An item as the store describes it.</summary>
/// <param name="previewFile">The number under which the store keeps the preview image.</param>
public sealed record StoreItem(ulong id, string title, ulong previewFile);

/// <summary>A page of items.</summary>
/// <param name="items">An item that could not be read is null.</param>
/// <param name="total">The number of items on all pages.</param>
/// <param name="isCached">The store answered from its memory.</param>
public sealed record StoreItemPage(IReadOnlyList<StoreItem?> items, int total, bool isCached = false, string nextCursor = "")
{
    public static readonly StoreItemPage Empty = new([], 0);
}
