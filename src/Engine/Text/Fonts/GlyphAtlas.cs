using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// A texture with all letters in use, from all fonts, so that texts share a draw call. It grows when it is full, and is emptied when it
/// can't grow. Texts see by <see cref="Version"/> when they must be built again.
/// </summary>
public sealed class GlyphAtlas
{
    private const int FirstHeight = 512;
    private const int MaxHeight = 4096;
    private const int Gap = 1;
    private const int WhiteSize = 4;

    /// <summary>Transparent white, so that smoothing doesn't darken the edges of letters.</summary>
    private const uint Clear = 0x00FFFFFF;

    /// <summary>
    /// So much is drawn anew in one frame, in pixels. A text with thousands of different letters would make the game stand still, so the
    /// others follow in the next frames.
    /// </summary>
    private const int MaxWorkInFrame = 8_000_000;

    /// <summary>What a letter of any size takes, in pixels.</summary>
    private const int WorkForLetter = 20_000;

    /// <summary>
    /// Texts can have more letters than the texture holds. If it were emptied for each that is missing, all others would be drawn anew in
    /// every frame. So after some times in a row, letters without room are left out until it may be emptied again.
    /// </summary>
    private const int MaxEmptyings = 10;
    private const int FramesForEmptying = 600;

    /// <summary>
    /// The large letters of a level leave so much of the texture to the small ones, and to texts that can't wait. These always get room, and
    /// if it had to be made by emptying the texture, menus would lose their letters for a frame.
    /// </summary>
    private const int RowsForMenus = 256;

    private static int lastVersion;
    private int framesOfEmptyings = MaxEmptyings * FramesForEmptying;
    private bool hasLeftOut;
    private int workInFrame;
    private int shelfX;
    private int shelfY;
    private int shelfHeight;

    public static GlyphAtlas Shared { get; private set; } = new();

    public Texture2D Texture { get; private set; } = new(1024, FirstHeight) { name = "letters" };
    public int Width => Texture.width;
    public int Height => Texture.height;

    /// <summary>Changes when the texture has grown or was emptied, so that texture positions are no longer valid.</summary>
    public int Version { get; private set; } = ++lastVersion;

    /// <summary>
    /// Changes when the atlas was emptied. No two atlases share a number, because fonts are used by several games in one process.
    /// </summary>
    public int Emptied { get; private set; } = ++lastVersion;

    public GlyphAtlas() => Clean();

    public static void ResetStatics() => Shared = new GlyphAtlas();

    /// <summary>The middle of a white spot, for rectangles of one colour.</summary>
    public (float U, float V) White => (Gap + WhiteSize / 2f, Gap + WhiteSize / 2f);

    /// <summary>
    /// True while a text is built that can't wait. Half as much again is kept for such texts, so that others with more letters than the
    /// texture can hold never use up everything.
    /// </summary>
    internal bool isUrgent { get; set; }

    /// <summary>Whether one more letter can be drawn in this frame. Otherwise the texts are built again in the next one.</summary>
    internal bool takesNew => workInFrame < (isUrgent ? MaxWorkInFrame * 3 / 2 : MaxWorkInFrame);

    /// <summary>Lets the letters follow that had to wait for this frame.</summary>
    internal void BeginFrame()
    {
        if (!takesNew)
            Version = ++lastVersion;
        workInFrame = 0;
        framesOfEmptyings = Math.Min(framesOfEmptyings + 1, MaxEmptyings * FramesForEmptying);
        if (hasLeftOut && mayEmpty)
            Empty();
    }

    /// <summary>Makes room for a large letter. False if it must be left out for now.</summary>
    internal bool MakeRoom(int width, int height)
    {
        var y = shelfX + width + Gap > Width ? shelfY + shelfHeight + Gap : shelfY;
        if (isUrgent || y + height + Gap <= MaxHeight - RowsForMenus)
            return true;
        if (mayEmpty)
        {
            Empty();
            return true;
        }
        hasLeftOut = true;
        return false;
    }

    /// <summary>Finds space for an image, and returns its upper left texel.</summary>
    public (int U, int V) Place(int width, int height)
    {
        if (width + 2 * Gap > Width || height + 2 * Gap > MaxHeight)
            throw new ArgumentException($"A glyph of {width} x {height} is too large");
        if (shelfX + width + Gap > Width)
            StartShelf();
        while (shelfY + height + Gap > Height)
        {
            if (Height < MaxHeight)
            {
                Grow();
                continue;
            }
            Empty();
        }
        workInFrame += WorkForLetter + width * height;
        var place = (shelfX, shelfY);
        shelfX += width + Gap;
        shelfHeight = Math.Max(shelfHeight, height);
        return place;
    }

    /// <summary>A row of an image in the atlas, to write into.</summary>
    public Span<uint> Row(int u, int v, int width) => Pixels.Slice(v * Width + u, width);

    private bool mayEmpty => framesOfEmptyings >= FramesForEmptying;

    private Span<uint> Pixels => MemoryMarshal.Cast<byte, uint>(Texture.Pixels.AsSpan());

    private void StartShelf()
    {
        shelfY += shelfHeight + Gap;
        shelfX = Gap;
        shelfHeight = 0;
    }

    private void Grow()
    {
        var old = Pixels;
        Texture = new Texture2D(Width, Height * 2) { name = Texture.name };
        old.CopyTo(Pixels);
        Pixels[old.Length..].Fill(Clear);
        Version = ++lastVersion;
    }

    private void Empty()
    {
        framesOfEmptyings = Math.Max(0, framesOfEmptyings - FramesForEmptying);
        hasLeftOut = false;
        Emptied = Version = ++lastVersion;
        Clean();
    }

    private void Clean()
    {
        Pixels.Fill(Clear);
        shelfX = shelfY = Gap;
        shelfHeight = 0;
        var (u, v) = Place(WhiteSize, WhiteSize);
        for (var y = 0; y < WhiteSize; y++)
            Row(u, v + y, WhiteSize).Fill(0xFFFFFFFF);
        Texture.Apply();
    }
}
