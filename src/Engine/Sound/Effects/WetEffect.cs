namespace Zomvara.Engine;

/// <summary>Adds to a sound what a room makes of it. Switched off, it costs nothing.</summary>
public abstract class WetEffect : AudioEffect
{
    private volatile float wet;
    private float lastWet;

    /// <summary>Loudness of what is added, in decibels.</summary>
    public float WetDecibels
    {
        set => wet = AudioMixer.Gain(value);
    }

    public sealed override int TailFrames => wet == 0 ? 0 : LongestTail;

    public sealed override void Process(Span<float> stereo)
    {
        var now = wet;
        if (now == 0 && lastWet == 0)
            return;
        // What went in before it was switched off is long over.
        if (lastWet == 0)
            Clear();
        Add(stereo, lastWet, (now - lastWet) / (stereo.Length / 2));
        lastWet = now;
    }

    protected abstract int LongestTail { get; }
    protected abstract void Clear();

    /// <summary>The loudness glides by so much a sample.</summary>
    protected abstract void Add(Span<float> stereo, float loudness, float glide);
}
