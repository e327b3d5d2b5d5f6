/*
 * Stands in for an online store with folders on disk and collections in memory, so that tests can
 * set up its contents and look at the results. Requests about items put their answers into a queue
 * through Tell, and DeliverCallbacks runs them when the game polls. Stats, achievements and
 * lookups are answered at once. An update gathers its texts and paths first and writes to the
 * item's folder only when the answer to Submit is delivered.
 */
using System.Globalization;

namespace Zomvara.Game.Tests;

/// <summary>
/// A store whose items are the sub-folders of a folder, each named by its number. Answers wait until the game asks for them, and requests
/// fail if their names are in <see cref="failing"/>.
/// </summary>
public sealed class FolderStore(string folder) : IStoreClient
{
    public const ulong Game = 480;

    private readonly Queue<Action> answers = new();
    /// <summary>
    /// Raised before use, so the first created item is 101. Folders that a test makes itself should
    /// keep clear of the numbers that follow.
    /// </summary>
    private ulong lastItem = 100;

    /// <summary>
    /// The names that are looked up are start, unsubscribe, delete, query, preview, create, submit
    /// and public. For queued requests this happens on delivery, so a name added after the request
    /// still counts.
    /// </summary>
    public readonly HashSet<string> failing = [];
    /// <summary>
    /// Holds only items in a special state; one without an entry counts as subscribed and
    /// installed.
    /// </summary>
    public readonly Dictionary<ulong, StoreItemState> states = [];
    public readonly HashSet<string> achievements = [];
    public readonly Dictionary<string, float> stats = [];
    /// <summary>
    /// Addresses that the game wanted to show, in order, as no overlay opens here.
    /// </summary>
    public readonly List<string> pages = [];

    /// <summary>Items in the order in which the player has subscribed to them.</summary>
    public readonly List<ulong> subscribed = [];
    public int storedStats;

    public ulong applicationId => Game;
    public string communityAddress => "https://store.example";
    public string linkScheme => "store://";
    public ulong userId => 7;
    public string userName => "Pip";
    public bool isBigScreenMode => true;
    public bool isHandheld => false;
    public bool isOverlayEnabled => true;

    public Action<ulong, StoreResult>? onStatsReceived { get; set; }
    public Action<ulong, StoreResult>? onStatsStored { get; set; }
    public Action<StoredAchievement>? onAchievementStored { get; set; }
    public Action<ulong, bool>? onOverlayToggled { get; set; }
    public Action<ulong, ulong, StoreResult>? onItemDownloaded { get; set; }
    public Action<ulong, ulong>? onItemSubscribed { get; set; }
    public Action<ulong, ulong>? onItemUnsubscribed { get; set; }

    public bool CheckStructures() => true;

    public bool CheckLibraryFiles() => true;

    public bool Start() => !failing.Contains("start");

    /// <summary>
    /// Answers that are still waiting are dropped, so their callbacks don't run after a stop.
    /// </summary>
    public void Stop() => answers.Clear();

    /// <summary>
    /// The number of answers is fixed before the first one runs. If two wait and the first asks for
    /// something new, two are run and the third stays for the next call.
    /// </summary>
    public void DeliverCallbacks()
    {
        // What an answer asks for is answered in a later frame.
        for (var waiting = answers.Count; waiting > 0; waiting--)
            answers.Dequeue()();
    }

    /// <summary>
    /// Open to tests too, which can queue an event of their own among the answers.
    /// </summary>
    public void Tell(Action happened) => answers.Enqueue(happened);

    public string GetBranchName(int longest) => "";

    public bool RequestStats() => true;

    public bool StoreStats()
    {
        storedStats++;
        return true;
    }

    /// <summary>
    /// Whole numbers and fractions share one dictionary of floats. The fraction is cut off, so 2.9
    /// is read as 2, and an unknown name gives 0 and false.
    /// </summary>
    public bool GetStat(string name, out int value)
    {
        var found = GetStat(name, out float exact);
        value = (int)exact;
        return found;
    }

    public bool GetStat(string name, out float value) => stats.TryGetValue(name, out value);

    public void SetStat(string name, int value) => stats[name] = value;

    public void SetStat(string name, float value) => stats[name] = value;

    /// <summary>
    /// The result says that the question could be answered, and achieved holds the answer, so an
    /// unknown name gives true with achieved false.
    /// </summary>
    public bool GetAchievement(string name, out bool achieved)
    {
        achieved = achievements.Contains(name);
        return true;
    }

    public string GetAchievementText(string name, string attribute) => $"{attribute} of {name}";

    public void SetAchievement(string name) => achievements.Add(name);

    public void ClearAchievement(string name) => achievements.Remove(name);

    public void ResetAllStats(bool achievementsToo) => stats.Clear();

    public IReadOnlyList<string> GetFriendNames() => ["Hen"];

    /// <summary>
    /// Hands out a copy, so a caller can go through it while items are unsubscribed.
    /// </summary>
    public IReadOnlyList<ulong> GetSubscribedItems() => [.. subscribed];

    public StoreItemState GetItemState(ulong item) => states.GetValueOrDefault(item, StoreItemState.Subscribed | StoreItemState.Installed);

    /// <summary>
    /// An item without a folder gives an empty text and not a path that leads nowhere.
    /// </summary>
    public string GetItemFolder(ulong item) => Directory.Exists(FolderOf(item)) ? FolderOf(item) : "";

    public bool DownloadItem(ulong item)
    {
        Tell(() =>
        {
            // Without its entry the item counts as installed again. This comes before the event,
            // so whoever handles that already sees the new state.
            states.Remove(item);
            onItemDownloaded?.Invoke(Game, item, StoreResult.OK);
        });
        return true;
    }

