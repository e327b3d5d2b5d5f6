namespace Zomvara.Engine;

/// <summary>
/// Plays the sound on a device, and keeps the clock in step with what is heard. Without a device, the computer's clock takes over, the
/// game's thread advances the mixer, and the device is tried again every few seconds, and later more rarely.
/// </summary>
internal sealed class LiveOutput(IAudioDevice device, MixDesk desk)
{
    /// <summary>
    /// On a busy computer, sound servers sometimes request nothing for most of a second and then go on. To open the device anew would take
    /// longer. One that has gone is noticed sooner, by <see cref="IAudioDevice.IsLost"/>.
    /// </summary>
    private const double SilentSeconds = 1.5;

    /// <summary>
    /// Without a device, a longer frame counts as this much: the game stood still, or the computer slept, and nobody heard the song go on.
    /// </summary>
    private const double MaxFrameSeconds = 1;

    /// <summary>Opening a device takes less, unless the sound server doesn't answer. So the first sounds are heard from their beginning.</summary>
    private const int MaxStartMilliseconds = 500;

    /// <summary>Some sound servers take the first buffer at once, and the next one only after their hardware has started.</summary>
    private const double StartSeconds = 3;
    private const int StartBuffers = 20;
    private const double RetrySeconds = 2;

    /// <summary>A computer that has had no device for so long may have none. Sound libraries complain about each try.</summary>
    private const double SecondsToExpectDevice = 60;
    private const double LateRetrySeconds = 10;

    /// <summary>A device that is less late usually catches up.</summary>
    private const double StandstillSeconds = 0.04;

    /// <summary>
    /// After a gap, players may press as if there had been none until so much of the song has been heard. Only then do all follow it again.
    /// </summary>
    private const double FollowSeconds = 0.25;

    private const int LogSize = 1 << 10;

    private readonly OutputClock clock = new();
    private readonly (double Wall, long Frames)[] taken = new (double, long)[LogSize];
    private long takenWritten;
    private long takenRead;
    private int requests;
    private bool isOpen;
    private volatile bool mixes;
    private double lastTaken;
    private double lastFrame;
    private double heardAtFrame;
    private double silence;
    private Task<string?>? opening;
    private double nextTry;
    private double heard;

    /// <summary>
    /// For each of the last frames, what was heard by then, and how far the sound was ahead of the computer's clock in the frame before. A gap can
    /// lie between the two.
    /// </summary>
    private readonly Queue<(double Heard, double AheadBefore)> recent = new(64);
    private double aheadAtFrame = double.NegativeInfinity;
    private double handOverAt;
    private double handOverHeard;
    private bool isFirstMix;
    private bool troubled;
    private double troubledSince;
    private bool failed;

    /// <summary>True while the device's thread owns the mixer.</summary>
    public bool HasDevice => mixes;

    /// <summary>
    /// Samples between the request to pause and the pause. By then, the device has taken all buffers that were mixed before.
    /// </summary>
    public int PauseLeadFrames => HasDevice ? 4 * device.BufferFrames : 0;

    /// <summary>How far the song is behind where players may expect it, because the open device requests or requested nothing. Usually 0.</summary>
    public double Standstill { get; private set; }

    public void Start()
    {
        lastFrame = device.Now;
        opening = device.Open();
        opening.Wait(MaxStartMilliseconds);
        TakeDevice();
        // Nothing plays yet, so the first sounds can wait for a slow device.
        if (!isOpen)
            return;
        lastFrame = device.Now;
        HandOver();
    }

    public void Close() => device.Dispose();

    /// <summary>If there is no device, looks for one in the next frame, however long there has been none.</summary>
    public void TrySoon() => nextTry = device.Now;

