namespace Zomvara.Engine;

/// <summary>
/// A sound: made from samples, read from a file (on a worker, from the first time it is wanted), or fed by a callback while it plays.
/// </summary>
public sealed class AudioClip
{
    internal const int BlockFrames = 1 << BlockShift;
    private const int BlockShift = 16;

    /// <summary>Samples that a streamed clip asks its callback for at a time.</summary>
    internal const int StreamFrames = 1024;

    /// <summary>A small file can hold days of silence, which no memory could.</summary>
    private const int LongestSeconds = 3600;

    private readonly string? path;
    private readonly object loading = new();
    private volatile AudioLoadState state;
    private Task? worker;

    // Always stereo, in blocks, so that a file can play while the rest of it is still being read. The last block may be short.
    private volatile float[]?[] blocks;
    private int frames;
    private int readyFrames;

    private readonly Action<float[]>? reader;
    private readonly Action<int>? positionSetter;
    private readonly float[] streamed = [];
    private bool failedOnce;

    private AudioClip(string name, int frames, int channels, int frequency)
    {
        (Name, this.frames, Channels, Frequency) = (name, frames, channels, frequency);
        blocks = new float[]?[(frames + BlockFrames - 1) >> BlockShift];
    }

    private AudioClip(string name, string path, int frames, int channels, int frequency) : this(name, frames, channels, frequency) =>
        this.path = path;

    private AudioClip(string name, int frames, int channels, int frequency, Action<float[]> reader, Action<int>? positionSetter)
        : this(name, frames, channels, frequency)
    {
        (this.reader, this.positionSetter) = (reader, positionSetter);
        streamed = new float[StreamFrames * channels];
        state = AudioLoadState.Loaded;
    }

    public string Name { get; set; }

    /// <summary>1 or 2; files with more are mixed down.</summary>
    public int Channels { get; }

    /// <summary>Samples a second of each channel.</summary>
    public int Frequency { get; }

    /// <summary>Samples of each channel. Of a file that isn't read yet, what its header tells.</summary>
    public int Samples => Volatile.Read(ref frames);

    /// <summary>Seconds.</summary>
    public float Length => (float)((double)Samples / Frequency);

    public AudioLoadState LoadState => state;

    internal bool IsStream => reader is not null;

    internal int ReadyFrames => Volatile.Read(ref readyFrames);

    public static AudioClip Create(string name, int samples, int channels, int frequency, float[]? data = null)
    {
        CheckForm(samples, channels, frequency);
        var clip = new AudioClip(name, samples, channels, frequency);
        for (var i = 0; i < clip.blocks.Length; i++) clip.blocks[i] = new float[Math.Min(BlockFrames, samples - (i << BlockShift)) * 2];
        clip.readyFrames = samples;
        clip.state = AudioLoadState.Loaded;
        if (data is not null) clip.SetData(data, 0);
        return clip;
    }

    /// <summary>The reader fills a buffer of interleaved samples. It is called on the audio thread, and serves one source at a time.</summary>
    public static AudioClip CreateStreaming(string name, int samples, int channels, int frequency, Action<float[]> reader,
        Action<int>? positionSetter = null)
    {
        CheckForm(samples, channels, frequency);
        return new AudioClip(name, samples, channels, frequency, reader, positionSetter);
    }

    /// <summary>Reads the file's header. A file that is no sound gives one log line and a clip of length 0.</summary>
    public static AudioClip FromFile(string path, string? name = null)
    {
        name ??= Path.GetFileNameWithoutExtension(path);
        try
        {
            using var file = SoundFile.Open(path);
            return new AudioClip(name, path, (int)Math.Min(file.Frames, int.MaxValue / 2), Math.Min(file.Channels, 2), file.Frequency);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Audio.Warn($"The sound \"{Path.GetFileName(path)}\" can't be played: {e.Message}");
            return new AudioClip(name, path, 0, 2, Audio.SampleRate) { state = AudioLoadState.Failed };
        }
    }

    /// <summary>For built content, whose index tells the form of each sound: the file is first touched when it is wanted.</summary>
    public static AudioClip FromIndex(string name, string path, int samples, int channels, int frequency)
    {
        CheckForm(samples, channels, frequency);
        return new AudioClip(name, path, samples, channels, frequency);
    }

    /// <summary>Begins to read the file on a worker. The task ends when all samples are there; it never fails.</summary>
    public Task Load()
    {
        if (path is null || state is AudioLoadState.Loaded or AudioLoadState.Failed) return Task.CompletedTask;
        lock (loading)
        {
            if (worker is null)
            {
                state = AudioLoadState.Loading;
                worker = Task.Run(ReadFile);
            }
            return worker;
        }
    }

    /// <summary>Copies interleaved samples from a position on; false when there are none. Waits for a file that is still being read.</summary>
    public bool GetData(float[] data, int offset)
    {
        Load().Wait();
        return CopyReady(data, offset) > 0;
    }

    /// <summary>Copies what has been read so far and returns how many samples of each channel came. Allowed on the audio thread.</summary>
    public int CopyReady(Span<float> data, int offset)
    {
        if (IsStream || offset < 0) return 0;
        var count = Math.Max(0, Math.Min(data.Length / Channels, Math.Min(Samples, ReadyFrames) - offset));
        for (var i = 0; i < count; i++)
        {
            var (block, at) = Locate(offset + i);
            data[i * Channels] = block[at];
            if (Channels == 2) data[i * 2 + 1] = block[at + 1];
        }
        return count;
    }

    /// <summary>Writes interleaved samples from a position on, wrapping at the end.</summary>
    public bool SetData(float[] data, int offset)
    {
        if (path is not null || IsStream || Samples == 0 || offset < 0) return false;
        for (var i = 0; i < data.Length / Channels; i++)
        {
            var (block, at) = Locate((int)(((long)offset + i) % Samples));
            block[at] = data[i * Channels];
            block[at + 1] = data[i * Channels + Channels - 1];
        }
        return true;
    }

