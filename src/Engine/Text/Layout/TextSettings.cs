namespace Zomvara.Engine;

/// <summary>All that decides how a string is laid out.</summary>
public record struct TextSettings
{
    public required Font font;
    public int fontSize;
    public FontStyle fontStyle;
    public float lineSpacing;
    public TextAnchor alignment;

    /// <summary>Places what shows of the letters, rather than their advances and line heights.</summary>
    public bool alignByGeometry;
    public bool richText;

    /// <summary>Breaks lines at the rectangle's width.</summary>
    public bool wrap;

    /// <summary>Leaves out lines that do not fit into the rectangle's height.</summary>
    public bool truncate;

    /// <summary>Takes the largest size between the two that fits.</summary>
    public bool bestFit;
    public int minSize;
    public int maxSize;

    /// <summary>The rectangle, from its pivot.</summary>
    public Rect rect;

    /// <summary>Screen pixels a unit, for which outlines are drawn.</summary>
    public float pixelsPerUnit;

    public TextSettings()
    {
        fontSize = 8;
        lineSpacing = 1;
        pixelsPerUnit = 1;
        maxSize = 40;
    }
}
