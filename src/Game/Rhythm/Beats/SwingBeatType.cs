namespace Zomvara;

/// <summary>How every second pulse of a classic beat is moved.</summary>
public enum SwingBeatType
{
    Normal,
    SwingSimpleThird,
    SwingSimpleQuarter,
    SwingCustom,
    SwingCustomNew,
    SwingCustomReverse,
    SwingSimpleCustom,
    SwingSimpleCustomReverse,
    SwingDefineSpacing,
}
