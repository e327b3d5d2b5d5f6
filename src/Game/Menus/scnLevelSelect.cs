namespace Zomvara;

/// <summary>The ward from which the player picks story levels.</summary>
public class scnLevelSelect : scnBase
{
    public new static scnLevelSelect? instance;

    public ZVInk? rdInk;

    /// <summary>Starts the story level of that name.</summary>
    public virtual void GoToLevelSequence(string levelId) { }
}
