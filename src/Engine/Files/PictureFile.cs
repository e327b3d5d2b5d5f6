using System.Buffers.Binary;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Zomvara.Engine;

/// <summary>Reads PNG, JPEG and GIF files from the game or from players. Of a GIF it reads the first frame.</summary>
public static class PictureFile
{
    /// <summary>Files with a larger width or height are refused before they are decoded.</summary>
    public const int MaxSide = 16384;

    /// <summary>Pictures with more pixels than a square of this side are refused too.</summary>
    public const int LargestSquare = 8192;

    private const long MaxPixels = (long)LargestSquare * LargestSquare;

    /// <summary>Larger files are refused before they are read.</summary>
    private const long MaxFileBytes = 128L << 20;

    /// <summary>A picture's size stands in the first part of its file. Before it, photos can have profiles and smaller copies of themselves.</summary>
    private const long MaxStartBytes = 16L << 20;

    private const int PngChecksumBytes = 4;

    /// <summary>Each part of a PNG file begins with its length and four letters.</summary>
    private const int PngHeadBytes = 8;

    private static readonly byte[] pngSignature = [0x89, .. "PNG\r\n\x1a\n"u8];
    private static readonly byte[] jpegSignature = [0xFF, 0xD8];

    /// <summary>Reads the size now, and the pixels on first use. A broken file is logged and gives the stand-in.</summary>
    public static Texture2D Load(string file, string? name = null) => Find(file, name) ?? StandIn(name ?? file);

    /// <summary>Loads a file like <see cref="Load"/>, but returns null for a broken one.</summary>
    public static Texture2D? Find(string file, string? name = null) => Find(file, name, out _);

    /// <param name="isDamaged">False for a file that couldn't be opened: another program may hold it, and let go of it soon.</param>
    public static Texture2D? Find(string file, string? name, out bool isDamaged)
    {
        isDamaged = false;
        try
        {
            using var codec = Open(file, onlySize: true);
            var (width, height) = UprightSize(codec);
            return new Texture2D(width, height, () => ReadPixels(file, out _, out _))
            {
                name = name ?? Path.GetFileNameWithoutExtension(file),
            };
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            isDamaged = e is InvalidDataException;
            Log.Error($"The picture {Path.GetFileName(file)} cannot be read: {e.Message}");
            return null;
        }
    }

    /// <summary>
    /// Reads all pixels, with straight (not premultiplied) colours. Throws an InvalidDataException that says what is wrong.
    /// </summary>
    /// <param name="maxPixels">A picture that has more is refused before it is decoded.</param>
    public static unsafe byte[] ReadPixels(string file, out int width, out int height, long maxPixels = MaxPixels)
    {
        using var codec = Open(file, maxPixels: maxPixels);
        (width, height) = UprightSize(codec);
        var pixels = new byte[width * height * 4];
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        fixed (byte* p = pixels)
        {
            var result = codec.GetPixels(info, (nint)p);
            // An incomplete download still shows its first rows.
            if (result == SKCodecResult.IncompleteInput && pixels.AsSpan().ContainsAnyExcept((byte)0))
                Log.Warning($"The picture {Path.GetFileName(file)} ends too early");
            else if (result != SKCodecResult.Success)
                throw new InvalidDataException($"its pixels are damaged ({result})");
        }
        return codec.EncodedOrigin == SKEncodedOrigin.TopLeft ? pixels : Turn(pixels, info.Width, info.Height, codec.EncodedOrigin);
    }

    private static (int Width, int Height) UprightSize(SKCodec codec) =>
        codec.EncodedOrigin >= SKEncodedOrigin.LeftTop ? (codec.Info.Height, codec.Info.Width) : (codec.Info.Width, codec.Info.Height);

    /// <summary>Cameras store a photo as they were held, and say which of its corners is the upper left one.</summary>
    private static byte[] Turn(byte[] stored, int width, int height, SKEncodedOrigin origin)
    {
        var isSideways = origin >= SKEncodedOrigin.LeftTop;
        var fromRight =
            origin is SKEncodedOrigin.TopRight or SKEncodedOrigin.BottomRight or SKEncodedOrigin.RightBottom or SKEncodedOrigin.LeftBottom;
        var fromBelow =
            origin is SKEncodedOrigin.BottomRight or SKEncodedOrigin.BottomLeft or SKEncodedOrigin.RightTop or SKEncodedOrigin.RightBottom;
        var turned = new byte[stored.Length];
        var from = MemoryMarshal.Cast<byte, uint>(stored.AsSpan());
        var to = MemoryMarshal.Cast<byte, uint>(turned.AsSpan());
        var (wide, high) = isSideways ? (height, width) : (width, height);
        for (var y = 0; y < high; y++)
        for (var x = 0; x < wide; x++)
        {
            var (column, row) = isSideways ? (y, x) : (x, y);
            to[y * wide + x] = from[(fromBelow ? height - 1 - row : row) * width + (fromRight ? width - 1 - column : column)];
        }
        return turned;
    }

