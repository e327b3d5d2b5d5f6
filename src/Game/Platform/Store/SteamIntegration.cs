/*
 * Passes the game's calls on to the store client and keeps a local copy of statistics and
 * achievements. The client must be assigned before Setup, which starts it; OpenConnection then
 * registers the handlers and asks for the statistics. Answers come in through CheckCallbacks, so
 * it has to be called regularly. The handlers refresh the two arrays, from which the getters read
 * without asking the store. Code that uses the client checks initialized first, directly or
 * through IndexOf.
 */
namespace Zomvara;

/// <summary>
/// The game's line to a store: who plays, achievements and statistics. Without a store client, <see cref="initialized"/> stays false and
/// everything else does nothing.
/// </summary>
public static class SteamIntegration
{
    private const int LongestBranchName = 100;
    private const string NameAttribute = "name";
    private const string DescriptionAttribute = "desc";

    /// <summary>The store's program. Null in builds without a store.</summary>
    public static IStoreClient? client;

    /// <summary>The store's program has started.</summary>
    public static bool initialized { get; private set; }

    /// <summary>
    /// Guards against a second Setup. It is set only after a successful start, and CloseConnection
    /// clears it again.
    /// </summary>
    public static bool everInitialized { get; private set; }
    public static ulong userSteamID { get; private set; }

    /// <summary>The store's number for this game.</summary>
    public static ulong gameID { get; private set; }

    /// <summary>
    /// Empty at first. Only achievements listed here are read from the store, found by
    /// GetAchievementByName or cleared by ClearAllAchievements.
    /// </summary>
    public static SteamAchievement[] steamAchievementArray = [];
    public static SteamStat[] steamStatArray = NewStats();

    /// <summary>
    /// The check of initialized comes first and short-circuits, so client isn't touched while it
    /// may be null.
    /// </summary>
    public static bool IsSteamInBigPictureMode => initialized && client!.isBigScreenMode;

    /// <summary>
    /// Forgets the client without stopping it; CloseConnection is what stops it.
    /// </summary>
    internal static void ResetStatics()
    {
        client = null;
        initialized = everInitialized = false;
        userSteamID = gameID = 0;
        steamAchievementArray = [];
        steamStatArray = NewStats();
    }

    // Start and end

    public static void Setup()
    {
        if (everInitialized)
            throw new InvalidOperationException("The store client was initialised twice in one run.");
        if (client is null)
        {
            Log.Warning("[SteamIntegration] The store client is not available; going on without achievements and workshop.");
            return;
        }
        // A failed check is only logged. Whether the store can be used is decided by Start alone.
        if (!client.CheckStructures())
            Log.Error("[SteamIntegration] The structures have another layout: this is the wrong version of the store's library.");
        if (!client.CheckLibraryFiles())
            Log.Error("[SteamIntegration] Files are missing or old: this is the wrong version of the store's library.");
        initialized = client.Start();
        if (!initialized)
        {
            Log.Warning("[SteamIntegration] The store client could not start; going on without achievements and workshop.");
            return;
        }
        var branch = client.GetBranchName(LongestBranchName);
        Log.Info("[SteamIntegration] Branch: " + (branch == "" ? "default" : branch));
        userSteamID = client.userId;
        DebugSettings.instance.RunningOnSteamDeck = client.isHandheld;
        everInitialized = true;
    }

    /// <summary>Asks for the player's statistics. It may be called again, and still listens only once.</summary>
    public static bool OpenConnection()
    {
        if (!initialized)
            return false;
        // Must be known before any event arrives, because the handlers drop events whose game
        // number differs from it.
        gameID = client!.applicationId;
        // These are assigned, not added, so a repeated call replaces the handlers instead of
        // doubling them.
        client.onStatsReceived = OnUserStatsReceived;
        client.onStatsStored = OnUserStatsStored;
        client.onAchievementStored = OnAchievementStored;
        // Reads the values the client can give now; OnUserStatsReceived reads them again when the
        // answer arrives. The method returns true even if the request is refused.
        if (client.RequestStats())
            ReadStats();
        return true;
    }

    public static void CloseConnection()
    {
        if (!initialized)
            return;
        client!.Stop();
        // Clearing both flags allows Setup to run again, while the client and the numbers of
        // player and game stay as they were.
        initialized = everInitialized = false;
    }

    /// <summary>Lets the store deliver its answers and events, inside this call.</summary>
    public static void CheckCallbacks()
    {
        if (initialized)
            client!.DeliverCallbacks();
    }

    /// <summary>The store's branch from which the game was installed, or null without a store.</summary>
    public static string? GetCurrentBetaName(int longest) =>
        initialized && client!.GetBranchName(longest) is { Length: > 0 } name ? name : null;

    // Statistics

    public static bool GetStatValue(Stat stat, out int value)
    {
        // The fraction is cut off, so 2.9 comes out as 2. Without a started client the result is
        // false and the value 0.
        var found = GetStatValue(stat, out float exact);
        value = (int)exact;
        return found;
    }

    /// <summary>
    /// Answers from the local copy, so the value is as fresh as the last read or the last
    /// SetStatValue.
    /// </summary>
    public static bool GetStatValue(Stat stat, out float value)
    {
        var index = IndexOf(stat);
        value = index >= 0 ? steamStatArray[index].value : 0;
        return index >= 0;
    }

