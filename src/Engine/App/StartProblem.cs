namespace Zomvara.Engine;

/// <summary>Why the game ends before it has begun, or in the middle.</summary>
public enum StartProblem
{
    NoDisplay,
    NoGraphics,
    NoContent,
    Broken,
}
