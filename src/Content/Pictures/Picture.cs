/*
 * Keeps an image as an array of pixels, row by row, with tools to load, combine and measure it and
 * to write it as PNG. Load decodes through SkiaSharp, but ToPng encodes by itself: it counts the
 * colours, chooses between a colour table and full pixels, and lets Encode lay out the rows and
 * Chunk wrap each section with its length and checksum.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using SkiaSharp;

namespace Zomvara.Content;

/// <summary>Pixels with straight alpha: red in the lowest byte, alpha in the highest.</summary>
public sealed class Picture(int width, int height)
{
    public int Width => width;
    public int Height => height;
    public uint[] Pixels { get; } = new uint[width * height];

    public static Picture Load(Source source, string path)
    {
        using var data = SKData.CreateCopy(source.Bytes(path));
        using var codec = SKCodec.Create(data) ?? throw new ContentError(path, 0, "this is no picture");
        // Asks the codec for this layout whatever the file has, since the rest of the class reads
        // alpha from the top byte and expects colours not multiplied by it.
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var picture = new Picture(info.Width, info.Height);
        unsafe
        {
            fixed (uint* pixels = picture.Pixels)
                if (codec.GetPixels(info, (nint)pixels) != SKCodecResult.Success)
                    throw new ContentError(path, 0, "the picture is broken");
        }
        return picture;
    }

    public void Put(Picture other, int x, int y)
    {
        // Replaces pixels, clear ones included, and doesn't blend. The other picture must fit
        // inside: a row that passes the right side would go on in the next row.
        for (var row = 0; row < other.Height; row++)
            Array.Copy(other.Pixels, row * other.Width, Pixels, (y + row) * width + x, other.Width);
    }

    /// <summary>The picture with its outermost pixels repeated on each side.</summary>
    public Picture WithEdges()
    {
        // Clamping maps the new border to the nearest old pixel: for a width of 2, columns 0 to 3
        // read 0, 0, 1, 1.
        var larger = new Picture(width + 2, height + 2);
        for (var y = 0; y < larger.Height; y++)
        for (var x = 0; x < larger.Width; x++)
            larger.Pixels[y * larger.Width + x] = Pixels[Math.Clamp(y - 1, 0, height - 1) * width + Math.Clamp(x - 1, 0, width - 1)];
        return larger;
    }

    /// <summary>
    /// The widths of the clear borders, less a pixel each: a scaled picture also shows what is beside its last pixel. None for a picture
    /// that is all clear.
    /// </summary>
    public (int Left, int Top, int Right, int Bottom) ClearBorders()
    {
        var (left, top, right, bottom) = (width, height, width, height);
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                if (Pixels[y * width + x] >> 24 == 0)
                    continue;
                (left, right) = (Math.Min(left, x), Math.Min(right, width - 1 - x));
                (top, bottom) = (Math.Min(top, y), height - 1 - y);
            }
        }
        // If left was never lowered, no pixel was visible. Otherwise, with visible columns 3 to 6
        // in a width of 10, both sides have 3 clear columns and the result is 2 and 2.
        return left == width ? default : (Math.Max(0, left - 1), Math.Max(0, top - 1), Math.Max(0, right - 1), Math.Max(0, bottom - 1));
    }

    /// <summary>With up to 256 colours as numbers of a table: small on the disk and quick to read.</summary>
    public byte[] ToPng()
    {
        // Clear pixels share entry 0 whatever colour they hide, which leaves room for 255 visible
        // colours. One more, and the picture is written with four bytes per pixel.
        var table = new Dictionary<uint, byte> { [0] = 0 };
        foreach (var color in Pixels)
        {
            var seen = color >> 24 == 0 ? 0 : color;
            if (!table.ContainsKey(seen))
            {
                if (table.Count == 256)
                    return Encode(6, 4, null, null);
                table.Add(seen, (byte)table.Count);
            }
        }
        // The rows store the numbers given above, so the keys must come out in the order they were
        // added. Removing an entry from the table would endanger that.
        return Encode(3, 1, table, [.. table.Keys]);
    }

    private byte[] Encode(byte type, int size, Dictionary<uint, byte>? table, uint[]? colors)
    {
        // Each row begins with a byte for its filter: 3 by 2 pixels of 4 bytes take 2 * (1 + 12) =
        // 26 bytes.
        var rows = new byte[height * (1 + width * size)];
        var at = 0;
        for (var y = 0; y < height; y++)
        {
            at++; // no filter: flat areas pack best as they are
            for (var x = 0; x < width; x++, at += size)
            {
                var color = Pixels[y * width + x];
                // Red is the lowest byte, so little-endian order writes red, green, blue, alpha,
                // as PNG wants it. Its header and chunk numbers are big-endian.
                if (table is null)
                    BinaryPrimitives.WriteUInt32LittleEndian(rows.AsSpan(at), color);
                else
                    rows[at] = color >> 24 == 0 ? (byte)0 : table[color];
            }
        }

        using var png = new MemoryStream();
        png.Write([0x89, (byte)'P', (byte)'N', (byte)'G', 13, 10, 26, 10]);
        // The last three bytes stay 0: standard compression, standard filtering and no
        // interlacing.
        var head = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(head, width);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), height);
        head[8] = 8;
        head[9] = type;
        Chunk(png, "IHDR", head);
        if (colors is not null)
        {
            Chunk(png, "PLTE", [.. colors.SelectMany(c => new[] { (byte)c, (byte)(c >> 8), (byte)(c >> 16) })]);
            Chunk(png, "tRNS", [.. colors.Select(c => (byte)(c >> 24))]);
        }
        // The inner using closes the zlib stream before the bytes are taken, as its end is only
        // written then; leaveOpen keeps the memory stream usable.
        using var packed = new MemoryStream();
        using (var zlib = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            zlib.Write(rows);
        Chunk(png, "IDAT", packed.ToArray());
        Chunk(png, "IEND", []);
        return png.ToArray();
    }

    private static void Chunk(Stream to, string name, byte[] data)
    {
        // The 12 extra bytes are length, name and checksum, 4 each. The checksum covers name and
        // data but not the length.
        var whole = new byte[data.Length + 12];
        BinaryPrimitives.WriteInt32BigEndian(whole, data.Length);
        for (var i = 0; i < 4; i++)
            whole[4 + i] = (byte)name[i];
        data.CopyTo(whole, 8);
        BinaryPrimitives.WriteUInt32BigEndian(whole.AsSpan(data.Length + 8), Crc(whole.AsSpan(4, data.Length + 4)));
        to.Write(whole);
    }

    private static uint Crc(ReadOnlySpan<byte> data)
    {
        var crc = uint.MaxValue;
        foreach (var b in data)
            crc = CrcTable[(byte)(crc ^ b)] ^ crc >> 8;
        return ~crc;
    }

    private static readonly uint[] CrcTable =
    [
        .. Enumerable
            .Range(0, 256)
            .Select(n =>
            {
                // Runs one byte value through the eight steps of the common CRC-32. For 128, seven
                // shifts leave 1 and the eighth step gives 0xEDB88320.
                var c = (uint)n;
                for (var k = 0; k < 8; k++)
                    c = (c & 1) != 0 ? 0xEDB88320 ^ c >> 1 : c >> 1;
                return c;
            }),
    ];
}
