namespace Zomvara;

/// <summary>
/// The program of a game store. This build has none; one that comes with a store sets <see cref="SteamIntegration.client"/> before it calls
/// <see cref="SteamIntegration.Setup"/>. Answers and events arrive only inside <see cref="DeliverCallbacks"/>.
/// </summary>
public interface IStoreClient
{
    /// <summary>The store's number for this game. Events of other games carry another one.</summary>
    ulong applicationId { get; }

    /// <summary>The address of the store's community site, without a slash at its end.</summary>
    string communityAddress { get; }

    /// <summary>What a link begins with that the store's program itself opens, such as "store://".</summary>
    string linkScheme { get; }

    ulong userId { get; }
    string userName { get; }
    bool isBigScreenMode { get; }
    bool isHandheld { get; }
    bool isOverlayEnabled { get; }

    Action<ulong, StoreResult>? onStatsReceived { get; set; }
    Action<ulong, StoreResult>? onStatsStored { get; set; }
    Action<StoredAchievement>? onAchievementStored { get; set; }

    /// <summary>Game, and whether the overlay is shown now.</summary>
    Action<ulong, bool>? onOverlayToggled { get; set; }

    /// <summary>Game, item and result of a download.</summary>
    Action<ulong, ulong, StoreResult>? onItemDownloaded { get; set; }

    /// <summary>Game and item.</summary>
    Action<ulong, ulong>? onItemSubscribed { get; set; }

    /// <summary>Game and item.</summary>
    Action<ulong, ulong>? onItemUnsubscribed { get; set; }

    // Start and end

    /// <summary>False when the structures of the library have another layout than this program expects.</summary>
    bool CheckStructures();

    /// <summary>False when the files of the library belong to another version.</summary>
    bool CheckLibraryFiles();

    bool Start();
    void Stop();
    void DeliverCallbacks();

    /// <summary>The branch from which the game was installed. Empty for the usual one.</summary>
    string GetBranchName(int longest);

    // Statistics and achievements

    bool RequestStats();
    bool StoreStats();
    bool GetStat(string name, out int value);
    bool GetStat(string name, out float value);
    void SetStat(string name, int value);
    void SetStat(string name, float value);
    bool GetAchievement(string name, out bool achieved);
    string GetAchievementText(string name, string attribute);
    void SetAchievement(string name);
    void ClearAchievement(string name);
    void ResetAllStats(bool achievementsToo);
    IReadOnlyList<string> GetFriendNames();

    // Items of the workshop

    IReadOnlyList<ulong> GetSubscribedItems();
    StoreItemState GetItemState(ulong item);

    /// <summary>The folder with the files of an installed item, or an empty text.</summary>
    string GetItemFolder(ulong item);

    /// <summary>Asks for a download before all others. False when the store refuses.</summary>
    bool DownloadItem(ulong item);

    void Unsubscribe(ulong item, Action<StoreAnswer> onAnswer);
    void DeleteItem(ulong item, Action<StoreAnswer> onAnswer);

    /// <summary>Asks for a page of the items that the player has published, the latest change first. The first page is 1.</summary>
    void QueryPublishedItems(int page, Action<StoreAnswer, StoreItemPage> onAnswer);

    /// <summary>The item is null if the store doesn't know it.</summary>
    void QueryItem(ulong item, Action<StoreAnswer, StoreItem?> onAnswer);

    void DownloadPreview(StoreItem item, string file, Action<StoreAnswer> onAnswer);

    // Publishing

    /// <summary>The answer has the number of the new item, and whether the player still has to accept the store's agreement.</summary>
    void CreateItem(Action<StoreAnswer, ulong, bool> onAnswer);

    /// <summary>Opens a change of an item, which gets its new values one by one.</summary>
    IStoreItemUpdate StartUpdate(ulong item);

    // Pages

    /// <param name="modal">The page covers the game until the player closes it.</param>
    void OpenOverlay(string address, bool modal);
}
