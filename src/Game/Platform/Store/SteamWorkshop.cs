namespace Zomvara;

/// <summary>
/// Levels that players share through the store: subscriptions, downloads and the player's own items. Every request has an answer of its own,
/// so none takes the answer of another. Answers come while somebody calls <see cref="SteamIntegration.CheckCallbacks"/>.
/// </summary>
public static partial class SteamWorkshop
{
    public const int MaxItemsPerPage = 50;

    private const StoreItemState NotReady = StoreItemState.NeedsUpdate | StoreItemState.Downloading | StoreItemState.DownloadPending;

    public enum Error
    {
        None = -1,
        LevelNameNullOrEmpty = 1,
        PreviewImageNotFound = 2,
        ItemDirectoryNotFound = 3,
        CreateItemFailed = 4,
        InvalidUpdateHandle = 5,
        UpdateItemFailed = 6,
        PreviewImageInvalidSize = 7,
        DeleteItemFailed = 8,
        UnsubscribeFailed = 12,
        GetItemTitleQueryFailed = 13,
        GetItemTitleFailed = 14,
        ItemNotReadyToUse = 15,
        GetPublishedItemsQueryFailed = 16,
        GetPublishedItemInfo = 17,
        GetItemPreviewFile = 18,
    }

    /// <summary>One of the player's own items.</summary>
    public readonly record struct ResultItem(ulong id, string title, string path, string previewImagePath);

    /// <summary>What went wrong in the last operation.</summary>
    public static List<Error> errors = [];

    /// <summary>The player's own items on the page that was read last.</summary>
    public static List<ResultItem> resultItems = [];

    /// <summary>The number of the player's own items on all pages.</summary>
    public static int totalPublishedItems;
    public static ulong lastDownloadId;

    /// <summary>The list of levels waits for an item.</summary>
    public static bool isDownloadingItem;
    public static ulong[] subscribedItemsId = [];

    /// <summary>Items that the player has subscribed to since the start, with their titles. A title is empty until the store tells it.</summary>
    public static Dictionary<ulong, string> newSubscribedItemsDict = [];

    /// <summary>How many listed items were unsubscribed outside of the game.</summary>
    public static int itemsUnsubscribed;

    private static readonly HashSet<ulong> unsubscribedHere = [];

    public static int ItemsSubscribed => newSubscribedItemsDict.Count;
    public static int ItemsInstalled => newSubscribedItemsDict.Keys.Count(ReadyToUse);
    public static string GetCurrentDownloadingItemTitle =>
        newSubscribedItemsDict.FirstOrDefault(static item => StateOf(item.Key).HasFlag(StoreItemState.Downloading)).Value ?? "";
    public static bool OperationSucceeded => errors.Count == 0;

    /// <summary>The browser of custom levels, or null while another scene is open.</summary>
    public static IWorkshopBrowser? cls => scnBase.instance as IWorkshopBrowser;

    private static IStoreClient? store => SteamIntegration.initialized ? SteamIntegration.client : null;

    internal static void ResetStatics()
    {
        errors = [];
        resultItems = [];
        totalPublishedItems = itemsUnsubscribed = 0;
        lastDownloadId = 0;
        isDownloadingItem = false;
        subscribedItemsId = [];
        newSubscribedItemsDict = [];
        unsubscribedHere.Clear();
        ResetUpload();
    }

    /// <summary>Begins to listen to the store. It may be called again, and still listens only once.</summary>
    public static void Initialize()
    {
        if (store is not { } client)
            return;
        client.onItemDownloaded = OnItemDownloaded;
        client.onOverlayToggled = OnToggleGameOverlay;
        client.onItemSubscribed = OnItemSubscribed;
        client.onItemUnsubscribed = OnItemUnsubscribed;
        UpdateSubscribedItemsArray();
        itemsUnsubscribed = 0;
    }

    // Subscribed items

    public static void UpdateSubscribedItemsArray()
    {
        subscribedItemsId = store is { } client ? [.. client.GetSubscribedItems()] : [];
        newSubscribedItemsDict = [];
    }