    /// <summary>Seconds of sound that have been heard so far on the device. Never goes back.</summary>
    public double Read()
    {
        if (!HasDevice)
            return heard = Math.Max(heard, heardAtFrame + Math.Min(device.Now - lastFrame, MaxFrameSeconds));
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
        var heardBefore = heardAtFrame;
        heardAtFrame = Read();
        var now = device.Now;
        var passed = now - lastFrame;
        lastFrame = now;
        if (isOpen)
        {
            // Long frames count only in part, because a computer that slept or loaded a level hasn't lost its device.
            silence = Volatile.Read(ref lastTaken) > now - passed ? 0 : silence + Math.Min(passed, 0.1);
            if (device.IsLost || silence > (HasStarted ? SilentSeconds : StartSeconds))
                LeaveLostDevice();
        }
        MeasureStandstill(now, heardBefore);
        if (HasDevice)
            return;
        // Sounds advance without a device too, so that they are at the right position when one is connected.
        desk.CatchUp(Math.Max(0, (long)(heard * Audio.SampleRate) - desk.DeviceFrames));
        if (isOpen)
        {
            if (HasStarted)
                HandOver();
            return;
        }
        if (opening is null && now >= nextTry)
            opening = device.Open();
        TakeDevice();
    }

    private bool HasStarted => Volatile.Read(ref requests) >= StartBuffers;

    /// <summary>The length of a buffer. While one is played, the next one is requested.</summary>
    private double BufferSeconds => (double)device.BufferFrames / Audio.SampleRate;

    private void MeasureStandstill(double now, double heardBefore)
    {
        // The presses of this frame can be as old as the last one.
        while (recent.TryPeek(out var oldest) && oldest.Heard < heardBefore - FollowSeconds)
            recent.Dequeue();
        recent.Enqueue((heardAtFrame, aheadAtFrame));
        aheadAtFrame = heardAtFrame - now;
        double behind = 0;
        foreach (var frame in recent)
            behind = Math.Max(behind, frame.AheadBefore - aheadAtFrame);
        Standstill = behind > StandstillSeconds ? behind : 0;
    }

    private void TakeDevice()
    {
        if (opening is not { IsCompleted: true })
            return;
        var reason = opening.Result;
        opening = null;
        isOpen = reason is null;
        if (isOpen)
        {
            silence = 0;
            requests = 0;
            device.Start(Pull);
            return;
        }
        if (!troubled)
        {
            troubledSince = device.Now;
            Engine.Log.Warning($"There is no sound device, so the game plays in silence until there is one: {reason}");
        }
        troubled = true;
        nextTry = device.Now + (device.Now - troubledSince < SecondsToExpectDevice ? RetrySeconds : LateRetrySeconds);
    }

    private void HandOver()
    {
        takenRead = takenWritten = 0;
        handOverAt = lastFrame;
        handOverHeard = heard;
        isFirstMix = true;
        clock.Restart(lastFrame, heard + BufferSeconds);
        mixes = true;
        if (troubled)
            Engine.Log.Info("Sound is back");
        troubled = false;
    }

    private void LeaveLostDevice()
    {
        device.Stop();
        isOpen = mixes = false;
        // A busy computer may only have kept it from asking for sound.
        nextTry = device.Now;
        if (!troubled)
        {
            troubledSince = device.Now;
            Engine.Log.Warning("The sound device has stopped; the game plays in silence until there is one again");
        }
        troubled = true;
    }

    private void Pull(Span<float> stereo)
    {
        // If the game's thread is busy for long, the log is full and the clock misses a few entries.
        var now = device.Now;
        Volatile.Write(ref lastTaken, now);
        Volatile.Write(ref requests, requests + 1);
        // Until the device runs steadily, the song goes on without it.
        if (!mixes)
        {
            stereo.Clear();
            return;
        }
        try
        {
            if (isFirstMix)
                SkipToNow(now);
            if (takenWritten - Volatile.Read(ref takenRead) < LogSize)
            {
                taken[takenWritten & LogSize - 1] = (now, desk.DeviceFrames);
                Volatile.Write(ref takenWritten, takenWritten + 1);
            }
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

    /// <summary>
    /// The first buffer is mixed some time after the game's thread has handed over the mixer, and heard later still. Without this, the song would
    /// come back late by that time.
    /// </summary>
    private void SkipToNow(double now)
    {
        isFirstMix = false;
        var wanted = handOverHeard + now - handOverAt + BufferSeconds;
        desk.CatchUp(Math.Max(0, (long)(wanted * Audio.SampleRate) - desk.DeviceFrames));
    }
}
