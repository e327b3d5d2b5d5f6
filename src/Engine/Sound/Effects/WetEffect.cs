namespace Zomvara.Engine;

/// <summary>Base of effects that add to the sound, such as an echo. At silent volume they cost nothing.</summary>
public abstract class WetEffect : AudioEffect
{
    private volatile float wet;
    private float lastWet;

    /// <summary>The volume of the added sound in decibels.</summary>
    public float WetDecibels
    {
        set => wet = AudioMixer.Gain(value);
    }

    public sealed override int TailFrames => wet == 0 ? 0 : MaxTail;

    public sealed override void Process(Span<float> stereo)
    {
        var now = wet;
        if (now == 0 && lastWet == 0)
            return;
        // What the effect still holds is from before it was switched off.
        if (lastWet == 0)
            Clear();
        Add(stereo, lastWet, (now - lastWet) / (stereo.Length / 2));
        lastWet = now;
    }

    protected abstract int MaxTail { get; }
    protected abstract void Clear();

    /// <summary>Adds the effect. Its volume changes by <paramref name="glide"/> with each sample.</summary>
    protected abstract void Add(Span<float> stereo, float loudness, float glide);
}
