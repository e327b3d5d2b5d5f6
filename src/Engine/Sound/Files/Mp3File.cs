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
        var start = FindStart(stream);
        var length = Mp3Frames.Count(stream, start);
        decoder = new MpegFile(new FrameStream(new Mp3Frames(stream, start)));
        Channels = decoder.Channels;
        Frequency = decoder.SampleRate;
        Frames = Math.Min(length, stream.Length * MaxFramesPerByte);
    }

    public override int Read(Span<float> samples) => decoder.ReadSamples(samples);

    public override void Dispose()
    {
        decoder.Dispose();
        stream.Dispose();
        base.Dispose();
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
    private sealed class FrameStream(Mp3Frames frames) : Stream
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
                if (frames.Next() is not { } frame)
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
