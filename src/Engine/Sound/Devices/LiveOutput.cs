namespace Zomvara.Engine;

/// <summary>
/// Keeps the sound going on a device, and the clock in step with what is heard. Without a device the computer's clock carries on,
/// the game's thread mixes in the device's place, and now and then we look whether one has come.
/// </summary>
internal sealed class LiveOutput(IAudioDevice device, MixDesk desk)
{
    private const double SilentSeconds = 0.5;

    /// <summary>Some sound servers take the first buffer at once and the next only when they have woken their hardware.</summary>
    private const double WakingSeconds = 3;
    private const int WakingBuffers = 20;
    private const double RetrySeconds = 2;
    private const int Log = 1 << 10;

    private readonly OutputClock clock = new();
    private readonly (double Wall, long Frames)[] taken = new (double, long)[Log];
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

    /// <summary>From the order to pause to the pause: by then the device has taken all that was mixed before.</summary>
    public int PauseLeadFrames => HasDevice ? 4 * device.BufferFrames : 0;

    public void Start()
    {
        clock.Restart(device.Now, 0);
        TryOpen();
    }

    public void Close() => device.Dispose();

    /// <summary>Seconds of the device's time line that have been heard by now. Never goes back.</summary>
    public double Read()
    {
        if (!HasDevice)
            return heard = Math.Max(heard, clock.SoundAt(device.Now));
        while (takenRead < Volatile.Read(ref takenWritten))
        {
            var (wall, frames) = taken[takenRead & Log - 1];
            clock.BufferTaken(wall, (double)frames / Audio.SampleRate);
            Volatile.Write(ref takenRead, takenRead + 1);
        }
        // A device that stands still has not played what it never took.
        return heard = Math.Max(heard, Math.Min(clock.SoundAt(device.Now) - BufferSeconds, (double)desk.DeviceFrames / Audio.SampleRate));
    }

    public void BeginFrame()
    {
        var now = device.Now;
        Read();
        if (HasDevice)
        {
            // Long frames count little: a computer that slept or loaded a level has not lost its device.
            silence = Volatile.Read(ref lastTaken) > lastFrame ? 0 : silence + Math.Min(now - lastFrame, 0.1);
            lastFrame = now;
            if (silence > (takenRead < WakingBuffers ? WakingSeconds : SilentSeconds))
                Lose();
            return;
        }
        // What nobody hears is mixed all the same, so that every sound is where it should be when a device comes.
        desk.Skip(Math.Max(0, (long)(heard * Audio.SampleRate) - desk.DeviceFrames));
        if (now >= nextTry)
            TryOpen();
    }

    /// <summary>One buffer sounds while the next one is asked for.</summary>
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

    private void Lose()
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
        // The game's thread may be busy for long; then a few notes are lost, and the clock does without.
        var now = device.Now;
        Volatile.Write(ref lastTaken, now);
        if (takenWritten - Volatile.Read(ref takenRead) < Log)
        {
            taken[takenWritten & Log - 1] = (now, desk.DeviceFrames);
            Volatile.Write(ref takenWritten, takenWritten + 1);
        }
        try
        {
            desk.Mix(stereo);
        }
        catch (Exception e)
        {
            // Whatever it is, it must not leave this thread: the program would end.
            stereo.Clear();
            if (!failed)
                Audio.Warn($"The sound mixer failed: {e}");
            failed = true;
        }
    }
}
