using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// One picture with every letter in use, whatever its font, so that texts share a draw call. It grows when it is full and starts anew
/// when it cannot grow; texts notice by <see cref="Version"/> and take their places again.
/// </summary>
public sealed class GlyphAtlas
{
    private const int FirstHeight = 512;
    private const int LargestHeight = 4096;
    private const int Gap = 1;
    private const int WhiteSize = 4;

    /// <summary>White without weight: smoothing at a letter's edge must not darken it.</summary>
    private const uint Clear = 0x00FFFFFF;

    private static int lastVersion;

    private int shelfX;

    private int shelfY;

    private int shelfHeight;

    public static GlyphAtlas Shared { get; private set; } = new();

    public Texture2D Texture { get; private set; } = new(1024, FirstHeight) { name = "letters" };
    public int Width => Texture.width;
    public int Height => Texture.height;

    /// <summary>Changes when places in the picture moved relative to its size or went away.</summary>
    public int Version { get; private set; } = ++lastVersion;

    /// <summary>Changes when all letters were thrown out. No two atlases share a number: fonts outlive a game.</summary>
    public int Emptied { get; private set; } = ++lastVersion;

    public GlyphAtlas() => Clean();

    public static void ResetStatics() => Shared = new GlyphAtlas();

    /// <summary>The middle of a white spot, for quads without a picture.</summary>
    public (float U, float V) White => (Gap + WhiteSize / 2f, Gap + WhiteSize / 2f);

    /// <summary>Finds room for a picture and answers its upper left texel.</summary>
    public (int U, int V) Place(int width, int height)
    {
        if (width + 2 * Gap > Width || height + 2 * Gap > LargestHeight)
            throw new ArgumentException($"A glyph of {width} x {height} is too large");
        if (shelfX + width + Gap > Width)
            StartShelf();
        while (shelfY + height + Gap > Height)
        {
            if (Height < LargestHeight)
            {
                Grow();
                continue;
            }
            Emptied = Version = ++lastVersion;
            Clean();
        }
        var place = (shelfX, shelfY);
        shelfX += width + Gap;
        shelfHeight = Math.Max(shelfHeight, height);
        return place;
    }

    /// <summary>Writes a row of a placed picture.</summary>
    public Span<uint> Row(int u, int v, int width) => Pixels.Slice(v * Width + u, width);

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
