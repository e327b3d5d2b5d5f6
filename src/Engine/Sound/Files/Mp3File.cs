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
        var length = Mp3Length.Find(stream, FindStart(stream));
        stream.Position = 0;
        decoder = new MpegFile(new OneWayStream(stream));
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

    /// <summary>
    /// Finds the end of the tag before the sound. The decoder makes room for the whole tag, even if it claims more bytes than the file has.
    /// </summary>
    private static long FindStart(Stream stream)
    {
        Span<byte> head = stackalloc byte[10];
        var isWhole = stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length;
        if (!isWhole || !head.StartsWith("ID3"u8))
            return 0;
        long length = 0;
        foreach (var sevenBits in head[6..])
            length = length << 7 | sevenBits & 0x7FL;
        if (length > stream.Length)
            throw new InvalidDataException("it ends in its header");
        return head.Length + length;
    }

    /// <summary>From a stream in which it could go back, the decoder would first read the whole file, and remember each of its frames.</summary>
    private sealed class OneWayStream(Stream file) : Stream
    {
        public override bool CanRead => true;
        public override bool CanSeek => false;
        public override bool CanWrite => false;
        public override long Length => throw new NotSupportedException();

        public override long Position
        {
            get => file.Position;
            set => throw new NotSupportedException();
        }

        public override int Read(byte[] buffer, int offset, int count) => file.Read(buffer, offset, count);

        public override int Read(Span<byte> buffer) => file.Read(buffer);

        public override void Flush() { }

        public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();

        public override void SetLength(long value) => throw new NotSupportedException();

        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    }
}
