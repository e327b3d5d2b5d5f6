/*
 * Walks through the chunks of a sound file until the format and the place of the samples are
 * known, and then hands out those samples as floats. OpenWav and OpenAiff do the walking with
 * NextChunk, and pass what they find to the one constructor, which works out the length and goes
 * to the first sample. From then on Read fills a byte buffer from the stream and Decode turns each
 * sample into a float. The stream's position and bytesLeft belong together: Read moves both on,
 * and GoTo sets both anew.
 */
using System.Buffers.Binary;
using System.Text;

namespace Zomvara.Engine;

/// <summary>Reads WAV and AIFF files, which hold uncompressed samples.</summary>
public sealed class PcmFile : SoundFile
{
    private enum Coding
    {
        Unsigned,
        Signed,
        Float,
    }

    private readonly Stream stream;
    private readonly Coding coding;
    private readonly int bytesPerSample;
    private readonly bool bigEndian;
    private readonly byte[] buffer = new byte[1 << 14];
    private readonly long start;
    /// <summary>
    /// Counts down to the end of the samples, so that Read doesn't take the chunks behind them for
    /// sound. After GoTo it is a multiple of a whole frame.
    /// </summary>
    private long bytesLeft;

    private PcmFile(Stream stream, int channels, int frequency, Coding coding, int bits, bool bigEndian, long start, long claimed)
    {
        this.stream = stream;
        this.coding = coding;
        this.bigEndian = bigEndian;
        this.start = start;
        // Rounded up to whole bytes: 12 bits take 2 bytes, and 20 bits take 3.
        bytesPerSample = (bits + 7) / 8;
        // Decode collects whole numbers in an int, so they can have 4 bytes at most. Floats exist
        // only in the two widths that it can read.
        if (
            bytesPerSample is < 1 or > 8
            || coding == Coding.Float && bits is not (32 or 64)
            || coding != Coding.Float && bytesPerSample > 4
        )
            throw new InvalidDataException($"samples of {bits} bits are unknown");
        Channels = channels;
        Frequency = frequency;
        // Programs that write to a pipe set the size to 0 or to its maximum. The samples then go on to the end of the file.
        var available = stream.Length - start;
        // The limit lies below the maximum because OpenAiff has already taken 8 off: 0xFFFFFFFF
        // arrives here as 0xFFFFFFF7.
        var unknown = claimed is 0 or >= 0xFFFFFF00;
        bytesLeft = unknown ? available : Math.Min(claimed, available);
        CutShort = !unknown && claimed > available;
        // Both divisions round down, so an incomplete last frame is dropped: 1003 bytes of 16-bit
        // stereo give 250 frames, and GoTo then sets bytesLeft to 1000. A header with 0 channels
        // must not divide by zero here; SoundFile.Open rejects it afterwards.
        Frames = bytesLeft / bytesPerSample / Math.Max(channels, 1);
        GoTo(0);
    }

