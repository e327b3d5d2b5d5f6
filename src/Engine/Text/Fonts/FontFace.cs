namespace Zomvara.Engine;

/// <summary>A font at one size and style.</summary>
internal abstract class FontFace
{
    public float Ascent { get; protected init; }
    public float Descent { get; protected init; }
    public float LineHeight { get; protected init; }

    /// <summary>The space after each letter, which doesn't count at the end of a line.</summary>
    public float LetterGap { get; protected init; }

    /// <summary>Adds the glyphs of a run from left to right.</summary>
    public abstract void Shape(ReadOnlySpan<char> text, int start, int count, bool rightToLeft, List<ShapedGlyph> into);

    /// <summary>The images of the glyphs for a resolution.</summary>
    public abstract GlyphSheet GetSheet(float pixelsPerUnit);
}
