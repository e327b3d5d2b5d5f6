namespace Zomvara;

/// <summary>How far a press or release lay from its beat. The last two serve conditions only.</summary>
public enum OffsetType
{
    VeryEarly = -2,
    SlightlyEarly,
    Perfect,
    SlightlyLate,
    VeryLate,
    Missed = -9999,
    AnyEarlyOrLate = -10000,
    Null = -10001,
}
