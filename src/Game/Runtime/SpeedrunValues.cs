namespace Zomvara;

/// <summary>Where the player is, for outside timers of speed runs. Nothing in the game reads it.</summary>
public static class SpeedrunValues
{
    public static bool inGame, isLoading;
    public static string? currentLevel;
    public static Rank rank;
    public static int score;

    private static void ResetStatics() => (inGame, isLoading, currentLevel, rank, score) = (false, false, null, default, 0);
}
