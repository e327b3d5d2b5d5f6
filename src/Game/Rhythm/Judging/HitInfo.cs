namespace Zomvara;

/// <summary>A judged press or a miss, and the bar in which it was.</summary>
public readonly record struct HitInfo(int bar, OffsetType offsetType);
