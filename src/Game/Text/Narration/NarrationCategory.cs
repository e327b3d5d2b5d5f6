namespace Zomvara;

/// <summary>What a spoken text is about.</summary>
public enum NarrationCategory
{
    Fallback,
    Navigation,
    Instruction,
    Notification,
    Dialogue,
    Description = 6,
    Subtitles,
}
