namespace Zomvara;

/// <summary>Where the player is, for outside timers of speed runs. Nothing in the game reads it.</summary>
public static class SpeedrunValues
{
    public static bool inGame;
    public static bool isLoading;
    public static string? currentLevel;
    public static GameState currentGameState;
    public static Rank rank;
    public static int score;

    internal static void ResetStatics()
    {
        inGame = false;
        isLoading = false;
        currentLevel = null;
        currentGameState = GameState.PreStart;
        rank = default;
        score = 0;
    }
}
