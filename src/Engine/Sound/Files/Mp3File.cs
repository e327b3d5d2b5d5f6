using NLayer;

namespace Zomvara.Engine;

public sealed class Mp3File : SoundFile
{
    // The shortest frame of 24 bytes holds 1152 samples.
    private const int MaxFramesPerByte = 1152 / 24;

    /// <summary>Frames need bytes and the end of the sound of those before. The shortest ones need 24 of them.</summary>
    private const int FramesToWarmUp = 32;
    private const int FramesBetweenPlaces = 64;

    private readonly Stream stream;
    private readonly int samplesPerFrame;
    private readonly List<long> places = [];
    private readonly Mp3Frames scout;
    private int scouted;
    private long samplesOfStart;
    private MpegFile decoder;

    public Mp3File(Stream stream)
    {
        this.stream = stream;
        var start = FindStart(stream);
        var length = Mp3Frames.Count(stream, start);
        samplesPerFrame = new Mp3Frames(stream, start).Next()?.Samples ?? 0;
        scout = new Mp3Frames(stream, start);
        decoder = new MpegFile(new FrameStream(new Mp3Frames(stream, start), int.MaxValue));
        Channels = decoder.Channels;
        Frequency = decoder.SampleRate;
        Frames = Math.Min(length, stream.Length * MaxFramesPerByte);
    }

    public override int Read(Span<float> samples) => decoder.ReadSamples(samples);

    /// <summary>
    /// The decoder makes less of the first frames that it gets, depending on what they need. So it gets them twice, and the first time its
    /// samples are counted.
    /// </summary>
    public override void GoTo(long frame)
    {
        if (samplesOfStart == 0)
            samplesOfStart = SamplesOf(0, FramesToWarmUp);
        var after = frame - samplesOfStart;
        var from = (int)Math.Max(after / samplesPerFrame, 0);
        var left = after < 0 ? frame : SamplesOf(from, FramesToWarmUp) + after % samplesPerFrame;
        decoder.Dispose();
        decoder = new MpegFile(new FrameStream(FramesFrom(from), int.MaxValue));
        Skip(decoder, left);
    }

    public override void Dispose()
    {
        decoder.Dispose();
        stream.Dispose();
        base.Dispose();
    }

    private long SamplesOf(int from, int count)
    {
        using var part = new MpegFile(new FrameStream(FramesFrom(from), count));
        return Skip(part, long.MaxValue);
    }

    /// <summary>Reads so many samples of each channel, or all that there are, and returns their number.</summary>
    private long Skip(MpegFile from, long most)
    {
        var samples = new float[samplesPerFrame * Channels];
        long skipped = 0;
        while (skipped < most)
        {
            var got = from.ReadSamples(samples.AsSpan(0, (int)Math.Min(most - skipped, samplesPerFrame) * Channels)) / Channels;
            if (got == 0)
                break;
            skipped += got;
        }
        return skipped;
    }

    private Mp3Frames FramesFrom(int number)
    {
        while (places.Count <= number / FramesBetweenPlaces && scout.Next() is { } frame)
            if (scouted++ % FramesBetweenPlaces == 0)
                places.Add(frame.At);
        var known = Math.Min(number / FramesBetweenPlaces, places.Count - 1);
        var frames = new Mp3Frames(stream, places[known]);
        for (var i = known * FramesBetweenPlaces; i < number && frames.Next() is not null; i++) { }
        return frames;
    }

    /// <summary>Finds the end of the tags before the sound. They can hold pictures of any size.</summary>
    private static long FindStart(Stream stream)
    {
        Span<byte> head = stackalloc byte[10];
        for (long start = 0; ; )
        {
            stream.Position = start;
            var isWhole = stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length;
            if (!isWhole || !head.StartsWith("ID3"u8))
                return start;
            long length = 0;
            foreach (var sevenBits in head[6..])
                length = length << 7 | sevenBits & 0x7FL;
            start += head.Length + length;
            if (start > stream.Length)
                throw new InvalidDataException("it ends in its header");
        }
    }

    /// <summary>
    /// The frames of a file without what lies between them. From a stream in which it could go back, the decoder would first read the whole
    /// file, and remember each frame.
    /// </summary>
    private sealed class FrameStream(Mp3Frames frames, int most) : Stream
    {
        private long at;
        private int left;

        public override bool CanRead => true;
        public override bool CanSeek => false;
        public override bool CanWrite => false;
        public override long Length => throw new NotSupportedException();

        public override long Position
        {
            get => at;
            set => throw new NotSupportedException();
        }

        public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));

        public override int Read(Span<byte> buffer)
        {
            if (left == 0)
            {
                if (most-- <= 0 || frames.Next() is not { } frame)
                    return 0;
                (at, left) = (frame.At, frame.Bytes);
            }
            var count = frames.Read(at, buffer[..Math.Min(buffer.Length, left)]);
            at += count;
            left -= count;
            return count;
        }

        public override void Flush() { }

        public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();

        public override void SetLength(long value) => throw new NotSupportedException();

        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    }
}
