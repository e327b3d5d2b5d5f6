namespace Zomvara;

/// <summary>Where the player is, for outside timers of speed runs. Nothing in the game reads it.</summary>
public static class SpeedrunValues
{
    public static bool inGame,
        isLoading;
    public static string? currentLevel;
    public static GameState currentGameState;
    public static Rank rank;
    public static int score;

    private static void ResetStatics() =>
        (inGame, isLoading, currentLevel, currentGameState, rank, score) = (false, false, null, GameState.PreStart, default, 0);
}
