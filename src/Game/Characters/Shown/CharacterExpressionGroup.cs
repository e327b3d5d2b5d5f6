namespace Zomvara;

/// <summary>The faces of a character on the level select, by how far the player got with its level.</summary>
public sealed record CharacterExpressionGroup(
    string? expressionLocked = "barely", string? expressionNotPassed = "barely", string? expressionPassed = "neutral", string? expressionPerfect = "happy");
