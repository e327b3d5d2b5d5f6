using NLayer;

namespace Zomvara.Engine;

public sealed class Mp3File : SoundFile
{
    // The shortest frame of 24 bytes holds 1152 samples.
    private const int MaxFramesPerByte = 1152 / 24;

    private readonly Stream stream;
    private readonly MpegFile decoder;

    public Mp3File(Stream stream)
    {
        this.stream = stream;
        CheckTag(stream);
        decoder = new MpegFile(stream);
        Channels = decoder.Channels;
        Frequency = decoder.SampleRate;
        // The decoder counts its length in bytes of decoded floats.
        Frames = Math.Clamp(decoder.Length / sizeof(float) / Math.Max(Channels, 1), 0, stream.Length * MaxFramesPerByte);
    }

    public override int Read(Span<float> samples) => decoder.ReadSamples(samples);

    public override void Dispose()
    {
        decoder.Dispose();
        stream.Dispose();
        base.Dispose();
    }

    /// <summary>The decoder makes room for the whole tag before the sound, even if it claims more bytes than the file has.</summary>
    private static void CheckTag(Stream stream)
    {
        Span<byte> head = stackalloc byte[10];
        var isWhole = stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length;
        stream.Position = 0;
        if (!isWhole || !head.StartsWith("ID3"u8))
            return;
        long length = 0;
        foreach (var sevenBits in head[6..])
            length = length << 7 | sevenBits & 0x7FL;
        if (length > stream.Length)
            throw new InvalidDataException("it ends in its header");
    }
}
