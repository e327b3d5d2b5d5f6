namespace Zomvara;

/// <summary>The client of the game's store. No store client is part of this build: everything answers "not available".</summary>
public static class SteamIntegration
{
    private static bool wasSetUp;

    public static bool initialized { get; private set; }
    public static ulong userSteamID { get; private set; }
    public static bool IsSteamInBigPictureMode => false;

    internal static void ResetStatics()
    {
        wasSetUp = false;
        initialized = false;
        userSteamID = 0;
    }

    public static void Setup()
    {
        if (wasSetUp)
            throw new InvalidOperationException("The store client is set up once a run.");
        wasSetUp = true;
        Log.Warning("[SteamIntegration] The store client is not available; going on without achievements and workshop.");
    }

    public static bool OpenConnection() => initialized;

    /// <summary>The store's branch from which the game was installed, or null without a store.</summary>
    public static string? GetCurrentBetaName(int longest) => null;

    public static void UnlockAchievement(Achievement achievement, bool storeStats) => UnlockAchievement(achievement.ToString(), storeStats);

    public static void UnlockAchievement(string name, bool storeStats) { }

    public static void StoreStats() { }
}
