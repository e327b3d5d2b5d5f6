namespace Zomvara;

/// <summary>Whether a press or release was early, late or in time. The last two values are used only in conditions.</summary>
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
