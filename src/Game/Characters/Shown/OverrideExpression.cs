namespace Zomvara;

/// <summary>The moments of the beat that each have an expression of their own.</summary>
public enum OverrideExpression
{
    Neutral,
    Happy,
    Barely,
    Missed,
    Prehit,
    Beep,
}
