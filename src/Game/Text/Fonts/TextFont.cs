namespace Zomvara;

/// <summary>The fonts that a level can choose.</summary>
public enum TextFont
{
    Default,
    Pixel,
    Vector,
    Flash,
}
