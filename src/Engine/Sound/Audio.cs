using System.Collections.Concurrent;
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// The game's sound as a whole: its clock, its pause, its volume, its mixer. The clock tells what is being heard, so a sound that should
/// start at its very sample is asked for a little ahead (50 ms are plenty); what is asked for later starts at once.
/// </summary>
public static class Audio
{
    public const int SampleRate = 48000;

    private static readonly List<AudioNote> notes = [];
    private static readonly List<AudioSource> placed = [];
    private static readonly ConcurrentQueue<string> warnings = new();
    private static readonly float[] spectrumInput = new float[MixDesk.RecentFrames];
    private static MixDesk desk = new(silent: true, notes);
    private static LiveOutput? live;
    private static int gameThread = Environment.CurrentManagedThreadId;
    private static double driven;
    private static double behind;
    private static double pausedAt;
    private static long slipAtPause;
    private static bool paused;
    private static volatile float volume = 1;

    /// <summary>The game's clock in seconds, read once a frame. It stands while the sound is paused, and never goes back.</summary>
    public static double Time { get; private set; }

    /// <summary>The same clock, read now.</summary>
    public static double LiveTime =>
        paused ? pausedAt : Math.Max(Time, Device() - behind + (double)desk.Slip / SampleRate + (live is null ? 0 : Lead));

    /// <summary>
    /// Seconds by which the game's clock runs ahead of the ear on a device: for a game whose players' corrections allow for a slower output.
    /// </summary>
    public static double Lead { get; set; }

    /// <summary>The device's clock, which no pause stops, read once a frame.</summary>
    public static double DeviceTime { get; private set; }

    /// <summary>Driven by the caller: a test, or a song that is rendered to a file.</summary>
    public static bool Offline => live is null;

    public static bool NoDevice => live is not { HasDevice: true };

    /// <summary>Nothing is decoded or mixed: sounds are only noted.</summary>
    public static bool NotesOnly => desk.Silent;

    /// <summary>Every sound that began, in the modes that the caller drives.</summary>
    public static IReadOnlyList<AudioNote> Notes => notes;

    public static AudioMixer Mixer
    {
        get => desk.Mixer;
        set => desk.Mixer = value;
    }

    /// <summary>The loudness of everything.</summary>
    public static float Volume
    {
        get => volume;
        set => volume = float.IsFinite(value) ? Math.Max(value, 0) : 0;
    }

    /// <summary>Stops the game's clock and its sounds, those that ignore the pause excepted.</summary>
    public static bool Paused
    {
        get => paused;
        set
        {
            if (paused == value)
                return;
            var device = Device();
            if (value)
            {
                pausedAt = LiveTime;
                slipAtPause = desk.Slip;
            }
            // Pause and return come equally late to the ear, so both together leave the clock where the sound is.
            else
                behind = device - pausedAt + (double)slipAtPause / SampleRate + (live is null ? 0 : Lead);
            paused = value;
            desk.Orders.Send(
                new SoundOrder
                {
                    Kind = value ? SoundOrderKind.PauseGame : SoundOrderKind.ResumeGame,
                    At = live is null ? desk.DeviceFrames : (long)Math.Round(device * SampleRate) + live.PauseLeadFrames,
                }
            );
        }
    }

    public static void Start(AudioMode mode, IAudioDevice? device = null)
    {
        Stop();
        gameThread = Environment.CurrentManagedThreadId;
        desk = new MixDesk(mode == AudioMode.NotesOnly, mode == AudioMode.Device ? null : notes);
        if (mode != AudioMode.Device)
            return;
        _ = Task.Run(MixDesk.WarmUp);
        // A collection that stops all threads for longer than a buffer would be heard.
        System.Runtime.GCSettings.LatencyMode = System.Runtime.GCLatencyMode.SustainedLowLatency;
        live = new LiveOutput(device ?? new SdlAudioDevice(), desk);
        live.Start();
    }

    /// <summary>Silence, and every clock at 0.</summary>
    public static void Stop()
    {
        live?.Close();
        live = null;
        desk = new MixDesk(silent: true, notes);
        Time = 0;
        DeviceTime = 0;
        driven = 0;
        behind = 0;
        pausedAt = 0;
        paused = false;
        volume = 1;
        Lead = 0;
        notes.Clear();
        placed.Clear();
        AudioListener.Reset();
        warnings.Clear();
    }

    /// <summary>The game loop calls this first in every frame.</summary>
    public static void BeginFrame()
    {
        while (warnings.TryDequeue(out var warning))
            Log.Warning(warning);
        desk.Orders.SendWaiting();
        live?.BeginFrame();
        DeviceTime = Device();
        Time = LiveTime;
        AudioListener.Place(placed);
    }

    /// <summary>Lets time pass where the caller drives it. The samples go nowhere.</summary>
    public static void Advance(double seconds)
    {
        if (live is not null)
            throw new InvalidOperationException("The device drives the sound");
        driven += seconds;
        desk.Orders.SendWaiting();
        desk.Skip(Math.Max(0, (long)Math.Round(driven * SampleRate) - desk.DeviceFrames));
        BeginFrame();
    }

    /// <summary>Renders the next samples into memory; time passes by their length.</summary>
    public static void Render(Span<float> stereo)
    {
        if (live is not null)
            throw new InvalidOperationException("The device drives the sound");
        driven += stereo.Length / 2 / (double)SampleRate;
        desk.Orders.SendWaiting();
        desk.Mix(stereo);
        BeginFrame();
    }

    /// <summary>The newest samples that went out, of the left (0) or the right (1) channel.</summary>
    public static void GetOutputData(float[] samples, int channel) => desk.CopyRecent(samples, channel);

    /// <summary>How loud each pitch is now, from 0 to half the sample rate. The array's length is a power of two.</summary>
    public static void GetSpectrumData(float[] spectrum, int channel = 0)
    {
        var count = Math.Min((int)BitOperations.RoundUpToPowerOf2((uint)spectrum.Length) * 2, spectrumInput.Length);
        var samples = spectrumInput.AsSpan(0, count);
        desk.CopyRecent(samples, channel);
        Spectrum.Measure(samples, spectrum);
    }

    internal static void Send(in SoundOrder order) => desk.Orders.Send(order);

    internal static long GameFrames(double time) => (long)Math.Round(time * SampleRate);

    /// <summary>Sounds in a place of the scene, whose loudness follows the listener.</summary>
    internal static void KeepPlaced(AudioSource source, bool keep)
    {
        placed.Remove(source);
        if (keep)
            placed.Add(source);
    }

    /// <summary>Warns at once on the game's thread, else in its next frame: those who listen to the log may touch the game.</summary>
    internal static void Warn(string text)
    {
        if (Environment.CurrentManagedThreadId == gameThread)
            Log.Warning(text);
        else
            warnings.Enqueue(text);
    }

    private static double Device() => live?.Read() ?? driven;
}
