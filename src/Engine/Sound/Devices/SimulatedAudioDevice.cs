namespace Zomvara.Engine;

/// <summary>
/// A device for tests and measurements, which knows exactly what it plays. Like a real one, it plays one buffer while it requests the next,
/// requests it with varying delays, and has a clock that runs a little fast or slow.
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

    /// <summary>When false, the device can't be opened.</summary>
    public bool Present { get; set; } = true;

    /// <summary>When true, the open device requests no buffers.</summary>
    public bool Stalled { get; set; }

    /// <summary>Bytes that the mixer has allocated since the device was opened.</summary>
    public long Allocated { get; private set; }

    /// <summary>When set to true, the device has gone, but still requests buffers.</summary>
    public bool IsLost { get; set; }

    public Task<string?> Open() => Task.FromResult(Present ? null : "it is unplugged");

    public void Start(AudioPull pull)
    {
        this.pull = pull;
        openedAt = Now;
        buffers = 0;
        Allocated = 0;
        nextTake = openedAt;
    }

    /// <summary>After a stall, goes on from now. Without this, the device catches up.</summary>
    public void SkipMissed()
    {
        openedAt = Now - buffers * period;
        nextTake = Now;
    }

    public void Stop() => pull = null;

    public void Dispose() => Stop();

    /// <summary>Advances the time, and requests the buffers that are due until then.</summary>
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

    /// <summary>The samples that are played at this moment.</summary>
    public (float Left, float Right) Heard()
    {
        var frame = (long)((Now - openedAt) / period * bufferFrames) - bufferFrames;
        if (frame < 0 || frame < (buffers - KeptBuffers) * bufferFrames || frame >= buffers * bufferFrames)
            return (0, 0);
        var at = (int)(frame % (KeptBuffers * bufferFrames)) * 2;
        return (kept[at], kept[at + 1]);
    }
}
