namespace Zomvara;

/// <summary>How much later every second pulse of a classic beat comes.</summary>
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
