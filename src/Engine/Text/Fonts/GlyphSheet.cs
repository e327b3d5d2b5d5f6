namespace Zomvara.Engine;

/// <summary>The glyph images of one font face for one resolution. They are put into the atlas on first use.</summary>
internal abstract class GlyphSheet(int glyphCount)
{
    /// <summary>Large fonts have tens of thousands of glyphs, of which texts need few, so the table is allocated in pages.</summary>
    private const int PageBits = 7;
    private const int PageSize = 1 << PageBits;

    private struct Slot
    {
        public bool Known;
        public GlyphImage Image;
    }

    private readonly Slot[]?[] pages = new Slot[]?[(glyphCount >> PageBits) + 1];
    private int atlasVersion = GlyphAtlas.Shared.Emptied;

    /// <summary>The positions of letters are multiples of this, so that texels match pixels.</summary>
    public float Step { get; protected init; } = 1;

    public ref readonly GlyphImage this[int glyph]
    {
        get
        {
            if (atlasVersion != GlyphAtlas.Shared.Emptied)
                DropImages();
            ref var slot = ref (pages[glyph >> PageBits] ??= new Slot[PageSize])[glyph & PageSize - 1];
            if (!slot.Known)
            {
                // Until then the slot is an empty image.
                if (canWait && !GlyphAtlas.Shared.takesNew)
                    return ref slot.Image;
                if (Make(glyph) is not { } image)
                    return ref slot.Image;
                // This image may have been the first one in an atlas that was full and got emptied.
                if (atlasVersion != GlyphAtlas.Shared.Emptied)
                    DropImages();
                slot = new Slot { Known = true, Image = image };
            }
            return ref slot.Image;
        }
    }

    /// <summary>True if the letters take so long that others may have to wait for the next frames.</summary>
    protected virtual bool canWait => false;

    /// <summary>Null if there is no room for the letter now.</summary>
    protected abstract GlyphImage? Make(int glyph);

    private void DropImages()
    {
        foreach (var page in pages)
            if (page is not null)
                Array.Clear(page);
        atlasVersion = GlyphAtlas.Shared.Emptied;
    }
}
