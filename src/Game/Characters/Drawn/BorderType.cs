namespace Zomvara;

/// <summary>The line around a drawn figure.</summary>
public enum BorderType
{
    None,
    Outline,
    Glow,
}
