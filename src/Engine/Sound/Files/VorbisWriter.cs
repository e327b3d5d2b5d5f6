using OggVorbisEncoder;

namespace Zomvara.Engine;

/// <summary>
/// Encodes samples to Ogg Vorbis. The same samples always give the same bytes, and decoding gives the same number of samples.
/// </summary>
public static class VorbisWriter
{
    public const float DefaultQuality = .5f;

    private const int Block = 4096;

    private const int StreamNumber = 1;

    /// <summary>Decoders drop the first half block of this encoder, so these samples are encoded before the sound.</summary>
    private const int Lead = 1024;

    /// <param name="sides">The samples of each channel.</param>
    /// <param name="isLoop">True for loops. The start is then encoded as if the end came before it, so that the loop has no seam.</param>
    /// <param name="progress">Called after each block with the finished share, from 0 to 1.</param>
    public static void Write(
        Stream file,
        float[][] sides,
        int frequency,
        float quality = DefaultQuality,
        bool isLoop = false,
        Action<float>? progress = null,
        string? artist = null
    )
    {
        var info = VorbisInfo.InitVariableBitRate(sides.Length, frequency, quality);
        var stream = new OggStream(StreamNumber);
        stream.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        var comments = new Comments();
        if (artist is not null)
            comments.AddTag("ARTIST", artist);
        stream.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(comments));
        stream.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        Flush(force: true);

        var encoder = ProcessingState.Create(info);
        var length = sides[0].Length;
        encoder.WriteData(isLoop && length >= Lead ? [.. sides.Select(s => s[^Lead..])] : [.. sides.Select(_ => new float[Lead])], Lead);
        for (var at = 0; at < length; at += Block)
        {
            encoder.WriteData(sides, Math.Min(Block, length - at), at);
            Drain();
            progress?.Invoke((float)at / length);
        }
        encoder.WriteEndOfStream();
        Drain();
        Flush(force: true);
        progress?.Invoke(1);

        void Drain()
        {
            while (encoder.PacketOut(out var packet))
            {
                stream.PacketIn(packet);
                Flush(force: false);
            }
        }

        void Flush(bool force)
        {
            while (stream.PageOut(out var page, force))
            {
                file.Write(page.Header, 0, page.Header.Length);
                file.Write(page.Body, 0, page.Body.Length);
            }
        }
    }
}
