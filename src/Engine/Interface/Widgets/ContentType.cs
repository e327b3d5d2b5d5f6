namespace Zomvara.Engine;

/// <summary>What can be typed into a text field.</summary>
public enum ContentType
{
    Any,
    Integer,
    Decimal,
    Password,
}
