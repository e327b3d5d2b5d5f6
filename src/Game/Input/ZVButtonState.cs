namespace Zomvara;

/// <summary>The state that is asked for: pressed or released in this frame, held, or not held.</summary>
public enum ZVButtonState
{
    WentDown,
    WentUp,
    IsDown,
    IsUp,
}
