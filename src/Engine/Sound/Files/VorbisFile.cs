using System.Buffers.Binary;
using NVorbis;

namespace Zomvara.Engine;

/// <summary>
/// Reads Ogg Vorbis files. The header is read without the decoder, so that finding the length of a song takes only two small reads.
/// </summary>
public sealed class VorbisFile : SoundFile
{
    private const int IdentificationHeader = 58;

    // The longest block of 8192 samples gives 4096 new ones; a packet takes a byte, and another in its page's table.
    private const int MaxFramesPerByte = 4096 / 2;

    private readonly Stream stream;
    private readonly OggPackets packets;
    private StreamDecoder? decoder;
    private long position;

    public VorbisFile(Stream stream)
    {
        this.stream = stream;
        packets = new OggPackets(stream);
        Span<byte> head = stackalloc byte[IdentificationHeader];
        if (stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length || !head[..4].SequenceEqual("OggS"u8))
            throw new InvalidDataException("it is no Ogg file");
        if (!head.Slice(28, 7).SequenceEqual("\u0001vorbis"u8))
            throw new InvalidDataException("it is an Ogg file, but not of Vorbis sound");
        Channels = head[39];
        Frequency = BinaryPrimitives.ReadInt32LittleEndian(head[40..]);
        Frames = Math.Clamp(LastPosition(out var isEnd), 0, stream.Length * MaxFramesPerByte);
        CutShort = !isEnd;
        stream.Position = 0;
    }

    public override int Read(Span<float> samples)
    {
        decoder ??= NewDecoder();
        var most = stream.Length * MaxFramesPerByte;
        if (position >= most)
            return 0;
        var frames = decoder.Read(samples, 0, samples.Length - samples.Length % Channels) / Channels;
        // The last block is longer than the rest of the song.
        frames = (int)Math.Clamp((packets.End ?? most) - position, 0, frames);
        position += frames;
        return frames * Channels;
    }

    public override void GoTo(long frame)
    {
        decoder ??= NewDecoder();
        position = frame;
        try
        {
            decoder.SeekTo(frame);
        }
        catch (Exception e) when (e is InvalidOperationException or NotSupportedException)
        {
            // The song has no packet for this moment, so the next read finds its end.
        }
    }

    public override void Dispose()
    {
        decoder?.Dispose();
        stream.Dispose();
        base.Dispose();
    }

    private StreamDecoder NewDecoder() => new(new VorbisPackets(packets)) { ClipSamples = false };

    /// <summary>
    /// Finds the length of the song. Each page has the number of samples up to its end, so the last page has that of the whole song.
    /// </summary>
    private long LastPosition(out bool isEnd)
    {
        isEnd = false;
        var tail = new byte[(int)Math.Min(stream.Length, 2 * OggPackets.MaxPage)];
        stream.Position = stream.Length - tail.Length;
        stream.ReadExactly(tail);
        for (var end = tail.Length; end > 0; )
        {
            var at = tail.AsSpan(0, end).LastIndexOf("OggS"u8);
            if (at < 0)
                return 0;
            // One of the flags marks the last page.
            if (at + 5 < end)
                isEnd |= (tail[at + 5] & 4) != 0;
            // A page in which no packet ends has the position -1.
            if (at + 14 <= tail.Length && BinaryPrimitives.ReadInt64LittleEndian(tail.AsSpan(at + 6)) is > 0 and var position)
                return position;
            end = at;
        }
        return 0;
    }
}
