namespace Zomvara;

/// <summary>What the player is doing. Programs that time speed runs read this from outside; the game itself doesn't use it.</summary>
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
