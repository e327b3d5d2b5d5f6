namespace Zomvara;

/// <summary>How a row appears.</summary>
public enum ShowAnimationType
{
    InstantNoEffects,
    InstantWithEffects,
    FullAnimation,
}
