namespace Zomvara.Engine;

/// <summary>The pictures of one face for one resolution, put into the atlas when first asked for.</summary>
internal abstract class GlyphSheet(int glyphCount)
{
    /// <summary>Large fonts have tens of thousands of glyphs, of which a text needs few: room is made in pages.</summary>
    private const int PageBits = 7;
    private const int PageSize = 1 << PageBits;

    private struct Slot
    {
        public bool Known;
        public GlyphImage Image;
    }

    private readonly Slot[]?[] pages = new Slot[]?[(glyphCount >> PageBits) + 1];
    private int atlasVersion = GlyphAtlas.Shared.Emptied;

    /// <summary>Pens stand on multiples of this, so that texels meet pixels.</summary>
    public float Step { get; protected init; } = 1;

    public ref readonly GlyphImage this[int glyph]
    {
        get
        {
            if (atlasVersion != GlyphAtlas.Shared.Emptied)
                Forget();
            ref var slot = ref (pages[glyph >> PageBits] ??= new Slot[PageSize])[glyph & PageSize - 1];
            if (!slot.Known)
            {
                var image = Make(glyph);
                // Making it may have emptied a full atlas: this picture is the first of the new one.
                if (atlasVersion != GlyphAtlas.Shared.Emptied)
                    Forget();
                slot = new Slot { Known = true, Image = image };
            }
            return ref slot.Image;
        }
    }

    protected abstract GlyphImage Make(int glyph);

    private void Forget()
    {
        foreach (var page in pages)
            if (page is not null)
                Array.Clear(page);
        atlasVersion = GlyphAtlas.Shared.Emptied;
    }
}
