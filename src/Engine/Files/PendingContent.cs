namespace Zomvara.Engine;

/// <summary>
/// A game that is played from fresh sources begins while the builder still renders songs. If the game asks for a file that is not there yet,
/// the builder makes that one next, and the game stands still until it has come. All files of a published game are there.
/// </summary>
public static class PendingContent
{
    /// <summary>The builder's list of what it has made. A published game doesn't have it.</summary>
    public const string LedgerName = ".built";

    /// <summary>The builder keeps this file locked while it runs.</summary>
    public const string LockName = LedgerName + ".lock";

    private const string WantedName = LedgerName + ".wanted";
    private const int PollMilliseconds = 50;

    /// <summary>Another builder may take over from one that has ended.</summary>
    private static readonly TimeSpan longestWithoutBuilder = TimeSpan.FromSeconds(2);

    /// <summary>The files that are still to come.</summary>
    private static readonly Dictionary<string, Task> asked = [];
    private static readonly HashSet<string> lost = [];
    private static volatile int timesGivenUp;

    /// <summary>At least one file that the game needs now is still being made.</summary>
    public static bool isAwaited
    {
        get
        {
            lock (asked)
                return asked.Count > 0;
        }
    }

    /// <summary>Asks for a file of the content folder unless it is there already.</summary>
    public static void Ask(string path)
    {
        var folder = Resources.folder;
        if (File.Exists(Path.Combine(folder, path)) || !File.Exists(Path.Combine(folder, LedgerName)))
            return;
        // The player may give up before the task has begun.
        var patience = timesGivenUp;
        lock (asked)
            if (!asked.ContainsKey(path) && !lost.Contains(path))
                asked[path] = Task.Run(() => Await(folder, path, patience));
    }

    /// <summary>Ends when a file that was asked for is there, or when it is clear that it won't come. For all other files it has ended.</summary>
    public static Task Arrival(string file)
    {
        lock (asked)
            return asked.Count == 0
                ? Task.CompletedTask
                : asked.GetValueOrDefault(Path.GetRelativePath(Resources.folder, file).Replace('\\', '/'), Task.CompletedTask);
    }

    /// <summary>The player doesn't want to wait any longer: the game goes on without the files that it has asked for.</summary>
    public static void GiveUp() => Interlocked.Increment(ref timesGivenUp);

    /// <summary>
    /// The files that didn't come: the builder has failed or was ended, or the player gave up. They are told once, and until then the game
    /// waits for none of them again.
    /// </summary>
    public static string[] TakeLost()
    {
        lock (asked)
        {
            string[] told = [.. lost];
            lost.Clear();
            return told;
        }
    }

    /// <summary>For the builder: the files for which a game is waiting.</summary>
    public static string[] Wanted(string folder)
    {
        try
        {
            var list = Path.Combine(folder, WantedName);
            return File.Exists(list) ? File.ReadAllLines(list) : [];
        }
        catch (IOException)
        {
            // The game is writing it.
            return [];
        }
    }

    /// <summary>A builder is at work in this folder.</summary>
    public static bool IsBeingBuilt(string folder)
    {
        using var free = FileLock.Take(Path.Combine(folder, LockName));
        return free is null;
    }

    internal static void Reset()
    {
        lock (asked)
        {
            asked.Clear();
            lost.Clear();
        }
    }

    private static async Task Await(string folder, string path, int patience)
    {
        var hasCome = await Comes(folder, path, patience).ConfigureAwait(false);
        // A game that has begun anew meanwhile knows nothing of it.
        lock (asked)
            if (asked.Remove(path) && !hasCome)
                lost.Add(path);
    }

    private static async Task<bool> Comes(string folder, string path, int patience)
    {
        var lastBuilder = DateTime.UtcNow;
        while (!File.Exists(Path.Combine(folder, path)))
        {
            if (patience != timesGivenUp)
                return false;
            if (IsBeingBuilt(folder))
                lastBuilder = DateTime.UtcNow;
            else if (DateTime.UtcNow - lastBuilder > longestWithoutBuilder)
            {
                Log.Error($"\"{path}\" is missing, because the content was not built to its end");
                return false;
            }
            Want(folder, path);
            await Task.Delay(PollMilliseconds).ConfigureAwait(false);
        }
        return true;
    }

    /// <summary>Two games can wait at the same time, so each one adds its wish again until it is fulfilled.</summary>
    private static void Want(string folder, string path)
    {
        if (Wanted(folder).Contains(path))
            return;
        try
        {
            File.WriteAllText(Path.Combine(folder, WantedName), path + "\n");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The file still comes, only later.
        }
    }
}
