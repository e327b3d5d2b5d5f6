namespace Zomvara.Engine;

/// <summary>
/// The image of a glyph: its corners in units, relative to the pen on the baseline (y up), and its texels in the atlas (v down).
/// </summary>
public readonly record struct GlyphImage(float x0, float y0, float x1, float y1, int u, int v, int width, int height)
{
    public bool IsEmpty => width == 0;
}
