namespace Zomvara;

/// <summary>Whether something belongs to the game alone, to the game for two, or to both.</summary>
public enum PlayerMode
{
    OnePlayer,
    TwoPlayers,
    OneOrTwoPlayers,
}
