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
}
