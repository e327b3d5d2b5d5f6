namespace Zomvara;

/// <summary>What plays around a row.</summary>
public enum RowEffect
{
    None,
    Electric,
    Smoke,
}
