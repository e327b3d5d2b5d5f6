using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Zomvara.Engine;

/// <summary>
/// The samples of a clip, with 16 bits each, because a level's song as floats would take 100 MB. They are stored in blocks, so that a file
/// can play while the rest of it is still being read. Of a long sound, only some blocks are there at once.
/// </summary>
internal sealed class SampleStore
{
    /// <summary>What a block of a long sound takes at most.</summary>
    public const int MaxSmallBlockBytes = 2 * sizeof(short) << SmallBlockShift;

    private const int BlockShift = 16;

    /// <summary>A long sound has smaller blocks, of a third of a second, so that a jump needs little time.</summary>
    private const int SmallBlockShift = 14;

    /// <summary>
    /// The stored value of a sample of 1. There is space above it, because decoded songs can exceed 1; only the sum of all sounds must not
    /// clip.
    /// </summary>
    private const float FullScale = 16384;

    private readonly int channels;
    private readonly int shift;

    /// <summary>When each block of a long sound was last played, on the clock of <see cref="Environment.TickCount"/>. 0: never.</summary>
    private readonly int[]? playedAt;
    private volatile short[]?[] blocks;
    private int length;
    private int ready;

    public SampleStore(int channels, int length, bool isLong = false)
    {
        this.channels = channels;
        this.length = length;
        shift = isLong ? SmallBlockShift : BlockShift;
        blocks = new short[]?[(length + BlockFrames - 1) >> shift];
        if (!isLong)
            return;
        playedAt = new int[blocks.Length];
        ready = length;
    }

    public int Channels => channels;

    /// <summary>The number of blocks.</summary>
    public int Blocks => (Length + BlockFrames - 1) >> shift;

    /// <summary>For a long sound that plays without a device: reads a missing block at once.</summary>
    public Action<int>? ReadMissing { private get; init; }

    /// <summary>Samples of each channel, including those that are not read yet.</summary>
    public int Length => Volatile.Read(ref length);

    /// <summary>Samples of each channel that are read so far.</summary>
    public int Ready => Volatile.Read(ref ready);

    /// <summary>Fills the whole clip with silence.</summary>
    public void Fill()
    {
        for (var i = 0; i < blocks.Length; i++)
            Block(i);
        Volatile.Write(ref ready, length);
    }

    public void Write(int frame, ReadOnlySpan<float> sample)
    {
        var block = Block(frame >> shift);
        var at = (frame & BlockFrames - 1) * channels;
        // The file has more samples than its header says.
        if (at >= block.Length)
        {
            Array.Resize(ref block, BlockFrames * channels);
            blocks[frame >> shift] = block;
        }
        for (var c = 0; c < channels; c++)
            block[at + c] = Pack(sample[c]);
    }

    public static short Pack(float sample) => (short)Math.Clamp(MathF.Round(sample * FullScale), short.MinValue, short.MaxValue);

    public static float Unpack(short packed) => packed / FullScale;

    public int BlockOf(int frame) => Math.Clamp(frame >> shift, 0, Math.Max(Blocks - 1, 0));

    public int FirstOf(int block) => block << shift;

    public bool Has(int block) => Volatile.Read(ref blocks[block]) is not null;

    /// <summary>Adds a block that is filled, or drops one.</summary>
    public void Put(int block, short[]? samples) => Volatile.Write(ref blocks[block], samples);

    /// <summary>The last block is only as long as needed.</summary>
    public short[] NewBlock(int block) => new short[Math.Clamp(length - (block << shift), 1, BlockFrames) * channels];

    public void MarkPlayed(int block) => Volatile.Write(ref playedAt![block], Environment.TickCount | 1);

    public bool IsPlaying(int block, int milliseconds) =>
        Volatile.Read(ref playedAt![block]) is not 0 and var at && unchecked(Environment.TickCount - at) < milliseconds;

    /// <summary>Marks the samples up to here as readable.</summary>
    public void Publish(int frames)
    {
        if (frames > length)
            Volatile.Write(ref length, frames);
        Volatile.Write(ref ready, frames);
    }

    /// <summary>Must be called after the last sample. It corrects the length.</summary>
    public void End() => Volatile.Write(ref length, Ready);

