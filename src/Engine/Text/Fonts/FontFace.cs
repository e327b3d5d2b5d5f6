namespace Zomvara.Engine;

/// <summary>A font at one size and style: what layout asks for.</summary>
internal abstract class FontFace
{
    public float Ascent { get; protected init; }
    public float Descent { get; protected init; }
    public float LineHeight { get; protected init; }

    /// <summary>Blank that every letter carries on its right and that does not count at a line's end.</summary>
    public float LetterGap { get; protected init; }

    /// <summary>Adds the glyphs of a run from left to right.</summary>
    public abstract void Shape(ReadOnlySpan<char> text, int start, int count, bool rightToLeft, List<ShapedGlyph> into);

    /// <summary>Where one screen pixel is this part of a unit, the pictures that fit it.</summary>
    public abstract GlyphSheet GetSheet(float pixelsPerUnit);
}