    /// <summary>
    /// The stream must be at its beginning. The format has to come before the samples, because the
    /// first "data" chunk ends the search.
    /// </summary>
    public static PcmFile OpenWav(Stream stream)
    {
        var head = ReadExactly(stream, 12);
        if (Name(head, 0) != "RIFF" || Name(head, 8) != "WAVE")
            throw new InvalidDataException("it is no WAV file");
        byte[]? format = null;
        while (NextChunk(stream, bigEndian: false, out var name, out var size, out var start))
        {
            if (name == "fmt ")
                format = ReadExactly(stream, (int)Math.Min(size, 40));
            if (name == "data")
            {
                if (format is null || format.Length < 16)
                    throw new InvalidDataException("it doesn't say how its samples are written");
                int code = BinaryPrimitives.ReadUInt16LittleEndian(format);
                // In the "extensible" format, the real code is at the start of the long identifier.
                if (code == 0xFFFE && format.Length >= 26)
                    code = BinaryPrimitives.ReadUInt16LittleEndian(format.AsSpan(24));
                int bits = BinaryPrimitives.ReadUInt16LittleEndian(format.AsSpan(14));
                var coding = code switch
                {
                    1 => bits <= 8 ? Coding.Unsigned : Coding.Signed,
                    3 => Coding.Float,
                    _ => throw new InvalidDataException($"its samples are written in a way that the game can't read (code {code})"),
                };
                return new PcmFile(
                    stream,
                    BinaryPrimitives.ReadUInt16LittleEndian(format.AsSpan(2)),
                    BinaryPrimitives.ReadInt32LittleEndian(format.AsSpan(4)),
                    coding,
                    bits,
                    bigEndian: false,
                    start,
                    size
                );
            }
            // Chunks begin at even distances: one of 5 bytes at 20 is followed by a filler byte,
            // and the next begins at 26. The place is counted from the chunk's start because its
            // format may have been read in part. At the stream's end, NextChunk finds no header
            // and the loop stops.
            stream.Position = Math.Min(stream.Length, start + size + (size & 1));
        }
        throw new InvalidDataException("it has no samples");
    }

    /// <summary>
    /// Format and samples may come in either order here, so both are remembered, and the file is
    /// made as soon as the second one is found.
    /// </summary>
    public static PcmFile OpenAiff(Stream stream)
    {
        var head = ReadExactly(stream, 12);
        if (Name(head, 0) != "FORM" || Name(head, 8) is not ("AIFF" or "AIFC"))
            throw new InvalidDataException("it is no AIFF file");
        byte[]? format = null;
        long samples = 0;
        long samplesSize = 0;
        while (NextChunk(stream, bigEndian: true, out var name, out var size, out var start))
        {
            if (name == "COMM")
                format = ReadExactly(stream, (int)Math.Min(size, 22));
            // Before the samples are 8 bytes with an offset and a block size.
            if (name == "SSND")
            {
                samples = start + 8;
                samplesSize = Math.Max(size - 8, 0);
            }
            if (format is { Length: >= 18 } && samples > 0)
            {
                // A format of only 18 bytes names no coding, and its samples are then signed with
                // the highest byte first.
                var kind = format.Length >= 22 ? Name(format, 18) : "NONE";
                var bits = BinaryPrimitives.ReadInt16BigEndian(format.AsSpan(6));
                var (coding, bigEndian) = kind switch
                {
                    "NONE" or "twos" or "in24" or "in32" => (Coding.Signed, true),
                    "sowt" => (Coding.Signed, false),
                    "raw " => (Coding.Unsigned, true),
                    "fl32" or "FL32" or "fl64" or "FL64" => (Coding.Float, true),
                    _ => throw new InvalidDataException($"its samples are written in a way that the game can't read ({kind})"),
                };
                return new PcmFile(
                    stream,
                    BinaryPrimitives.ReadInt16BigEndian(format),
                    ReadExtended(format.AsSpan(8)),
                    coding,
                    bits,
                    bigEndian,
                    samples,
                    samplesSize
                );
            }
            stream.Position = Math.Min(stream.Length, start + size + (size & 1));
        }
        throw new InvalidDataException("it has no samples");
    }

    /// <summary>
    /// Counts single samples, not frames. It can return fewer than asked for, when bytesLeft or the
    /// stream runs out.
    /// </summary>
    public override int Read(Span<float> samples)
    {
        var done = 0;
        while (done < samples.Length && bytesLeft > 0)
        {
            // Only whole samples are asked for: with 3 bytes each, the buffer takes 5461 of them,
            // or 16383 bytes.
            var wanted = (int)Math.Min(bytesLeft, Math.Min(buffer.Length / bytesPerSample, samples.Length - done) * (long)bytesPerSample);
            var got = stream.ReadAtLeast(buffer.AsSpan(0, wanted), wanted, throwOnEndOfStream: false) / bytesPerSample;
            if (got == 0)
                break;
            for (var i = 0; i < got; i++)
                samples[done + i] = Decode(buffer.AsSpan(i * bytesPerSample, bytesPerSample));
            done += got;
            bytesLeft -= got * bytesPerSample;
        }
        return done;
    }

