using System.Buffers.Binary;

namespace Zomvara.Engine;

/// <summary>
/// Finds how long an MP3 file plays. Most files tell it in their first frame; in the others, the headers of the frames are counted. The
/// decoder would also remember each frame, and a stranger's file can have many millions.
/// </summary>
internal static class Mp3Length
{
    /// <summary>Longer sounds aren't played to their end, so nobody needs to know more.</summary>
    private const long MaxSeconds = 4000;

    /// <summary>After so many bytes without a frame, the rest of the file is no sound.</summary>
    private const int MaxJunk = 1 << 16;

    private const int HeaderBytes = 4;

    /// <summary>The first frame can have a table after its header and up to 32 other bytes.</summary>
    private const int FirstFrameBytes = 48;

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

    private readonly record struct Frame(int Bytes, int Samples, int Frequency);

    /// <summary>The samples of each channel.</summary>
    /// <param name="start">Where the tag before the sound ends.</param>
    public static long Find(Stream stream, long start)
    {
        Span<byte> head = stackalloc byte[HeaderBytes];
        var (samples, junk, isFirst) = (0L, 0, true);
        for (var at = start; junk < MaxJunk; )
        {
            stream.Position = at;
            if (stream.ReadAtLeast(head, HeaderBytes, throwOnEndOfStream: false) < HeaderBytes)
                break;
            if (ReadHeader(BinaryPrimitives.ReadUInt32BigEndian(head)) is not { } frame)
            {
                at++;
                junk++;
                continue;
            }
            if (isFirst && CountInFirst(stream) is { } told)
            {
                // This frame has no sound. It may not know the number either.
                if (told > 0)
                    return told * frame.Samples;
            }
            else
                samples += frame.Samples;
            isFirst = false;
            junk = 0;
            at += frame.Bytes;
            if (samples > MaxSeconds * frame.Frequency)
                break;
        }
        return samples;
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
        return new Frame(slots * slot, samples, hertz);
    }

    /// <summary>The number of frames that the first one tells; 0 if it has a table without this number, and null if it is sound.</summary>
    private static long? CountInFirst(Stream stream)
    {
        Span<byte> after = stackalloc byte[FirstFrameBytes];
        after = after[..stream.ReadAtLeast(after, after.Length, throwOnEndOfStream: false)];
        var at = after.IndexOf("Xing"u8);
        if (at < 0)
            at = after.IndexOf("Info"u8);
        if (at >= 0 && at + 12 <= after.Length)
            return (after[at + 7] & HasCount) != 0 ? BinaryPrimitives.ReadUInt32BigEndian(after[(at + 8)..]) : 0;
        at = after.IndexOf("VBRI"u8);
        return at >= 0 && at + 18 <= after.Length ? BinaryPrimitives.ReadUInt32BigEndian(after[(at + 14)..]) : null;
    }
}
