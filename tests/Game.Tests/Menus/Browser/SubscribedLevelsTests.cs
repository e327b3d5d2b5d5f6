/*
 * Runs the level browser scene in a headless game against a workshop store that is a folder on
 * disk. The constructor sets the store as the static SteamIntegration.client before it opens the
 * connection and initializes SteamWorkshop. The tests then change the store's subscriptions,
 * states or failures and wait for the game to react. Until delivers the store's callbacks while it
 * waits, so workshop results are awaited through it and not by running frames alone.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Levels of the workshop in the browser, with a store that lies in a folder.</summary>
public sealed class SubscribedLevelsTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly Headless game;
    private readonly FolderStore store;

    public SubscribedLevelsTests()
    {
        game = new Headless(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
                dataFolder = folder.Path,
            },
            arguments: ["--scene", "scnCLS"]
        );
        store = new FolderStore(Path.Combine(folder.Path, "store"));
        SteamIntegration.client = store;
        SteamIntegration.Setup();
        SteamIntegration.OpenConnection();
        SteamWorkshop.Initialize();
        game.Frames(2);
    }

    public void Dispose()
    {
        game.Dispose();
        folder.Dispose();
    }

    private static scnCLS Browser => scnCLS.instance!;

    /// <summary>
    /// Sets no state for the item, which then counts as installed. A test that wants an item to be
    /// outdated or downloading writes store.states itself after this call.
    /// </summary>
    private void Subscribe(ulong item, string song)
    {
        LevelFolders.Write(store.FolderOf(item), LevelFolders.Text(song));
        File.WriteAllText(Path.Combine(store.FolderOf(item), "title"), song);
        store.subscribed.Add(item);
    }

    private void Until(Func<bool> condition) =>
        Assert.True(
            game.Until(() =>
            {
                SteamIntegration.CheckCallbacks();
                return condition();
            })
        );

    /// <summary>
    /// Clears the entries of an earlier run first, so that the assertions see only what this run
    /// adds.
    /// </summary>
    private void List()
    {
        Browser.levelsData.Clear();
        var listing = Browser.StartRoutine(SteamWorkshop.GetLocalItems());
        Until(() => listing.isDone);
    }

    [Fact]
    public void Subscribed_and_own_levels_are_listed_and_missing_ones_are_downloaded_first()
    {
        Subscribe(1, "One");
        Subscribe(2, "Two");
        LevelFolders.Write(Path.Combine(LevelValidation.CustomLevelsPath, "Own"), LevelFolders.Text("Own"));
        store.states[2] = StoreItemState.Subscribed | StoreItemState.NeedsUpdate;
        List();
        // Item 2 needs an update, so the first run leaves it out and records an error for it. The
        // level from the player's own folder carries the id 0.
        Assert.Equal([(1ul, "One"), (0ul, "Own")], Browser.levelsData.Select(static level => (level.publishedId, level.name!)));
        Assert.Equal([SteamWorkshop.Error.ItemNotReadyToUse], SteamWorkshop.errors);

        // The test hasn't touched the state of item 2 since, so it appears now only because the
        // first run got it updated.
        List();
        Assert.Equal(["One", "Two", "Own"], Browser.levelsData.Select(static level => level.name));
    }

    [Fact]
    public void Unsubscribing_removes_the_level_that_was_asked_for()
    {
        Subscribe(1, "One");
        Subscribe(2, "Two");
        List();
        store.failing.Add("unsubscribe");
        SteamWorkshop.UnsubscribeItem(1);
        Until(static () => !SteamWorkshop.OperationSucceeded);
        Assert.Equal(2, Browser.levelsData.Count);

        // Two requests go out with no wait between them, so the second must not displace the
        // first: the list is empty only when both were carried out.
        store.failing.Clear();
        SteamWorkshop.UnsubscribeItem(1);
        SteamWorkshop.UnsubscribeItem(2);
        Until(static () => Browser.levelsData.Count == 0);
        Assert.Equal(0, SteamWorkshop.itemsUnsubscribed);
    }

    [Fact]
    public void A_new_subscription_shows_its_title_while_it_is_downloaded()
    {
        Subscribe(3, "Three");
        store.states[3] = StoreItemState.Subscribed | StoreItemState.Downloading;
        store.onItemSubscribed!(FolderStore.Game, 3);
        // This event belongs to another game id, so ItemsSubscribed must stay at 1 and not become
        // 2.
        store.onItemSubscribed(FolderStore.Game + 1, 4);
        Assert.Equal(
            (1, 0, ""),
            (SteamWorkshop.ItemsSubscribed, SteamWorkshop.ItemsInstalled, SteamWorkshop.GetCurrentDownloadingItemTitle)
        );
        // The title is still empty straight after the event and arrives later, while Until passes
        // on callbacks.
        Until(static () => SteamWorkshop.GetCurrentDownloadingItemTitle == "Three");
        game.Frame();
        var strip = Browser.infoPanel;
        Assert.Equal(
            (true, "Three", "(0/1)"),
            (strip.showingWorkshopPanel, strip.downloadingTitleText.text, strip.installationCounterText.text)
        );
        // Without an entry in states the item counts as installed, which takes ItemsInstalled from
        // 0 to 1.
        store.states.Remove(3);
        Assert.Equal(1, SteamWorkshop.ItemsInstalled);
    }
}
