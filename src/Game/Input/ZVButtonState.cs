namespace Zomvara;

/// <summary>What can be asked about a button: whether it went down or up in this frame, is down, or is up.</summary>
public enum ZVButtonState
{
    WentDown,
    WentUp,
    IsDown,
    IsUp,
}
