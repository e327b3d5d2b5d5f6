namespace Zomvara.Engine;

/// <summary>
/// Plays the sound on a device, and keeps the clock in step with what is heard. Without a device, the computer's clock takes over, the
/// game's thread advances the mixer, and the device is tried again every few seconds.
/// </summary>
internal sealed class LiveOutput(IAudioDevice device, MixDesk desk)
{
    private const double SilentSeconds = 0.5;

    /// <summary>Some sound servers take the first buffer at once, and the next one only after their hardware has started.</summary>
    private const double StartSeconds = 3;
    private const int StartBuffers = 20;
    private const double RetrySeconds = 2;
    private const int LogSize = 1 << 10;

    private readonly OutputClock clock = new();
    private readonly (double Wall, long Frames)[] taken = new (double, long)[LogSize];
    private long takenWritten;
    private long takenRead;
    private double lastTaken;
    private double lastFrame;
    private double silence;
    private double nextTry;
    private double heard;
    private bool troubled;
    private bool failed;

    public bool HasDevice { get; private set; }

    /// <summary>
    /// Samples between the request to pause and the pause. By then, the device has taken all buffers that were mixed before.
    /// </summary>
    public int PauseLeadFrames => HasDevice ? 4 * device.BufferFrames : 0;

    public void Start()
    {
        clock.Restart(device.Now, 0);
        TryOpen();
    }

    public void Close() => device.Dispose();

    /// <summary>Seconds of sound that have been heard so far on the device. Never goes back.</summary>
    public double Read()
    {
        if (!HasDevice)
            return heard = Math.Max(heard, clock.SoundAt(device.Now));
        while (takenRead < Volatile.Read(ref takenWritten))
        {
            var (wall, frames) = taken[takenRead & LogSize - 1];
            clock.BufferTaken(wall, (double)frames / Audio.SampleRate);
            Volatile.Write(ref takenRead, takenRead + 1);
        }
        // A device that has stopped can't have played samples that it never took.
        return heard = Math.Max(heard, Math.Min(clock.SoundAt(device.Now) - BufferSeconds, (double)desk.DeviceFrames / Audio.SampleRate));
    }

    public void BeginFrame()
    {
        var now = device.Now;
        Read();
        if (HasDevice)
        {
            // Long frames count only in part, because a computer that slept or loaded a level hasn't lost its device.
            silence = Volatile.Read(ref lastTaken) > lastFrame ? 0 : silence + Math.Min(now - lastFrame, 0.1);
            lastFrame = now;
            if (silence > (takenRead < StartBuffers ? StartSeconds : SilentSeconds))
                CloseLostDevice();
            return;
        }
        // Sounds advance without a device too, so that they are at the right position when one is connected.
        desk.CatchUp(Math.Max(0, (long)(heard * Audio.SampleRate) - desk.DeviceFrames));
        if (now >= nextTry)
            TryOpen();
    }

    /// <summary>The length of a buffer. While one is played, the next one is requested.</summary>
    private double BufferSeconds => (double)device.BufferFrames / Audio.SampleRate;

    private void TryOpen()
    {
        // From here on the device's thread owns the mixer.
        takenRead = takenWritten = 0;
        lastFrame = device.Now;
        silence = 0;
        HasDevice = device.TryOpen(Pull, out var reason);
        if (HasDevice)
        {
            clock.Restart(lastFrame, heard + BufferSeconds);
            if (troubled)
                Engine.Log.Info("Sound is back");
            troubled = false;
            return;
        }
        nextTry = device.Now + RetrySeconds;
        if (!troubled)
            Engine.Log.Warning($"There is no sound device, so the game plays in silence until there is one: {reason}");
        troubled = true;
    }

    private void CloseLostDevice()
    {
        device.Close();
        HasDevice = false;
        clock.Restart(device.Now, heard);
        nextTry = device.Now + RetrySeconds;
        Engine.Log.Warning("The sound device has stopped; the game plays in silence until there is one again");
        troubled = true;
    }

    private void Pull(Span<float> stereo)
    {
        // If the game's thread is busy for long, the log is full and the clock misses a few entries.
        var now = device.Now;
        Volatile.Write(ref lastTaken, now);
        if (takenWritten - Volatile.Read(ref takenRead) < LogSize)
        {
            taken[takenWritten & LogSize - 1] = (now, desk.DeviceFrames);
            Volatile.Write(ref takenWritten, takenWritten + 1);
        }
        try
        {
            desk.Mix(stereo);
        }
        catch (Exception e)
        {
            // An exception that leaves this thread would end the program.
            stereo.Clear();
            if (!failed)
                Audio.Warn($"The sound mixer failed: {e}");
            failed = true;
        }
    }
}
