namespace Zomvara.Engine;

/// <summary>What the layout knows about a character of the string. Letters of tags have no width and no glyphs.</summary>
internal struct TextCell
{
    public int FirstGlyph;
    public int GlyphCount;
    public int Run;
    public float Advance;

    /// <summary>The part of the advance that only parts the letter from the next one.</summary>
    public float Gap;
    public float X;
    public float Baseline;
}