    public static unsafe byte[] EncodePng(byte[] pixels, int width, int height)
    {
        fixed (byte* p = pixels)
        {
            using var map = new SKPixmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)p);
            using var data = map.Encode(SKEncodedImageFormat.Png, 100);
            return data!.ToArray();
        }
    }

    /// <summary>A chequered texture in pink and black, shown in place of a missing one so that it gets noticed.</summary>
    public static Texture2D StandIn(string name)
    {
        var texture = new Texture2D(16, 16) { name = name };
        for (var y = 0; y < 16; y++)
        for (var x = 0; x < 16; x++)
            texture.SetPixel(x, y, (x / 4 + y / 4) % 2 == 0 ? Color.Rgb(0xf45aa5) : Color.Rgb(0x2a1240));
        return texture;
    }

    private static SKCodec Open(string path, bool onlySize = false, long maxPixels = MaxPixels)
    {
        using var file = File.OpenRead(path);
        if (file.Length is > MaxFileBytes and var bytes)
            throw new InvalidDataException($"a file of {bytes >> 20} MB is too large for a picture");
        var codec = SKCodec.Create(Read(file, onlySize), out var result) ?? throw new InvalidDataException($"it is no picture ({result})");
        var (w, h) = (codec.Info.Width, codec.Info.Height);
        if (w is > 0 and <= MaxSide && h is > 0 and <= MaxSide && (long)w * h <= maxPixels)
            return codec;
        codec.Dispose();
        throw new InvalidDataException($"its size of {w} x {h} is too large");
    }

    /// <summary>
    /// Reads what the decoder needs. Comments and profiles are left out: from a few kilobytes of them, the decoder would make gigabytes before
    /// it tells the size.
    /// </summary>
    private static MemoryStream Read(FileStream file, bool onlySize)
    {
        var end = onlySize ? Math.Min(file.Length, MaxStartBytes) : file.Length;
        var read = new MemoryStream(onlySize ? 0 : (int)end);
        var head = Take(pngSignature.Length);
        // An icon can contain several PNG files.
        if (head is [0, ..])
            throw new InvalidDataException("it is no picture");
        if (!head.SequenceEqual(pngSignature))
        {
            Take(end);
            if (read.GetBuffer().AsSpan(0, (int)read.Length) is var whole && whole.StartsWith(jpegSignature))
                read.SetLength(LeaveOutComments(whole));
        }
        else
            while (file.Position < end)
            {
                head = Take(PngHeadBytes);
                if (head.Length < PngHeadBytes)
                    break;
                var left = BinaryPrimitives.ReadUInt32BigEndian(head) + (long)PngChecksumBytes;
                var name = head[4..];
                if (onlySize && name.SequenceEqual("IDAT"u8))
                    break;
                // What every decoder needs begins with a capital letter. The other one has the transparent colours.
                if (char.IsAsciiLetterUpper((char)name[0]) || name.SequenceEqual("tRNS"u8))
                {
                    Take(left);
                    continue;
                }
                read.SetLength(read.Length - PngHeadBytes);
                file.Position += left;
            }
        read.Position = 0;
        return read;

        Span<byte> Take(long count)
        {
            var start = (int)read.Length;
            read.SetLength(start + Math.Clamp(end - file.Position, 0, count));
            var taken = read.GetBuffer().AsSpan(start, (int)read.Length - start);
            file.ReadExactly(taken);
            return taken;
        }
    }

    /// <summary>Moves what the decoder needs of a JPEG file to its front, and returns the length of that.</summary>
    private static int LeaveOutComments(Span<byte> jpeg)
    {
        const int headBytes = 4;
        var length = 0;
        var knowsOrigin = false;
        for (var at = jpegSignature.Length; at < jpeg.Length; )
        {
            var part = FindJpegPart(jpeg, at);
            var end = jpeg.Length;
            if (part + headBytes <= end)
                end = Math.Min(end, part + 2 + BinaryPrimitives.ReadUInt16BigEndian(jpeg[(part + 2)..]));
            // Programs write what they like into these parts. Only the first and the last one say how colours are stored.
            var isComment = part < end && jpeg[part + 1] is > 0xE0 and < 0xEE or 0xEF or 0xFE;
            // The first one of these says how the camera was held.
            if (isComment && !knowsOrigin && part + headBytes <= end && jpeg[(part + headBytes)..end].StartsWith("Exif\0"u8))
                (knowsOrigin, isComment) = (true, false);
            var kept = jpeg[(length == 0 ? 0 : at)..(isComment ? part : end)];
            kept.CopyTo(jpeg[length..]);
            length += kept.Length;
            at = end;
        }
        return length;
    }

    /// <summary>
    /// Finds the next part, which begins with 255 and its kind. Before it there can be pixels, in which 255 stands before some other numbers.
    /// </summary>
    private static int FindJpegPart(ReadOnlySpan<byte> jpeg, int from)
    {
        while (jpeg[from..].IndexOf((byte)0xFF) is >= 0 and var mark && from + mark + 1 < jpeg.Length)
        {
            from += mark + 1;
            if (jpeg[from] is not (0 or 1 or 0xFF or >= 0xD0 and <= 0xD7))
                return from - 1;
        }
        return jpeg.Length;
    }
}
