namespace Zomvara;

/// <summary>How often narration says the place in a menu.</summary>
public enum ReportPosition
{
    Always,
    Once,
    Never,
}
