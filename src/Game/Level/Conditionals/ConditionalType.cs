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
/// <param name="isConstant">The answer cannot change during a play, so it is asked once, when the level is built.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ConditionalInfoAttribute(bool isConstant) : Attribute
{
    public readonly bool isConstant = isConstant;
}