    public void Unsubscribe(ulong item, Action<StoreAnswer> onAnswer) =>
        Tell(() =>
        {
            // On success the item leaves the list first, then the caller gets the answer, and the
            // general event comes last. On failure the list stays as it is and no event is raised.
            var answer = Answer("unsubscribe");
            if (answer.succeeded)
                subscribed.Remove(item);
            onAnswer(answer);
            if (answer.succeeded)
                onItemUnsubscribed?.Invoke(Game, item);
        });

    public void DeleteItem(ulong item, Action<StoreAnswer> onAnswer) =>
        Tell(() =>
        {
            Directory.Delete(FolderOf(item), recursive: true);
            onAnswer(Answer("delete"));
        });

    public void QueryPublishedItems(int page, Action<StoreAnswer, StoreItemPage> onAnswer) =>
        Tell(() =>
        {
            // The name of every sub-folder must be a number, or Parse throws while the answers are
            // delivered.
            var all = Directory
                .GetDirectories(folder)
                .Select(static path => ulong.Parse(Path.GetFileName(path), CultureInfo.InvariantCulture));
            // Pages count from 1, so page 1 skips nothing and page 2 skips one full page. Sorting
            // by number puts 9 before 10 and keeps the pages stable, and the total covers all
            // items, not only those shown.
            var shown = all.Order().Skip((page - 1) * SteamWorkshop.MaxItemsPerPage).Take(SteamWorkshop.MaxItemsPerPage);
            onAnswer(Answer("query"), new StoreItemPage([.. shown.Select(Describe)], all.Count()));
        });

    public void QueryItem(ulong item, Action<StoreAnswer, StoreItem?> onAnswer) => Tell(() => onAnswer(Answer("query"), Describe(item)));

    public void DownloadPreview(StoreItem item, string file, Action<StoreAnswer> onAnswer) =>
        Tell(() =>
        {
            // The picture is in place before the caller hears of it, and an older file of that
            // name is replaced.
            File.Copy(Path.Combine(FolderOf(item.id), "preview"), file, overwrite: true);
            onAnswer(Answer("preview"));
        });

    public void CreateItem(Action<StoreAnswer, ulong, bool> onAnswer) =>
        Tell(() =>
        {
            // A new item is an empty folder. Until an update has written its title, Describe gives
            // null for it.
            var answer = Answer("create");
            if (answer.succeeded)
                Directory.CreateDirectory(FolderOf(++lastItem));
            onAnswer(answer, lastItem, false);
        });

    public IStoreItemUpdate StartUpdate(ulong item) => new Update(this, FolderOf(item));

    /// <summary>
    /// Only notes the address; modal makes no difference here.
    /// </summary>
    public void OpenOverlay(string address, bool modal) => pages.Add(address);

    public string FolderOf(ulong item) => Path.Combine(folder, $"{item}");

    private StoreAnswer Answer(string request) => new(failing.Contains(request) ? StoreResult.Fail : StoreResult.OK);

    /// <summary>
    /// The title file decides whether an item can be described, so a folder without one gives null
    /// even though it exists.
    /// </summary>
    private StoreItem? Describe(ulong item) =>
        File.Exists(Path.Combine(FolderOf(item), "title"))
            ? new StoreItem(item, File.ReadAllText(Path.Combine(FolderOf(item), "title")), item)
            : null;

    /// <summary>
    /// Collects the parts of one update. Nothing reaches the item's folder before Submit is
    /// answered, so an update that is never submitted leaves no trace.
    /// </summary>
    private sealed class Update(FolderStore store, string item) : IStoreItemUpdate
    {
        private readonly Dictionary<string, string> texts = [];
        private string content = "";
        private string preview = "";

        public bool SetTitle(string title) => Note("title", title);

        public bool SetContent(string folder)
        {
            content = folder;
            return true;
        }

        public bool SetPreview(string file)
        {
            preview = file;
            return true;
        }

        public bool SetDescription(string description) => Note("description", description);

        public bool SetTags(IReadOnlyList<string> tags) => Note("tags", string.Join('|', tags));

        /// <summary>
        /// Fails at once and not through the queue, so the caller learns of it before submitting.
        /// </summary>
        public bool SetPublic() => !store.failing.Contains("public");

        public void Submit(Action<StoreAnswer, bool> onAnswer) =>
            store.Tell(() =>
            {
                // SetContent and SetPreview must have been called by now, since their paths are
                // read here and not when they were set. A failed request leaves the folder
                // untouched.
                var answer = store.Answer("submit");
                if (answer.succeeded)
                {
                    foreach (var (name, text) in texts)
                        File.WriteAllText(Path.Combine(item, name), text);
                    // Copies the files directly in the content folder, without sub-folders. As
                    // this follows the texts, a content file called title would replace the title.
                    foreach (var file in Directory.GetFiles(content))
                        File.Copy(file, Path.Combine(item, Path.GetFileName(file)), overwrite: true);
                    File.Copy(preview, Path.Combine(item, "preview"), overwrite: true);
                }
                onAnswer(answer, false);
            });

        /// <summary>
        /// Reports a fixed quarter, 1 of 4 bytes, whatever the update holds.
        /// </summary>
        public string GetProgress(out ulong processedBytes, out ulong totalBytes)
        {
            (processedBytes, totalBytes) = (1, 4);
            return "sending";
        }

        /// <summary>
        /// A text set twice keeps its last value. The name becomes the name of the file that Submit
        /// writes.
        /// </summary>
        private bool Note(string name, string text)
        {
            texts[name] = text;
            return true;
        }
    }
}
