namespace Zomvara.Engine;

/// <summary>What a text field takes.</summary>
public enum ContentType
{
    Any,
    Integer,
    Decimal,
    Password,
}
