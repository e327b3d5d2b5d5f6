namespace Zomvara;

/// <summary>How a row comes in.</summary>
public enum ShowAnimationType
{
    InstantNoEffects,
    InstantWithEffects,
    FullAnimation,
}
