namespace Zomvara;

/// <summary>Which part of a pad a player uses: all of it, or one half when two players share it.</summary>
public enum PadLayout
{
    Default,
    SplitLeft,
    SplitRight,
}
