namespace Zomvara;

/// <summary>How far the player got with a level.</summary>
public enum LevelState
{
    NotPassed,
    Passed,
    NotAvailable,
}
