namespace Zomvara;

/// <summary>How a beat box bows to the rhythm when it pulses.</summary>
public enum BananaBend
{
    Straight,
    Pull,
    Release,
    PullLittle,
    ReleaseNoSpring,
}
