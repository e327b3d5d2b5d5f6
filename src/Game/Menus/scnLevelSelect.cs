namespace Zomvara;

/// <summary>The ward from which the player picks story levels.</summary>
public class scnLevelSelect : scnBase
{
    public static new scnLevelSelect? instance;

    internal static void ResetStatics() => instance = null;

    public ZVInk? rdInk;

    /// <summary>Starts the story level of that name.</summary>
    public virtual void GoToLevelSequence(string levelId) { }
}
