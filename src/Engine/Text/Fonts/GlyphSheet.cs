namespace Zomvara.Engine;

/// <summary>The pictures of one face for one resolution, put into the atlas when first asked for.</summary>
internal abstract class GlyphSheet(int glyphCount)
{
    private readonly GlyphImage[] images = new GlyphImage[glyphCount];
    private readonly bool[] known = new bool[glyphCount];
    private int atlasVersion = GlyphAtlas.Shared.Emptied;

    /// <summary>Pens stand on multiples of this, so that texels meet pixels.</summary>
    public float Step { get; protected init; } = 1;

    public ref readonly GlyphImage this[int glyph]
    {
        get
        {
            if (atlasVersion != GlyphAtlas.Shared.Emptied) Forget();
            if (!known[glyph])
            {
                var image = Make(glyph);
                // Making it may have emptied a full atlas: this picture is the first of the new one.
                if (atlasVersion != GlyphAtlas.Shared.Emptied) Forget();
                images[glyph] = image;
                known[glyph] = true;
            }
            return ref images[glyph];
        }
    }

    protected abstract GlyphImage Make(int glyph);

    private void Forget()
    {
        Array.Clear(known);
        atlasVersion = GlyphAtlas.Shared.Emptied;
    }
}
