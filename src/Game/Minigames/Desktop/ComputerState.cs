namespace Zomvara;

/// <summary>What Zir's computer is doing.</summary>
public enum ComputerState
{
    Login,
    Desktop,
    InAnimation,
    InGame,
    Quit,
}