    public static bool ReadyToUse(ulong id) => (StateOf(id) & NotReady) == 0;

    public static void ClearItemsInfoCache()
    {
        newSubscribedItemsDict = [];
        itemsUnsubscribed = 0;
    }

    /// <summary>Lists the levels of all subscribed items, and then the player's other levels. Items that aren't there yet are downloaded.</summary>
    public static IEnumerator<Wait> GetLocalItems()
    {
        var found = errors = [];
        UpdateSubscribedItemsArray();
        var folders = new List<WorkshopFolder>();
        foreach (var id in subscribedItemsId)
        {
            if (store is not { } client)
                break;
            if (!ReadyToUse(id) && client.DownloadItem(id))
            {
                found.Add(Error.ItemNotReadyToUse);
                lastDownloadId = id;
                isDownloadingItem = true;
                yield return Wait.Until(static () => !isDownloadingItem);
                continue;
            }
            if (client.GetItemFolder(id) is { Length: > 0 } folder && Directory.Exists(folder))
                folders.Add(new WorkshopFolder(id, folder));
        }
        Finish(found);
        // The player may have left the browser during a download.
        if (cls is { } browser)
            for (var listing = browser.ListLevels(folders); listing.MoveNext(); )
                yield return listing.Current;
    }

    /// <summary>Ends the subscription. The answer removes the level of this item, whatever the player has selected by then.</summary>
    public static void UnsubscribeItem(ulong id)
    {
        var found = errors = [];
        if (store is not { } client)
        {
            found.Add(Error.UnsubscribeFailed);
            return;
        }
        var item = new WorkshopFolder(id, client.GetItemFolder(id));
        unsubscribedHere.Add(id);
        client.Unsubscribe(
            id,
            answer =>
            {
                if (answer.succeeded)
                    cls?.RemoveLevel(item);
                else
                {
                    unsubscribedHere.Remove(id);
                    found.Add(Error.UnsubscribeFailed);
                }
            }
        );
    }

    /// <summary>Reads the title of an item that the player has just subscribed to.</summary>
    public static IEnumerator<Wait> GetItemTitle(ulong id)
    {
        var found = errors = [];
        if (store is not { } client)
            yield break;
        var isDone = false;
        client.QueryItem(
            id,
            (answer, item) =>
            {
                isDone = true;
                if (!answer.succeeded)
                    found.Add(Error.GetItemTitleQueryFailed);
                else if (item is null)
                    found.Add(Error.GetItemTitleFailed);
                // The player may have unsubscribed meanwhile.
                else if (newSubscribedItemsDict.ContainsKey(id))
                    newSubscribedItemsDict[id] = item.title;
            }
        );
        yield return Wait.Until(() => isDone);
    }

    // The player's own items

    /// <summary>Reads a page of the player's own items with their preview images. The first page is 1.</summary>
    /// <param name="onLoadingLevel">Gets the index of each item before it is read.</param>
    public static IEnumerator<Wait> GetPublishedItems(int pageNumber, Action<int>? onLoadingLevel)
    {
        totalPublishedItems = 0;
        var items = resultItems = [];
        var found = errors = [];
        if (store is not { } client)
        {
            found.Add(Error.GetPublishedItemsQueryFailed);
            yield break;
        }
        StoreItemPage? page = null;
        client.QueryPublishedItems(
            pageNumber,
            (answer, read) =>
            {
                page = answer.succeeded ? read : StoreItemPage.Empty;
                if (answer.succeeded)
                    return;
                Log.Error($"GetPublishedItems query failed: bIOFailure = {answer.ioFailure}, result = {answer.result}");
                found.Add(Error.GetPublishedItemsQueryFailed);
            }
        );
        yield return Wait.Until(() => page is not null);
        totalPublishedItems = page!.total;
        for (var i = 0; i < page.items.Count; i++)
        {
            onLoadingLevel?.Invoke(i);
            if (page.items[i] is not { } item)
            {
                Log.Error($"The published item {i} cannot be read.");
                found.Add(Error.GetPublishedItemInfo);
                continue;
            }
            var file = Path.Combine(LevelValidation.TempLevelsFolder, $"{item.id}.png");
            Directory.CreateDirectory(LevelValidation.TempLevelsFolder);
            StoreAnswer? arrived = null;
            client.DownloadPreview(item, file, answer => arrived = answer);
            yield return Wait.Until(() => arrived is not null);
            if (arrived!.Value.succeeded)
                items.Add(new ResultItem(item.id, item.title, "", file));
            else
            {
                Log.Error($"The preview of item {i} did not arrive: {arrived}");
                found.Add(Error.GetItemPreviewFile);
            }
        }
        Finish(found);
    }

