namespace Zomvara;

/// <summary>The result of a press or a miss, and the bar in which it happened.</summary>
public readonly record struct HitInfo(int bar, OffsetType offsetType);
