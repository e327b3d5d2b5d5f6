using System.Buffers.Binary;

namespace Zomvara.Engine;

/// <summary>
/// Finds the frames of an MP3 file one after the other, and how long they play. What lies between them is left out: tags, pictures and
/// damage, in which the decoder would see frames of another kind, or none, and give up.
/// </summary>
internal sealed class Mp3Frames(Stream file, long start)
{
    /// <summary>Where a frame lies in the file, and what it holds.</summary>
    public readonly record struct Frame(long At, int Bytes, int Samples, int Frequency);

    /// <summary>Longer sounds aren't played to their end, so nobody needs to know more.</summary>
    private const long MaxSeconds = 4000;

    /// <summary>After so many bytes without a frame, the rest of the file is no sound.</summary>
    private const int MaxJunk = 1 << 20;

    private const int HeaderBytes = 4;

    /// <summary>Version, layer and frequency. All frames of a file have the same.</summary>
    private const uint KindBits = 0xFFFE0C00;

    /// <summary>The first frame can have a table after its header and up to 34 other bytes.</summary>
    private const int FirstFrameBytes = 56;

    private const int HasCount = 1;

    // In thousands of bits a second
    private static readonly int[] layer1 = [32, 64, 96, 128, 160, 192, 224, 256, 288, 320, 352, 384, 416, 448];
    private static readonly int[] layer2 = [32, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320, 384];
    private static readonly int[] layer3 = [32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];
    private static readonly int[] lowLayer1 = [32, 48, 56, 64, 80, 96, 112, 128, 144, 160, 176, 192, 224, 256];
    private static readonly int[] lowOthers = [8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160];
    private static readonly int[] frequencies = [44100, 48000, 32000];

    /// <summary>By the version's number: 3 is the usual one, and the others have lower frequencies. There is no version 1.</summary>
    private static readonly int[] divisors = [4, 0, 2, 1];

    private readonly byte[] buffer = new byte[1 << 14];
    private long bufferAt;
    private int buffered;
    private long at = start;
    private uint kind;

    /// <summary>The samples of each channel in a file. Most files tell them in their first frame; in the others, the frames are counted.</summary>
    /// <param name="start">Where the tags before the sound end.</param>
    public static long Count(Stream file, long start)
    {
        var frames = new Mp3Frames(file, start);
        if (frames.Next() is not { } first)
            return 0;
        var told = frames.CountIn(first);
        if (told > 0)
            return told.Value * first.Samples;
        // A frame with a table has no sound.
        long samples = told is null ? first.Samples : 0;
        while (samples <= MaxSeconds * first.Frequency && frames.Next() is { } frame)
            samples += frame.Samples;
        return samples;
    }

    /// <summary>The next frame, or null at the end of the sound.</summary>
    public Frame? Next()
    {
        for (var junk = 0; junk < MaxJunk; )
        {
            var seen = Look(at);
            if (seen.Length < HeaderBytes)
                return null;
            var header = BinaryPrimitives.ReadUInt32BigEndian(seen);
            if (ReadHeader(header) is { } frame && IsOfThisFile(header, at + frame.Bytes, junk > 0))
            {
                kind = header & KindBits;
                at += frame.Bytes;
                return frame with { At = at - frame.Bytes };
            }
            // The look at the next frame may have filled the buffer anew.
            seen = Look(at);
            var next = seen[1..].IndexOf((byte)0xFF);
            var skipped = next < 0 ? seen.Length : next + 1;
            at += skipped;
            junk += skipped;
        }
        return null;
    }

    /// <summary>Copies bytes of a frame, some of those that the search for it has read. There may be fewer than asked.</summary>
    public int Read(long place, Span<byte> into)
    {
        var seen = Look(place);
        var count = Math.Min(seen.Length, into.Length);
        seen[..count].CopyTo(into);
        return count;
    }

    /// <summary>Any bytes can look like a header. So the first frame, and the first one after junk, must have another one behind it.</summary>
    private bool IsOfThisFile(uint header, long end, bool isAfterJunk)
    {
        if (kind != 0 && (header & KindBits) != kind)
            return false;
        if (kind != 0 && !isAfterJunk)
            return true;
        var after = Look(end);
        return after.Length < HeaderBytes || (BinaryPrimitives.ReadUInt32BigEndian(after) & KindBits) == (header & KindBits);
    }

    /// <summary>The bytes from a place on, at least those of a header. Fewer are left at the end of the file.</summary>
    private ReadOnlySpan<byte> Look(long place)
    {
        if (place < bufferAt || place + FirstFrameBytes > bufferAt + buffered)
        {
            file.Position = bufferAt = place;
            buffered = file.ReadAtLeast(buffer, buffer.Length, throwOnEndOfStream: false);
        }
        return buffer.AsSpan((int)(place - bufferAt)..buffered);
    }

    private static Frame? ReadHeader(uint head)
    {
        var version = (int)(head >> 19 & 3);
        var layer = 4 - (int)(head >> 17 & 3);
        var rate = (int)(head >> 12 & 15) - 1;
        var frequency = (int)(head >> 10 & 3);
        if (head >> 21 != 0x7FF || version == 1 || layer == 4 || rate is < 0 or > 13 || frequency == 3)
            return null;
        var isLow = version != 3;
        var rates = (layer, isLow) switch
        {
            (1, false) => layer1,
            (2, false) => layer2,
            (3, false) => layer3,
            (1, true) => lowLayer1,
            _ => lowOthers,
        };
        var hertz = frequencies[frequency] / divisors[version];
        var samples = layer switch
        {
            1 => 384,
            3 when isLow => 576,
            _ => 1152,
        };
        var slot = layer == 1 ? 4 : 1;
        var slots = samples / 8 / slot * rates[rate] * 1000 / hertz + (int)(head >> 9 & 1);
        return new Frame(0, slots * slot, samples, hertz);
    }

    /// <summary>The number of frames that the first one tells; 0 if it has a table without this number, and null if it is sound.</summary>
    private long? CountIn(Frame first)
    {
        var after = Look(first.At);
        after = after[HeaderBytes..Math.Min(after.Length, FirstFrameBytes)];
        var table = after.IndexOf("Xing"u8);
        if (table < 0)
            table = after.IndexOf("Info"u8);
        if (table >= 0 && table + 12 <= after.Length)
            return (after[table + 7] & HasCount) != 0 ? BinaryPrimitives.ReadUInt32BigEndian(after[(table + 8)..]) : 0;
        table = after.IndexOf("VBRI"u8);
        return table >= 0 && table + 18 <= after.Length ? BinaryPrimitives.ReadUInt32BigEndian(after[(table + 14)..]) : null;
    }
}
