namespace Zomvara.Engine;

/// <summary>
/// A sound. Its samples are given by code, read from a file (in the background, from its first use), or made by a callback while it plays. Of a
/// file longer than 10 minutes, only the parts that play are in memory.
/// </summary>
public sealed class AudioClip
{
    /// <summary>How many samples a streamed clip requests from its callback at once.</summary>
    internal const int StreamFrames = 1024;

    private const int MaxWholeSeconds = 600;

    /// <summary>The maximum length of a file, because a small one can contain days of silence.</summary>
    private const int MaxSeconds = 3600;

    /// <summary>
    /// A file may have so many seconds more than its header says. Who loads it has decided by the header whether there is memory for it.
    /// </summary>
    private const int MaxUndeclaredSeconds = 60;

    private readonly string? path;
    private readonly object loading = new();
    private volatile AudioLoadState state;
    private volatile bool isGivenUp;
    private Task? worker;
    private readonly SampleStore store;
    private readonly LongSound? longSound;
    private readonly Action<float[]>? reader;
    private readonly Action<int>? positionSetter;
    private readonly float[] streamed = [];
    private bool failedOnce;

    private AudioClip(string name, int frames, int channels, int frequency)
    {
        Name = name;
        Channels = channels;
        Frequency = frequency;
        store = new SampleStore(channels, frames);
    }

    private AudioClip(string name, string path, int frames, int channels, int frequency)
        : this(name, frames, channels, frequency)
    {
        this.path = path;
        if (frames <= MaxWholeSeconds * (long)frequency)
            return;
        store = new SampleStore(channels, frames, isLong: true) { ReadMissing = block => longSound!.Prepare(store!.FirstOf(block)) };
        longSound = new LongSound(path, store);
    }

    private AudioClip(string name, int frames, int channels, int frequency, Action<float[]> reader, Action<int>? positionSetter)
        : this(name, frames, channels, frequency)
    {
        this.reader = reader;
        this.positionSetter = positionSetter;
        streamed = new float[StreamFrames * channels];
        state = AudioLoadState.Loaded;
    }

    public string Name { get; set; }

    /// <summary>1 or 2. Files with more channels are mixed down.</summary>
    public int Channels { get; }

    /// <summary>Samples of each channel in a second.</summary>
    public int Frequency { get; }

    /// <summary>Samples of each channel. Until a file is read, this is what its header tells.</summary>
    public int Samples => store.Length;

    /// <summary>The length in seconds.</summary>
    public float Length => (float)((double)Samples / Frequency);

    /// <summary>How many seconds of its file are read so far.</summary>
    public float ReadyLength => (float)((double)store.Ready / Frequency);

    /// <summary>How much memory the samples take at most.</summary>
    public long MaxBytes => longSound is null ? (long)Samples * Channels * sizeof(short) : LongSound.MaxBytes;

    public AudioLoadState LoadState => state;

    /// <summary>The file is longer than any song, and only its first hour is played.</summary>
    public bool IsCut { get; private set; }

    internal bool IsStream => reader is not null;

    internal int ReadyFrames => store.Ready;

    public static AudioClip Create(string name, int samples, int channels, int frequency, float[]? data = null)
    {
        CheckForm(samples, channels, frequency);
        var clip = new AudioClip(name, samples, channels, frequency);
        clip.store.Fill();
        clip.state = AudioLoadState.Loaded;
        if (data is not null)
            clip.SetData(data, 0);
        return clip;
    }

    /// <summary>
    /// Makes a clip whose callback fills buffers of interleaved samples. It runs on the audio thread, and only one source can play the clip
    /// at a time.
    /// </summary>
    public static AudioClip CreateStreaming(
        string name,
        int samples,
        int channels,
        int frequency,
        Action<float[]> reader,
        Action<int>? positionSetter = null
    )
    {
        CheckForm(samples, channels, frequency);
        return new AudioClip(name, samples, channels, frequency, reader, positionSetter);
    }

    /// <summary>
    /// Makes a clip from a file, of which it reads only the header. If that fails, it logs a warning and returns a clip of length 0.
    /// </summary>
    public static AudioClip FromFile(string path, string? name = null)
    {
        name ??= Path.GetFileNameWithoutExtension(path);
        try
        {
            using var file = SoundFile.Open(path);
            var frames = (int)Math.Min(file.Frames, Math.Min(MaxSeconds * (long)file.Frequency, int.MaxValue / 2));
            var clip = new AudioClip(name, path, frames, Math.Min(file.Channels, 2), file.Frequency) { IsCut = file.Frames > frames };
            // The others are read to their end, and then it is known whether something is missing.
            if (clip.longSound is not null && clip.IsCut)
                WarnOfLength(path, frames / file.Frequency);
            else if (clip.longSound is not null && file.CutShort)
                WarnOfEnd(path);
            return clip;
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Audio.Warn($"The sound \"{Path.GetFileName(path)}\" can't be played: {e.Message}");
            return new AudioClip(name, path, 0, 2, Audio.SampleRate) { state = AudioLoadState.Failed };
        }
    }

    /// <summary>
    /// Does the same beside the game's thread. Before its samples, a file from a stranger can have millions of other parts.
    /// </summary>
    public static Task<AudioClip> Open(string path, string? name = null) => Task.Run(() => FromFile(path, name));

