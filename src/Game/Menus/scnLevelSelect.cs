namespace Zomvara;

/// <summary>The ward from which the player picks story levels.</summary>
public class scnLevelSelect : scnBase
{
    public static new scnLevelSelect? instance;

    /// <summary>The player left the last level before its end.</summary>
    public static bool playerQuitLevel;

    internal static void ResetStatics()
    {
        instance = null;
        playerQuitLevel = false;
    }

    public ZVInk? rdInk;

    /// <summary>Starts the story level of that name.</summary>
    public virtual void GoToLevelSequence(string levelId) { }
}
