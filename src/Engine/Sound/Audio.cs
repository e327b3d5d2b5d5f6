using System.Collections.Concurrent;
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// The game's sound: its clock, its pause, its volume and its mixer. The clock tells what is being heard now. So a sound that must start at
/// an exact sample has to be scheduled a little ahead (50 ms are enough). A start in the past is a start at once.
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
    private static double drivenTime;
    private static double clockOffset;
    private static double pausedAt;
    private static long slipAtPause;
    private static int pauseLead;
    private static double readAt;
    private static bool paused;
    private static volatile float volume = 1;

    /// <summary>The game's clock in seconds, read once a frame. It stops while the sound is paused, and never goes back.</summary>
    public static double Time { get; private set; }

    /// <summary>The game's clock, read at this moment.</summary>
    public static double LiveTime =>
        paused ? pausedAt : Math.Max(Time, Device() - clockOffset + (double)desk.Slip / SampleRate + (live is null ? 0 : Lead));

    /// <summary>
    /// The game's clock at a moment before it was read in this frame, given as real time. It was never earlier than at the end of a pause.
    /// </summary>
    public static double TimeAt(double realTime) => paused ? Time : Math.Max(pausedAt, Time - Math.Max(0, readAt - realTime));

    /// <summary>
    /// How many seconds the clock is behind where players may expect it, because the device stalls or has just stalled. Usually 0.
    /// </summary>
    public static double Standstill => paused ? 0 : live?.Standstill ?? 0;

    /// <summary>
    /// Seconds by which the game's clock runs ahead of the sound on a device. It is for games whose calibration assumes a slower output.
    /// </summary>
    public static double Lead { get; set; }

    /// <summary>The device's clock, read once a frame. No pause stops it.</summary>
    public static double DeviceTime { get; private set; }

    /// <summary>True when no device plays the sound and the caller drives the clock, as in tests.</summary>
    public static bool Offline => live is null;

    public static bool NoDevice => live is not { HasDevice: true };

    /// <summary>True when nothing is decoded or mixed, and only the starts of sounds are listed.</summary>
    public static bool NotesOnly => desk.Silent;

    /// <summary>All sounds that have begun, in the modes that the caller drives.</summary>
    public static IReadOnlyList<AudioNote> Notes => notes;

    public static AudioMixer Mixer
    {
        get => desk.Mixer;
        set => desk.Mixer = value;
    }

    /// <summary>The volume of all sounds.</summary>
    public static float Volume
    {
        get => volume;
        set => volume = float.IsFinite(value) ? Math.Max(value, 0) : 0;
    }

    /// <summary>Stops the game's clock and all sounds that don't ignore the pause.</summary>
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
                pauseLead = live?.PauseLeadFrames ?? 0;
            }
            // The pause and its end have the same delay, even if a device came or went meanwhile. So after both the clock is where the sound is.
            else
                clockOffset = device - pausedAt + (double)slipAtPause / SampleRate + (live is null ? 0 : Lead);
            paused = value;
            // Players connect their headphones in a pause.
            if (!value)
                live?.TrySoon();
            desk.Orders.Send(
                new SoundOrder
                {
                    Kind = value ? SoundOrderKind.PauseGame : SoundOrderKind.ResumeGame,
                    At = live is null ? desk.DeviceFrames : (long)Math.Round(device * SampleRate) + pauseLead,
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
        // A garbage collection that stops all threads for longer than a buffer lasts would be audible.
        System.Runtime.GCSettings.LatencyMode = System.Runtime.GCLatencyMode.SustainedLowLatency;
        live = new LiveOutput(device ?? new SdlAudioDevice(), desk);
        live.Start();
    }

    /// <summary>Stops all sounds and sets all clocks to 0.</summary>
    public static void Stop()
    {
        live?.Close();
        live = null;
        desk = new MixDesk(silent: true, notes);
        Time = 0;
        DeviceTime = 0;
        drivenTime = 0;
        clockOffset = 0;
        pausedAt = 0;
        paused = false;
        volume = 1;
        Lead = 0;
        notes.Clear();
        placed.Clear();
        AudioListener.Reset();
        warnings.Clear();
    }

    /// <summary>Must be called first in every frame.</summary>
    public static void BeginFrame()
    {
        while (warnings.TryDequeue(out var warning))
            Log.Warning(warning);
        desk.Orders.SendWaiting();
        live?.BeginFrame();
        DeviceTime = Device();
        Time = LiveTime;
        readAt = Engine.Time.realtimeSinceStartup;
        AudioListener.Place(placed);
    }

    /// <summary>Advances the clock in a mode that the caller drives. The samples are dropped.</summary>
    public static void Advance(double seconds)
    {
        if (live is not null)
            throw new InvalidOperationException("The device drives the sound");
        drivenTime += seconds;
        desk.Orders.SendWaiting();
        desk.Skip(Math.Max(0, (long)Math.Round(drivenTime * SampleRate) - desk.DeviceFrames));
        BeginFrame();
    }

    /// <summary>Renders the next samples into memory, and advances the clock by their length.</summary>
    public static void Render(Span<float> stereo)
    {
        if (live is not null)
            throw new InvalidOperationException("The device drives the sound");
        drivenTime += stereo.Length / 2 / (double)SampleRate;
        desk.Orders.SendWaiting();
        desk.Mix(stereo);
        BeginFrame();
    }

    /// <summary>Copies the last samples of the output, from the left (0) or the right (1) channel.</summary>
    public static void GetOutputData(float[] samples, int channel) => desk.CopyRecent(samples, channel);

    /// <summary>
    /// Measures the current strength of each frequency, from 0 to half the sample rate. The array's length must be a power of two.
    /// </summary>
    public static void GetSpectrumData(float[] spectrum, int channel = 0)
    {
        var count = Math.Min((int)BitOperations.RoundUpToPowerOf2((uint)spectrum.Length) * 2, spectrumInput.Length);
        var samples = spectrumInput.AsSpan(0, count);
        desk.CopyRecent(samples, channel);
        Spectrum.Measure(samples, spectrum);
    }

    internal static void Send(in SoundOrder order) => desk.Orders.Send(order);

    internal static long GameFrames(double time) => (long)Math.Round(time * SampleRate);

    /// <summary>Adds or removes a source whose volume depends on its distance from the listener.</summary>
    internal static void SetPlaced(AudioSource source, bool keep)
    {
        placed.Remove(source);
        if (keep)
            placed.Add(source);
    }

    /// <summary>
    /// Logs a warning on the game's thread, because listeners of the log may use the game's objects. From other threads it is delayed to
    /// the next frame.
    /// </summary>
    internal static void Warn(string text)
    {
        if (Environment.CurrentManagedThreadId == gameThread)
            Log.Warning(text);
        else
            warnings.Enqueue(text);
    }

    private static double Device() => live?.Read() ?? drivenTime;
}
