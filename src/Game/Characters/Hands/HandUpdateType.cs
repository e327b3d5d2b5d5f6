namespace Zomvara;

/// <summary>Which arms are in the picture, and how far they reach.</summary>
public enum HandUpdateType
{
    LeftHand,
    LeftHandShort,
    RightHand,
    RightHandShort,
    BothHands,
}
