namespace Zomvara;

/// <summary>The faces of a character on the level select, by how far the player got with its level.</summary>
public sealed record CharacterExpressionGroup(
    string? expressionLocked = "barely",
    string? expressionNotPassed = "barely",
    string? expressionPassed = "neutral",
    string? expressionPerfect = "happy"
)
{
    public string? GetExpression(LevelState levelState, Rank rank) =>
        rank.perfected
            ? expressionPerfect
            : levelState switch
            {
                LevelState.Passed => expressionPassed,
                LevelState.NotPassed => expressionNotPassed,
                _ => expressionLocked,
            };
}
