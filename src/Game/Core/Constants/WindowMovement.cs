namespace Zomvara;

/// <summary>How levels may move the game's windows on the desktop. Stored by name.</summary>
public enum WindowMovement
{
    Full,
    OneScreen,
    Off,
    Simulate,
}
