namespace Zomvara.Engine;

/// <summary>
/// Reads a long sound only around the moments that play, because an hour of it would take 700 MB. It runs in the background and stays some
/// seconds ahead.
/// </summary>
internal sealed class LongSound(string path, SampleStore store)
{
    /// <summary>At most so much of each long sound is in memory.</summary>
    public const long MaxBytes = (MaxBlocks + 1) * (long)SampleStore.MaxSmallBlockBytes;

    private const int MaxBlocks = 160;

    /// <summary>How many blocks after one that plays are read. They last 10 seconds.</summary>
    private const int BlocksAhead = 32;

    /// <summary>After a jump, so many blocks are read at once. Meanwhile the background goes on with the next ones.</summary>
    private const int BlocksAtOnce = 2;

    /// <summary>The background reads one block at a time, because a sound that begins or jumps meanwhile waits for it.</summary>
    private const int MillisecondsBetweenBlocks = 10;

    /// <summary>A block that was played within this time still counts as playing.</summary>
    private const int RecentMilliseconds = 1000;

    private readonly Lock reading = new();
    private readonly Queue<int> kept = new();
    private readonly SoundCursor toCopy = new(path);
    private SoundCursor toPlay = new(path);
    private bool isFollowing;

    /// <summary>Checks how long the sound is, and reads its beginning.</summary>
    public void Open()
    {
        // Another cursor measures, because the sound may begin meanwhile. It then knows the way to each place.
        var cursor = new SoundCursor(path);
        var length = cursor.Measure(store.Length);
        lock (reading)
        {
            store.Publish(length);
            store.End();
            toPlay.Close();
            toPlay = cursor;
        }
        Prepare(0);
    }

    /// <summary>Reads the blocks from this sample on, if they are missing, so that a sound which begins here has no gap.</summary>
    public void Prepare(int frame)
    {
        lock (reading)
        {
            var first = store.BlockOf(frame);
            store.MarkPlayed(first);
            for (var i = first; i < Math.Min(first + BlocksAtOnce, store.Blocks); i++)
                Read(i, isForced: true);
            if (isFollowing)
                return;
            isFollowing = true;
            _ = Follow(new WeakReference<LongSound>(this));
        }
    }

    /// <summary>Copies interleaved samples, which don't have to be in memory. Fast from start to end, and exact from any place.</summary>
    public int Copy(Span<float> samples, int frame)
    {
        var channels = store.Channels;
        var count = frame < 0 ? 0 : Math.Clamp(store.Length - frame, 0, samples.Length / channels);
        var packed = new short[count * channels];
        lock (toCopy)
        {
            toCopy.Read(frame, packed, channels);
            if (frame + count >= store.Length)
                toCopy.Close();
        }
        for (var i = 0; i < packed.Length; i++)
            samples[i] = SampleStore.Unpack(packed[i]);
        return count;
    }

    /// <summary>Ends by itself when nobody has this sound any more.</summary>
    private static async Task Follow(WeakReference<LongSound> sound)
    {
        while (ReadAhead(sound))
            await Task.Delay(MillisecondsBetweenBlocks).ConfigureAwait(false);
    }

    private static bool ReadAhead(WeakReference<LongSound> sound)
    {
        if (!sound.TryGetTarget(out var alive))
            return false;
        alive.ReadMostUrgent();
        return true;
    }

    private void ReadMostUrgent()
    {
        lock (reading)
        {
            var urgent = -1;
            var distance = BlocksAhead + 1;
            for (var playing = 0; playing < store.Blocks; playing++)
            {
                if (!store.IsPlaying(playing, RecentMilliseconds))
                    continue;
                var missing = 0;
                // After the end comes the start, for those that loop.
                while (missing < distance && store.Has((playing + missing) % store.Blocks))
                    missing++;
                if (missing < distance)
                    (urgent, distance) = ((playing + missing) % store.Blocks, missing);
            }
            if (urgent >= 0)
                Read(urgent, isForced: false);
        }
    }

    /// <param name="isForced">When too many places of the sound play at once, this block is read all the same.</param>
    private void Read(int block, bool isForced)
    {
        if (store.Has(block) || kept.Count >= MaxBlocks && !DropOne(isForced))
            return;
        var samples = store.NewBlock(block);
        toPlay.Read(store.FirstOf(block), samples, store.Channels);
        store.Put(block, samples);
        kept.Enqueue(block);
    }

    /// <summary>Drops the oldest block that isn't needed soon. If there is none, it drops the oldest one or returns false.</summary>
    private bool DropOne(bool isForced)
    {
        for (var tries = kept.Count; tries > 0; tries--)
        {
            var block = kept.Dequeue();
            var isNeeded = false;
            for (var before = 0; before <= BlocksAhead && !isNeeded; before++)
                isNeeded = store.IsPlaying((block - before + store.Blocks) % store.Blocks, RecentMilliseconds);
            if (!isNeeded)
            {
                store.Put(block, null);
                return true;
            }
            kept.Enqueue(block);
        }
        if (isForced)
            store.Put(kept.Dequeue(), null);
        return isForced;
    }
}
