namespace Zomvara;

/// <summary>Effects that surround a row.</summary>
public enum RowEffect
{
    None,
    Electric,
    Smoke,
}