    /// <summary>
    /// Stereo samples from a position on. They come straight from the clip when they lie together there, else gathered in the scratch:
    /// around the clip's ends, over a loop's seam, and as silence where a file isn't read yet.
    /// </summary>
    internal ReadOnlySpan<float> Window(long first, int count, bool loop, float[] scratch)
    {
        var all = blocks;
        var length = Samples;
        if (first >= 0 && first + count <= length && first >> BlockShift == first + count - 1 >> BlockShift
            && first + count <= ReadyFrames && all[(int)(first >> BlockShift)] is { } whole)
            return whole.AsSpan((int)(first & BlockFrames - 1) * 2, count * 2);

        var ready = ReadyFrames;
        for (var done = 0; done < count;)
        {
            var at = first + done;
            // A loop's first sample follows its last; without a loop there is silence before and after.
            if (loop && length > 0) at = (at % length + length) % length;
            var piece = count - done;
            if (at < 0)
            {
                piece = (int)Math.Min(piece, -at);
                scratch.AsSpan(done * 2, piece * 2).Clear();
            }
            else if (at >= length || at >= ready)
            {
                if (loop && at < length) piece = (int)Math.Min(piece, length - at);
                scratch.AsSpan(done * 2, piece * 2).Clear();
            }
            else
            {
                var inBlock = (int)(at & BlockFrames - 1);
                piece = (int)Math.Min(Math.Min(piece, BlockFrames - inBlock), ready - at);
                all[(int)(at >> BlockShift)].AsSpan(inBlock * 2, piece * 2).CopyTo(scratch.AsSpan(done * 2));
            }
            done += piece;
        }
        return scratch.AsSpan(0, count * 2);
    }

    /// <summary>Asks the callback for the next samples and hands them on as stereo.</summary>
    internal int ReadStream(Span<float> stereo)
    {
        // On the audio thread nobody would catch what a callback throws, and the whole program would end.
        try
        {
            reader!(streamed);
        }
        catch (Exception e)
        {
            Array.Clear(streamed);
            if (!failedOnce) Audio.Warn($"The sound \"{Name}\" is silent, because its callback failed: {e.Message}");
            failedOnce = true;
        }
        for (var i = 0; i < StreamFrames; i++)
        {
            stereo[i * 2] = streamed[i * Channels];
            stereo[i * 2 + 1] = streamed[i * Channels + Channels - 1];
        }
        return StreamFrames;
    }

    internal void SetStreamPosition(int position) => positionSetter?.Invoke(position);

    private void ReadFile()
    {
        var position = 0;
        var cutShort = false;
        try
        {
            using var file = SoundFile.Open(path!);
            cutShort = file.CutShort;
            var samples = new float[4096 * file.Channels];
            while (file.Read(samples) is var got and > 0)
            {
                if (position > LongestSeconds * (long)file.Frequency)
                {
                    Audio.Warn($"Of the sound \"{Path.GetFileName(path)}\" only the first hour is played");
                    cutShort = false;
                    break;
                }
                Append(samples, got / file.Channels, file.Channels, ref position);
            }
            if (position == 0) Audio.Warn($"The sound \"{Path.GetFileName(path)}\" can't be played: it holds no samples");
            else if (cutShort) Audio.Warn($"The sound \"{Path.GetFileName(path)}\" ends early: its file is cut short");
        }
        catch (Exception e)
        {
            // Whatever a damaged file does to a decoder: what came before plays, then there is silence.
            Audio.Warn($"The sound \"{Path.GetFileName(path)}\" {(position > 0 ? "ends early" : "can't be played")}: {e.Message}");
        }
        Volatile.Write(ref frames, position);
        state = position > 0 ? AudioLoadState.Loaded : AudioLoadState.Failed;
    }

    private void Append(float[] samples, int count, int channels, ref int position)
    {
        for (var i = 0; i < count; i++, position++)
        {
            var index = position >> BlockShift;
            if (index >= blocks.Length)
            {
                // The header told less than the file holds.
                var more = new float[]?[Math.Max(4, blocks.Length * 2)];
                blocks.CopyTo(more, 0);
                blocks = more;
            }
            // Short sounds get a block of their own length; where the header is wrong, a full one replaces it.
            var wanted = Math.Clamp(Samples - (index << BlockShift), 1, BlockFrames) * 2;
            var at = (position & BlockFrames - 1) * 2;
            var block = blocks[index] ??= new float[wanted];
            if (at >= block.Length)
            {
                Array.Resize(ref block, BlockFrames * 2);
                blocks[index] = block;
            }
            var sample = i * channels;
            if (channels <= 2)
            {
                block[at] = samples[sample];
                block[at + 1] = samples[sample + channels - 1];
            }
            else
            {
                // Left and right, with the centre and the rest in both.
                float rest = 0;
                for (var c = 2; c < channels; c++) rest += samples[sample + c];
                block[at] = samples[sample] + rest * 0.5f;
                block[at + 1] = samples[sample + 1] + rest * 0.5f;
            }
        }
        if (position > Samples) Volatile.Write(ref frames, position);
        Volatile.Write(ref readyFrames, position);
    }

    private (float[] Block, int At) Locate(int frame) => (blocks[frame >> BlockShift]!, (frame & BlockFrames - 1) * 2);

    private static void CheckForm(int samples, int channels, int frequency)
    {
        if (samples < 0 || channels is < 1 or > 2 || frequency < 1)
            throw new ArgumentException($"A clip can't have {samples} samples in {channels} channels at {frequency} a second");
    }
}
