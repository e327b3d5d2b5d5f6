namespace Zomvara;

/// <summary>A whole pad, or the half of one that two players share.</summary>
public enum PadLayout
{
    Default,
    SplitLeft,
    SplitRight,
}