    /// <summary>Copies interleaved samples from a position on, and returns how many of each channel it copied.</summary>
    public int Read(Span<float> samples, int frame)
    {
        var count = frame < 0 ? 0 : Math.Max(0, Math.Min(samples.Length / channels, Math.Min(Length, Ready) - frame));
        for (var i = 0; i < count; i++)
        {
            if (BlockToPlay(blocks, frame + i >> shift) is not { } block)
                return i;
            for (var c = 0; c < channels; c++)
                samples[i * channels + c] = Unpack(block[(frame + i & BlockFrames - 1) * channels + c]);
        }
        return count;
    }

    /// <summary>
    /// Fills a buffer with stereo samples from any position. In a loop it continues at the start. Outside of the clip, and where it isn't
    /// read yet, the samples are silent.
    /// </summary>
    public void Window(long first, bool loop, Span<float> stereo)
    {
        long total = Length;
        // What is ready comes before the list of blocks: a song that is still being read may get a longer list in between.
        long known = Ready;
        var all = blocks;
        while (!stereo.IsEmpty)
        {
            var at = loop && total > 0 ? (first % total + total) % total : first;
            var piece = stereo.Length / 2;
            if (at >= 0 && at < total && at < known)
            {
                var inBlock = (int)(at & BlockFrames - 1);
                piece = (int)Math.Min(Math.Min(piece, BlockFrames - inBlock), Math.Min(total, known) - at);
                if (BlockToPlay(all, (int)(at >> shift)) is { } block)
                    Unpack(block.AsSpan(inBlock * channels, piece * channels), stereo);
                else
                    stereo[..(piece * 2)].Clear();
            }
            else
            {
                if (at < 0)
                    piece = (int)Math.Min(piece, -at);
                else if (loop)
                    piece = (int)Math.Min(piece, Math.Max(total - at, 1));
                stereo[..(piece * 2)].Clear();
            }
            stereo = stereo[(piece * 2)..];
            first += piece;
        }
    }

    private int BlockFrames => 1 << shift;

    /// <summary>Null while a block of a long sound isn't read.</summary>
    private short[]? BlockToPlay(short[]?[] all, int index)
    {
        if (playedAt is not null)
        {
            MarkPlayed(index);
            if (Audio.Offline && !Has(index))
                ReadMissing?.Invoke(index);
        }
        return Volatile.Read(ref all[index]);
    }

    private short[] Block(int index)
    {
        if (index >= blocks.Length)
        {
            var more = new short[]?[Math.Max(4, blocks.Length * 2)];
            blocks.CopyTo(more, 0);
            blocks = more;
        }
        return blocks[index] ??= NewBlock(index);
    }

    private void Unpack(ReadOnlySpan<short> packed, Span<float> stereo)
    {
        ref var from = ref MemoryMarshal.GetReference(packed);
        ref var to = ref MemoryMarshal.GetReference(stereo);
        var i = 0;
        if (channels == 2)
        {
            for (; i + 8 <= packed.Length; i += 8)
            {
                var (low, high) = Vector128.Widen(Vector128.LoadUnsafe(ref from, (nuint)i));
                (Vector128.ConvertToSingle(low) * (1 / FullScale)).StoreUnsafe(ref to, (nuint)i);
                (Vector128.ConvertToSingle(high) * (1 / FullScale)).StoreUnsafe(ref to, (nuint)i + 4);
            }
            for (; i < packed.Length; i++)
                stereo[i] = Unpack(packed[i]);
            return;
        }
        // A single channel is played on both sides.
        for (; i + 8 <= packed.Length; i += 8)
        {
            var (low, high) = Vector128.Widen(Vector128.LoadUnsafe(ref from, (nuint)i));
            Double(Vector128.ConvertToSingle(low) * (1 / FullScale), ref to, i * 2);
            Double(Vector128.ConvertToSingle(high) * (1 / FullScale), ref to, i * 2 + 8);
        }
        for (; i < packed.Length; i++)
            stereo[i * 2] = stereo[i * 2 + 1] = Unpack(packed[i]);

        static void Double(Vector128<float> four, ref float to, int at)
        {
            Vector128.Shuffle(four, Vector128.Create(0, 0, 1, 1)).StoreUnsafe(ref to, (nuint)at);
            Vector128.Shuffle(four, Vector128.Create(2, 2, 3, 3)).StoreUnsafe(ref to, (nuint)at + 4);
        }
    }
}
