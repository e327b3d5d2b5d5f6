namespace Zomvara;

/// <summary>Whether a sway runs back as it came.</summary>
public enum EasingType
{
    Repeat,
    Mirror,
}
