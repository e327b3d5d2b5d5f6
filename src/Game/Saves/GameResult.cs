namespace Zomvara;

/// <summary>How the last level ended.</summary>
public enum GameResult
{
    LevelAlreadyWasPassed,
    LevelJustPassed,
    LevelHasntBeenPassed,
    PlayerQuitLevel,
}
