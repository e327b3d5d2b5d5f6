namespace Zomvara;

/// <summary>What the workshop needs of the browser of custom levels. Its scene answers to this.</summary>
public interface IWorkshopBrowser
{
    /// <summary>The entrance is shown, not the list of levels.</summary>
    bool ShowingWard { get; }

    /// <summary>The store's pages cover the game, so its keys belong to them.</summary>
    void SetOverlayShown(bool shown);

    /// <summary>Adds the levels of installed items to the list, and then those that the player has installed without the store.</summary>
    IEnumerator<Wait> ListLevels(IReadOnlyList<WorkshopFolder> items);

    /// <summary>Takes the level of an item that the player no longer wants out of the list, whichever level is selected now.</summary>
    void RemoveLevel(WorkshopFolder item);
}

/// <summary>An item of the workshop and the folder in which its level lies.</summary>
public readonly record struct WorkshopFolder(ulong publishedId, string path);
