namespace Zomvara.Engine;

/// <summary>
/// A device for tests and measurements, which knows exactly what it plays. Like a real one it plays one buffer while it asks for the next,
/// asks late by amounts that vary, and has a clock of its own that runs a little fast or slow.
/// </summary>
public sealed class SimulatedAudioDevice(int bufferFrames, double speed, double jitterSeconds, int seed) : IAudioDevice
{
    private const int KeptBuffers = 4;

    private readonly Random random = new(seed);
    private readonly float[] kept = new float[KeptBuffers * bufferFrames * 2];
    private readonly double period = bufferFrames / (Audio.SampleRate * speed);
    private AudioPull? pull;
    private double openedAt;
    private double nextTake;
    private long buffers;

    public double Now { get; private set; }

    public int BufferFrames => bufferFrames;

    /// <summary>While false it can't be opened.</summary>
    public bool Present { get; set; } = true;

    /// <summary>An open device that has stopped asks for nothing.</summary>
    public bool Stalled { get; set; }

    /// <summary>Allocated on the audio thread since the device was opened, in bytes.</summary>
    public long Allocated { get; private set; }

    public bool TryOpen(AudioPull pull, out string reason)
    {
        reason = Present ? "" : "it is unplugged";
        if (!Present)
            return false;
        this.pull = pull;
        openedAt = Now;
        buffers = 0;
        Allocated = 0;
        nextTake = openedAt;
        return true;
    }

    public void Close() => pull = null;

    public void Dispose() => Close();

    /// <summary>Lets real time pass up to a moment, taking the buffers that fall due.</summary>
    public void RunTo(double moment)
    {
        while (pull is not null && !Stalled && nextTake <= moment)
        {
            Now = nextTake;
            var before = GC.GetAllocatedBytesForCurrentThread();
            pull(kept.AsSpan((int)(buffers % KeptBuffers) * bufferFrames * 2, bufferFrames * 2));
            Allocated += GC.GetAllocatedBytesForCurrentThread() - before;
            buffers++;
            nextTake = openedAt + buffers * period + random.NextDouble() * jitterSeconds;
        }
        Now = moment;
    }

    /// <summary>What leaves the speakers now.</summary>
    public (float Left, float Right) Heard()
    {
        var frame = (long)((Now - openedAt) / period * bufferFrames) - bufferFrames;
        if (frame < 0 || frame < (buffers - KeptBuffers) * bufferFrames || frame >= buffers * bufferFrames)
            return (0, 0);
        var at = (int)(frame % (KeptBuffers * bufferFrames)) * 2;
        return (kept[at], kept[at + 1]);
    }
}
