namespace Zomvara;

/// <summary>What a spoken text is about; each kind can be switched off.</summary>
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
