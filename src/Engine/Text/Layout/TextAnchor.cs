namespace Zomvara.Engine;

/// <summary>The nine alignments of a text in its rectangle. Files store the numbers.</summary>
public enum TextAnchor
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}
