namespace Zomvara;

/// <summary>How often narration tells the position of an item in a menu.</summary>
public enum ReportPosition
{
    Always,
    Once,
    Never,
}
