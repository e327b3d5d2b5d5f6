namespace Zomvara;

/// <summary>The looks of a row's heart.</summary>
public enum ZVHeartType
{
    Default,
    Infected,
    Cracked,
    SplitLeft,
    SplitRight,
    Halloween,
    Undaunted,
    None,
}
