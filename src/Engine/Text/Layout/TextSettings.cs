namespace Zomvara.Engine;

/// <summary>The settings for the layout of a string.</summary>
public record struct TextSettings
{
    public required Font font;
    public int fontSize;
    public FontStyle fontStyle;
    public float lineSpacing;
    public TextAnchor alignment;

    /// <summary>Aligns the visible parts of the letters, and not their advances and line heights.</summary>
    public bool alignByGeometry;
    public bool richText;

    /// <summary>Breaks lines at the rectangle's width.</summary>
    public bool wrap;

    /// <summary>Makes wrapped lines about equally long, so that no single word is left for the last one.</summary>
    public bool evenLines;

    /// <summary>Hides lines that don't fit into the rectangle's height.</summary>
    public bool truncate;

    /// <summary>Takes the largest size that fits, between <see cref="minSize"/> and <see cref="maxSize"/>.</summary>
    public bool bestFit;
    public int minSize;
    public int maxSize;

    /// <summary>The rectangle for the text, relative to its pivot.</summary>
    public Rect rect;

    /// <summary>Screen pixels for each unit, for fonts with outlines.</summary>
    public float pixelsPerUnit;

    public TextSettings()
    {
        fontSize = 8;
        lineSpacing = 1;
        pixelsPerUnit = 1;
        maxSize = 40;
    }
}
