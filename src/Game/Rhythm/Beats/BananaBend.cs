namespace Zomvara;

/// <summary>How a box leans to one side when it lights up, to show a swinging rhythm.</summary>
public enum BananaBend
{
    Straight,
    Pull,
    Release,
    PullLittle,
    ReleaseNoSpring,
}
