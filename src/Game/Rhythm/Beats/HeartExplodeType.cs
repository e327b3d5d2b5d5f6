namespace Zomvara;

/// <summary>When a heart explodes after a hit.</summary>
public enum HeartExplodeType
{
    OneBeatAfter,
    GatherAndCeil,
    GatherNoCeil,
    Instant,
    Disabled,
}