    /// <summary>
    /// For 16-bit stereo, frame 100 lies 400 bytes after the start. From the last frame on,
    /// bytesLeft becomes 0, and Read returns 0.
    /// </summary>
    public override void GoTo(long frame)
    {
        var bytesPerFrame = (long)bytesPerSample * Channels;
        bytesLeft = Math.Max(Frames - frame, 0) * bytesPerFrame;
        stream.Position = start + frame * bytesPerFrame;
    }

    public override void Dispose()
    {
        stream.Dispose();
        base.Dispose();
    }

    private float Decode(ReadOnlySpan<byte> b)
    {
        if (coding == Coding.Float)
        {
            var value = (b.Length, bigEndian) switch
            {
                (4, false) => BinaryPrimitives.ReadSingleLittleEndian(b),
                (4, true) => BinaryPrimitives.ReadSingleBigEndian(b),
                (_, false) => (float)BinaryPrimitives.ReadDoubleLittleEndian(b),
                _ => (float)BinaryPrimitives.ReadDoubleBigEndian(b),
            };
            // Infinite or undefined values become silence, as they would spoil every sum they
            // enter, such as that of MixDown.
            return float.IsFinite(value) ? value : 0;
        }
        // 0 becomes -1, 128 becomes 0, and 255 becomes about 0.992.
        if (coding == Coding.Unsigned)
            return (b[0] - 128) / 128f;
        var whole = 0;
        // The bytes are shifted to the top of the number, so that the sign is right for every width.
        for (var i = 0; i < b.Length; i++)
            whole |= b[bigEndian ? i : b.Length - 1 - i] << (24 - 8 * i);
        // The little-endian bytes 00 40 become 0x40000000, and so 0.5.
        return whole / 2147483648f;
    }

    /// <summary>
    /// Leaves the stream at the chunk's content, and the caller has to move it to the next chunk.
    /// The size is as the file claims it, and may reach past the end.
    /// </summary>
    private static bool NextChunk(Stream stream, bool bigEndian, out string name, out long size, out long start)
    {
        Span<byte> head = stackalloc byte[8];
        name = "";
        size = 0;
        start = 0;
        if (stream.ReadAtLeast(head, 8, throwOnEndOfStream: false) < 8)
            return false;
        name = Encoding.Latin1.GetString(head[..4]);
        size = bigEndian ? BinaryPrimitives.ReadUInt32BigEndian(head[4..]) : BinaryPrimitives.ReadUInt32LittleEndian(head[4..]);
        start = stream.Position;
        return true;
    }

    private static byte[] ReadExactly(Stream stream, int count)
    {
        var bytes = new byte[count];
        if (stream.ReadAtLeast(bytes, count, throwOnEndOfStream: false) < count)
            throw new InvalidDataException("it ends in its header");
        return bytes;
    }

    private static string Name(byte[] bytes, int at) => Encoding.Latin1.GetString(bytes, at, 4);

    /// <summary>Reads the sample rate of AIFF files, a floating-point number of 80 bits.</summary>
    private static int ReadExtended(ReadOnlySpan<byte> b)
    {
        // The fraction is read as a whole number, hence the 63 besides the exponent's bias. For
        // 44100 the exponent is 16398, which leaves -48, and 0xAC44 in the top 16 bits comes down
        // to 44100.
        var exponent = (BinaryPrimitives.ReadUInt16BigEndian(b) & 0x7FFF) - 16383 - 63;
        var value = BinaryPrimitives.ReadUInt64BigEndian(b[2..]) * Math.Pow(2, exponent);
        // A rate that doesn't fit becomes 0, which SoundFile.Open rejects.
        return value is > 0 and < int.MaxValue ? (int)Math.Round(value) : 0;
    }
}
