/*
 * Runs achievements, statistics and workshop uploads against a FolderStore, whose items are plain
 * folders that a test can read back. The constructor puts this store in as the client before Setup
 * and OpenConnection, and xUnit runs it anew for each test case. An upload is a routine: Upload
 * writes the files and returns the steps, and Run plays them on the owner while it delivers the
 * store's callbacks. The results are then read from the static fields of SteamWorkshop and from
 * the store's folder.
 */
using Xunit;

namespace Zomvara.Game.Tests;

/// <summary>Achievements, subscriptions and publishing, with a store that lies in a folder.</summary>
public sealed class WorkshopTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly Headless game;
    private readonly FolderStore store;
    private readonly ZVBase owner;

    public WorkshopTests()
    {
        game = folder.Play();
        store = new FolderStore(Directory.CreateDirectory(Path.Combine(folder.Path, "store")).FullName);
        SteamIntegration.client = store;
        SteamIntegration.Setup();
        SteamIntegration.OpenConnection();
        SteamWorkshop.Initialize();
        owner = new GameObject("Owner").AddComponent<EditorWebServices>();
    }

    public void Dispose()
    {
        // The game ends before the folder from which it was started.
        game.Dispose();
        folder.Dispose();
    }

    [Fact]
    public void Achievements_and_statistics_reach_the_store_when_they_are_sent()
    {
        // Both achievements arrive, but the statistics are stored once, because the first call
        // asks for no sending.
        SteamIntegration.UnlockAchievement(Achievement.ZomvaDog, storeStats: false);
        SteamIntegration.UnlockAchievement("Level7Perfect", storeStats: true);
        Assert.Equal(["ZomvaDog", "Level7Perfect"], store.achievements);
        Assert.Equal(1, store.storedStats);

        // The values add up instead of replacing each other: 2.5 and then 1 leave 3 in the store,
        // without a fraction.
        Assert.True(SteamIntegration.SetStatValue(Stat.stat_test, 2.5f));
        Assert.True(SteamIntegration.SetStatValue(Stat.stat_test, 1));
        Assert.Equal(3, store.stats["stat_test"]);

        // The store refuses the value, so its own one counts. What it says about other games doesn't.
        store.stats["stat_test"] = 40;
        store.onStatsStored!(FolderStore.Game + 1, StoreResult.InvalidParam);
        // The store holds 40 by now, so a 3 can come only from the value that the game keeps
        // itself.
        Assert.True(SteamIntegration.GetStatValue(Stat.stat_test, out int kept));
        Assert.Equal(3, kept);
        store.onStatsStored!(FolderStore.Game, StoreResult.InvalidParam);
        SteamIntegration.GetStatValue(Stat.stat_test, out int read);
        Assert.Equal(40, read);
    }

    [Fact]
    public void Without_a_store_everything_does_nothing()
    {
        SteamIntegration.CloseConnection();
        SteamIntegration.UnlockAchievement(Achievement.ZomvaDog, storeStats: true);
        SteamWorkshop.Initialize();
        SteamWorkshop.UnsubscribeItem(3);

        Assert.False(SteamIntegration.OpenConnection());
        Assert.False(SteamIntegration.GetStatValue(Stat.stat_test, out float _));
        Assert.Empty(SteamIntegration.GetSteamFriends());
        Assert.False(SteamWorkshop.OverlayEnabled());
        Assert.Empty(store.achievements);
        // CloseConnection has also taken back the Setup of the constructor, so one more call
        // passes. A second one in a row throws.
        SteamIntegration.Setup();
        Assert.Throws<InvalidOperationException>(SteamIntegration.Setup);
    }

    [Fact]
    public void A_level_is_published_listed_and_changed()
    {
        // Title, long tag and description each pass their limit, which makes three warnings. The
        // title of 128 letters is cut to 124 and three dots, the tag of 65 to 61 and three dots,
        // and the description of 1001 to 1000 in all. The spaces around "one" are trimmed.
        Run(Upload(new string('a', 128), tags: [" one ", new string('b', 65)], description: new string('c', 1001)));

        Assert.True(SteamWorkshop.OperationSucceeded);
        Assert.Equal(3, SteamWorkshop.warnings.Count);
        var item = store.FolderOf(SteamWorkshop.lastUploadId);
        Assert.Equal(new string('a', 124) + "...", File.ReadAllText(Path.Combine(item, "title")));
        Assert.Equal($"one|{new string('b', 61)}...", File.ReadAllText(Path.Combine(item, "tags")));
        Assert.Equal(1000, File.ReadAllText(Path.Combine(item, "description")).Length);
        Assert.True(File.Exists(Path.Combine(item, "main.zvlevel")));

        // With the id of an existing item, the upload changes this item. Were a second one made,
        // the list below would hold two.
        Run(Upload("Second", updateId: SteamWorkshop.lastUploadId));
        Run(SteamWorkshop.GetPublishedItems(1, null));
        var listed = Assert.Single(SteamWorkshop.resultItems);
        Assert.Equal((SteamWorkshop.lastUploadId, "Second", 1), (listed.id, listed.title, SteamWorkshop.totalPublishedItems));
        Assert.True(File.Exists(listed.previewImagePath));
    }

    [Theory]
    [InlineData("create", SteamWorkshop.Error.CreateItemFailed)]
    [InlineData("public", SteamWorkshop.Error.InvalidUpdateHandle)]
    [InlineData("submit", SteamWorkshop.Error.UpdateItemFailed)]
    public void A_new_item_that_fails_is_removed_again_and_an_old_one_stays(string step, SteamWorkshop.Error error)
    {
        Run(Upload("First"));
        var old = SteamWorkshop.lastUploadId;
        store.failing.Add(step);

        Run(Upload("New"));
        Assert.Equal([error], SteamWorkshop.errors);
        // The first item is the only folder left, so whatever the failed upload had created is
        // gone again.
        Assert.Equal([store.FolderOf(old)], Directory.GetDirectories(Path.GetDirectoryName(store.FolderOf(old))!));
        // An update creates no item, so a failure of this step could not show in the second half.
        if (step == "create")
            return;
        Run(Upload("Changed", updateId: old));
        // Still one error after two failed uploads: the list starts afresh with each upload.
        Assert.Equal([error], SteamWorkshop.errors);
        Assert.Equal("First", File.ReadAllText(Path.Combine(store.FolderOf(old), "title")));
    }

    /// <summary>
    /// Both limits are exclusive: 16 bytes are too few and 1,000,000 too many, while their
    /// neighbours 17 and 999,999 pass.
    /// </summary>
    [Theory]
    [InlineData(16, false)]
    [InlineData(17, true)]
    [InlineData(999_999, true)]
    [InlineData(1_000_000, false)]
    public void The_preview_has_a_size_that_the_store_accepts(int bytes, bool isAccepted)
    {
        Run(Upload("Level", previewBytes: bytes));
        Assert.Equal(isAccepted ? [] : [SteamWorkshop.Error.PreviewImageInvalidSize], SteamWorkshop.errors);
    }

    [Fact]
    public void All_mistakes_of_an_upload_are_told_at_once()
    {
        // The checks don't stop at the first mistake, and they come before an item is created, so
        // the store stays empty.
        Run(SteamWorkshop.UploadToWorkshop("", "", "", null, [], 0));
        Assert.Equal(
            [SteamWorkshop.Error.LevelNameNullOrEmpty, SteamWorkshop.Error.PreviewImageNotFound, SteamWorkshop.Error.ItemDirectoryNotFound],
            SteamWorkshop.errors
        );
        Assert.Empty(Directory.GetDirectories(Path.Combine(folder.Path, "store")));
    }

    private IEnumerator<Wait> Upload(
        string title,
        string[]? tags = null,
        string? description = null,
        ulong updateId = 0,
        int previewBytes = 100
    )
    {
        // This method is no iterator, so the files are written at the call and not at the
        // routine's first step. All uploads of a test share one level folder and one preview, so
        // each has to be run before the next is made.
        var level = Directory.CreateDirectory(Path.Combine(folder.Path, "level")).FullName;
        File.WriteAllText(Path.Combine(level, "main.zvlevel"), "{}");
        var preview = Path.Combine(folder.Path, "preview.png");
        File.WriteAllBytes(preview, new byte[previewBytes]);
        return SteamWorkshop.UploadToWorkshop(title, level, preview, description, tags ?? [], updateId);
    }

    private void Run(IEnumerator<Wait> steps)
    {
        // The callbacks are delivered at every check, because the routine waits for the store's
        // answers. An exception within the routine ends up in its error field, so without the last
        // assertion it would go unnoticed.
        var routine = owner.StartRoutine(steps);
        Assert.True(
            game.Until(() =>
            {
                SteamIntegration.CheckCallbacks();
                return routine.isDone;
            })
        );
        Assert.Null(routine.error);
    }
}
