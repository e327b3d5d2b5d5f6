namespace Zomvara;

/// <summary>Where the speaker's portrait stands.</summary>
public enum PortraitSide
{
    Left,
    Right,
}
