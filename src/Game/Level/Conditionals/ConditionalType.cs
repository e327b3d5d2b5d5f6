namespace ZVLevelEditor;

/// <summary>The kinds of conditions, as level files name them.</summary>
public enum ConditionalType
{
    LastHit = 0,
    Language = 3,
    Custom,
    TimesExecuted,
    PlayerMode,
    Narration,
    Composite,
    Accessibility,
}

/// <summary>Marks a kind of condition.</summary>
/// <param name="isConstant">The condition can't change while the level plays, so it is checked once, while the level loads.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ConditionalInfoAttribute(bool isConstant) : Attribute
{
    public readonly bool isConstant = isConstant;
}
