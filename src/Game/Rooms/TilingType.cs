namespace Zomvara;

/// <summary>How a repeated picture moves.</summary>
public enum TilingType
{
    Scroll,
    Pulse,
}
