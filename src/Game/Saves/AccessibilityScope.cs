namespace Zomvara;

/// <summary>Where the settings against flashes apply.</summary>
public enum AccessibilityScope
{
    StoryLevelsOnly,
    AllLevels,
}