    /// <summary>
    /// Makes a clip from a file whose length and format are known, as for built content. The file is opened on first use.
    /// </summary>
    public static AudioClip FromIndex(string name, string path, int samples, int channels, int frequency)
    {
        CheckForm(samples, channels, frequency);
        return new AudioClip(name, path, samples, channels, frequency);
    }

    /// <summary>
    /// Begins to read the file in the background. The task ends when all samples are read, or the first ones of a long file, and never fails.
    /// </summary>
    public Task Load()
    {
        if (path is null || state is AudioLoadState.Loaded or AudioLoadState.Failed)
            return Task.CompletedTask;
        lock (loading)
        {
            if (worker is null)
            {
                state = AudioLoadState.Loading;
                worker = PendingContent.Arrival(path).ContinueWith(_ => ReadFile(), TaskScheduler.Default);
            }
            return worker;
        }
    }

    /// <summary>
    /// Must be called before a sound begins in the middle of the clip or jumps there. A long file needs some milliseconds for that, and
    /// otherwise they would be missing.
    /// </summary>
    public void Prepare(int frame) => longSound?.Prepare(frame);

    /// <summary>
    /// Ends the reading of a file that nobody needs any more. The clip keeps what was read before, and a long one can go on.
    /// </summary>
    public void StopLoading() => isGivenUp = true;

    /// <summary>
    /// Copies interleaved samples from a position on, or returns false if there are none. It waits until the file is read.
    /// </summary>
    public bool GetData(float[] data, int offset)
    {
        if (longSound is not null)
            return longSound.Copy(data, offset) > 0;
        Load().Wait();
        return CopyReady(data, offset) > 0;
    }

    /// <summary>
    /// Copies the samples that are read so far, and returns how many of each channel it copied. The audio thread may call it.
    /// </summary>
    public int CopyReady(Span<float> data, int offset) => IsStream ? 0 : store.Read(data, offset);

    /// <summary>Writes interleaved samples from a position on. Beyond the end, it continues at the start.</summary>
    public bool SetData(float[] data, int offset)
    {
        if (path is not null || IsStream || Samples == 0 || offset < 0)
            return false;
        for (var i = 0; i < data.Length / Channels; i++)
            store.Write((int)(((long)offset + i) % Samples), data.AsSpan(i * Channels, Channels));
        return true;
    }

    /// <summary>Returns stereo samples from a position on. Before the start and after the end they are silent.</summary>
    internal ReadOnlySpan<float> Window(long first, int count, bool loop, float[] scratch)
    {
        store.Window(first, loop, scratch.AsSpan(0, count * 2));
        return scratch.AsSpan(0, count * 2);
    }

    /// <summary>Requests the next samples from the callback and converts them to stereo.</summary>
    internal int ReadStream(Span<float> stereo)
    {
        // An exception that leaves the audio thread would end the program.
        try
        {
            reader!(streamed);
        }
        catch (Exception e)
        {
            Array.Clear(streamed);
            if (!failedOnce)
                Audio.Warn($"The sound \"{Name}\" is silent, because its callback failed: {e.Message}");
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
        if (longSound is not null)
        {
            longSound.Open();
            state = Samples > 0 ? AudioLoadState.Loaded : AudioLoadState.Failed;
            return;
        }
        var position = 0;
        var cutShort = false;
        try
        {
            using var file = SoundFile.Open(path!);
            cutShort = file.CutShort;
            var samples = new float[4096 * file.Channels];
            var most = Math.Min(
                MaxSeconds * (long)Math.Min(file.Frequency, Audio.SampleRate),
                2L * Samples + MaxUndeclaredSeconds * (long)file.Frequency
            );
            while (!isGivenUp && file.Read(samples) is var got and > 0)
            {
                if (position > most)
                {
                    WarnOfLength(path!, position / file.Frequency);
                    cutShort = false;
                    break;
                }
                position = Append(samples, got / file.Channels, file.Channels, position);
            }
            if (position == 0 && !isGivenUp)
                Audio.Warn($"The sound \"{Path.GetFileName(path)}\" can't be played: it holds no samples");
            else if (cutShort)
                WarnOfEnd(path!);
        }
        catch (Exception e)
        {
            // A damaged file can cause any exception in a decoder. What was read before it is played.
            Audio.Warn($"The sound \"{Path.GetFileName(path)}\" {(position > 0 ? "ends early" : "can't be played")}: {e.Message}");
        }
        store.End();
        state = position > 0 ? AudioLoadState.Loaded : AudioLoadState.Failed;
    }

    private static void WarnOfLength(string path, int seconds) =>
        Audio.Warn($"Of the sound \"{Path.GetFileName(path)}\" only the first {seconds} seconds are played");

    private static void WarnOfEnd(string path) => Audio.Warn($"The sound \"{Path.GetFileName(path)}\" ends early: its file is cut short");

    private int Append(float[] samples, int count, int channels, int position)
    {
        for (var i = 0; i < count; i++)
        {
            var sample = samples.AsSpan(i * channels, channels);
            SoundFile.MixDown(sample);
            store.Write(position++, sample);
        }
        store.Publish(position);
        return position;
    }

    private static void CheckForm(int samples, int channels, int frequency)
    {
        if (samples < 0 || channels is < 1 or > 2 || frequency < 1)
            throw new ArgumentException($"A clip can't have {samples} samples in {channels} channels at {frequency} a second");
    }
}
