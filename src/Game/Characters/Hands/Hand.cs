namespace Zomvara;

/// <summary>Which hands are meant; p1 and p2 are the hand that the player has in the mode of the moment.</summary>
public enum Hand
{
    Left,
    Right,
    Both,
    p1,
    p2,
}
