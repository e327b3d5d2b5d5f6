namespace Zomvara;

/// <summary>How much of what the player does the chat service may show.</summary>
public enum DiscordPresence
{
    Full,
    NoEditor,
    NoCustom,
    Never,
    Disabled,
}
