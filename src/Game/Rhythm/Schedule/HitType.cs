namespace Zomvara;

/// <summary>What a judged press or a missed beat was. Judges give the first three; the others are what an action can wait for.</summary>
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
