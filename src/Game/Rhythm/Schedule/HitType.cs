namespace Zomvara;

/// <summary>How good a press was. The first three values are results; actions can wait for any of the values.</summary>
public enum HitType
{
    Hit,
    JustMiss,
    BigMiss,
    AnyMiss,
    AnyMissWithinCounted,
    MissCompletely,
    EarlyOnly,
    LateOnly,
}