    /// <summary>
    /// Adds to the known value instead of replacing it: with 5 stored and 2 added, 7 is kept and
    /// sent.
    /// </summary>
    public static bool SetStatValue(Stat stat, int added)
    {
        var index = IndexOf(stat);
        if (index < 0)
            return false;
        var value = (int)(steamStatArray[index].value += added);
        Log.Info($"[SteamIntegration] {stat} = {value}");
        client!.SetStat(stat.ToString(), value);
        StoreStats();
        return true;
    }

    public static bool SetStatValue(Stat stat, float added)
    {
        // Without a started client IndexOf gives -1, so the return below also protects the use of
        // client.
        var index = IndexOf(stat);
        if (index < 0)
            return false;
        client!.SetStat(stat.ToString(), steamStatArray[index].value += added);
        StoreStats();
        return true;
    }

    /// <summary>Sends the statistics and achievements to the store.</summary>
    public static void StoreStats()
    {
        if (initialized)
            client!.StoreStats();
    }

    public static void ResetAllData()
    {
        if (initialized)
            client!.ResetAllStats(achievementsToo: true);
    }

    // Achievements

    public static void UnlockAchievement(Achievement achievement, bool storeStats) => UnlockAchievement(achievement.ToString(), storeStats);

    /// <summary>
    /// The name is the text of the enum's value, so renaming an Achievement changes what the store
    /// is asked for. With storeStats false, a later StoreStats can send several unlocks together.
    /// </summary>
    public static void UnlockAchievement(string name, bool storeStats)
    {
        if (!initialized)
            return;
        client!.SetAchievement(name);
        if (storeStats)
            StoreStats();
    }

    public static bool GetAchievementByName(Achievement id, out SteamAchievement achievement)
    {
        var index = initialized ? Array.FindIndex(steamAchievementArray, a => a.id == id) : -1;
        // This is a copy, so changing it leaves the array alone. When nothing is found it is the
        // default value, whose name and description are null, not empty.
        achievement = index >= 0 ? steamAchievementArray[index] : default;
        return index >= 0;
    }

    public static void ClearAllAchievements()
    {
        if (!initialized)
            return;
        foreach (var achievement in steamAchievementArray)
            client!.ClearAchievement(achievement.id.ToString());
    }

    // The player

    public static string[] GetSteamFriends() => initialized ? [.. client!.GetFriendNames()] : [];

    public static string GetPlayersName() => initialized ? client!.userName : "";

    // What the store tells

    private static void OnUserStatsReceived(ulong game, StoreResult result)
    {
        // CloseConnection leaves the handlers registered, so initialized is checked again here
        // before the client is used.
        if (!initialized || game != gameID)
            return;
        if (result != StoreResult.OK)
        {
            Log.Info("RequestStats - failed, " + result);
            return;
        }
        // The elements are structs and are passed by reference, so that the reading changes the
        // array and not a copy.
        for (var i = 0; i < steamAchievementArray.Length; i++)
            ReadAchievement(ref steamAchievementArray[i]);
        ReadStats();
    }

    private static void OnUserStatsStored(ulong game, StoreResult result)
    {
        if (game != gameID)
            return;
        // InvalidParam calls the receiving handler as if a good answer had come, which reads
        // achievements and statistics anew and overwrites the local values.
        switch (result)
        {
            case StoreResult.OK:
                Log.Info("StoreStats - success");
                break;
            case StoreResult.InvalidParam:
                Log.Info("StoreStats - some failed to validate");
                // The store has kept its old values, so these are the right ones.
                OnUserStatsReceived(gameID, StoreResult.OK);
                break;
            default:
                Log.Info("StoreStats - failed, " + result);
                break;
        }
    }

    private static void OnAchievementStored(StoredAchievement stored)
    {
        if (stored.game != gameID)
            return;
        // A maximum of 0 marks a finished achievement. With progress 3 of 10 the text ends in
        // "(3,10)".
        Log.Info(
            stored.maxProgress == 0
                ? $"Achievement '{stored.name}' unlocked!"
                : $"Achievement '{stored.name}' progress callback, ({stored.progress},{stored.maxProgress})"
        );
    }

    private static void ReadAchievement(ref SteamAchievement achievement)
    {
        var name = achievement.id.ToString();
        // When the reading fails, name and description keep their earlier texts.
        if (!client!.GetAchievement(name, out achievement.achieved))
        {
            Log.Warning($"[SteamIntegration] The achievement {name} cannot be read. Perhaps the store doesn't know it yet.");
            return;
        }
        achievement.name = client.GetAchievementText(name, NameAttribute);
        achievement.description = client.GetAchievementText(name, DescriptionAttribute);
    }

    private static void ReadStats()
    {
        for (var i = 0; i < steamStatArray.Length; i++)
        {
            // By reference, so the assignments below reach the array.
            ref var stat = ref steamStatArray[i];
            var name = stat.name.ToString();
            // The flag selects the overload by the type of the out variable. A statistic that
            // cannot be read keeps its last value.
            if (!stat.isValueInt && client!.GetStat(name, out float exact))
                stat.value = exact;
            else if (stat.isValueInt && client!.GetStat(name, out int whole))
                stat.value = whole;
        }
    }

    /// <summary>
    /// Gives -1 for an unknown statistic and also while no client is started, so callers need only
    /// one check.
    /// </summary>
    private static int IndexOf(Stat stat) => initialized ? Array.FindIndex(steamStatArray, s => s.name == stat) : -1;

    /// <summary>
    /// Builds a new array on each call, so ResetStatics really starts again from 0. A new Stat
    /// needs an entry here to be read or changed.
    /// </summary>
    private static SteamStat[] NewStats() => [new SteamStat(Stat.stat_test, isValueInt: false)];
}
