namespace Zomvara;

/// <summary>For how many players something is meant.</summary>
public enum PlayerMode
{
    OnePlayer,
    TwoPlayers,
    OneOrTwoPlayers,
}