    public static IEnumerator<Wait> DeleteItem(ulong id)
    {
        var found = errors;
        if (store is not { } client)
            yield break;
        StoreAnswer? arrived = null;
        client.DeleteItem(id, answer => arrived = answer);
        yield return Wait.Until(() => arrived is not null);
        if (arrived!.Value.succeeded)
            yield break;
        found.Add(Error.DeleteItemFailed);
        Log.Warning($"The workshop didn't delete item {id}: {arrived}");
    }

    // Pages of the store

    public static bool OverlayEnabled() => store?.isOverlayEnabled ?? false;

    /// <summary>The game's page in the workshop, for a browser outside of the store.</summary>
    public static string WorkshopAddress =>
        store is { } client ? $"{client.communityAddress}/workshop/browse?appid={client.applicationId}" : "";

    public static void OpenWorkshop() =>
        store?.OpenOverlay($"{store.communityAddress}//workshop/browse?appid={store.applicationId}", modal: true);

    public static void OpenAgreement() => store?.OpenOverlay(store.communityAddress + "//sharedfiles/workshoplegalagreement", modal: true);

    public static void ShowItemOnWorkshop(ulong id)
    {
        if (DebugSettings.instance.RunningOnSteamDeck)
            store?.OpenOverlay($"{store.communityAddress}/sharedfiles/filedetails/?id={id}", modal: false);
        else
            ShowInStore(id);
    }

    public static void ShowLastUploadedItemOnWorkshop() => ShowInStore(lastUploadId);

    private static void ShowInStore(ulong id) => store?.OpenOverlay($"{store.linkScheme}url/CommunityFilePage/{id}", modal: false);

    // What the store tells

    private static void OnToggleGameOverlay(ulong game, bool shown)
    {
        if (IsOurs(game))
            cls?.SetOverlayShown(shown);
    }

    private static void OnItemSubscribed(ulong game, ulong id)
    {
        if (IsOurs(game) && newSubscribedItemsDict.TryAdd(id, "") && scnBase.instance is IWorkshopBrowser)
            scnBase.instance.StartRoutine(GetItemTitle(id));
    }

    private static void OnItemUnsubscribed(ulong game, ulong id)
    {
        if (!IsOurs(game))
            return;
        var wasAskedHere = unsubscribedHere.Remove(id);
        var wasNew = newSubscribedItemsDict.Remove(id);
        if (!wasAskedHere && !wasNew && cls is { ShowingWard: false })
            itemsUnsubscribed++;
        // No download comes for it any more.
        if (id == lastDownloadId)
            isDownloadingItem = false;
    }

    private static void OnItemDownloaded(ulong game, ulong id, StoreResult result)
    {
        if (!IsOurs(game) || id != lastDownloadId)
            return;
        if (result != StoreResult.OK)
            Log.Warning($"The workshop didn't deliver item {id}: {result}");
        isDownloadingItem = false;
    }

    private static bool IsOurs(ulong game) => store is { } client && client.applicationId == game;

    private static StoreItemState StateOf(ulong id) => store?.GetItemState(id) ?? StoreItemState.None;

    /// <summary>Another operation may have begun meanwhile. Whoever waited for this one reads its errors now.</summary>
    private static void Finish(List<Error> found)
    {
        var distinct = found.Distinct().ToList();
        found.Clear();
        found.AddRange(distinct);
        errors = found;
    }
}
