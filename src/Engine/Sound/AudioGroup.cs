namespace Zomvara.Engine;

/// <summary>A named group of the mixer. Its sounds pass through its effects and its volume to the parent group.</summary>
public sealed class AudioGroup
{
    /// <summary>
    /// Only the master has one, before the player's volume, which a level's sound could otherwise drown. At the usual volume of half, it changes
    /// nothing that the output could play.
    /// </summary>
    private readonly Limiter? limiter;
    private readonly float[] samples = new float[MixDesk.SliceFrames * 2];
    private volatile AudioEffect[] effects = [];
    private volatile float gain = 1;
    private float lastGain = 1;
    private bool hasInput;
    private int tailLeft;

    internal AudioGroup(AudioMixer mixer, string name, AudioGroup? parent)
    {
        Mixer = mixer;
        Name = name;
        Parent = parent;
        limiter = parent is null ? new Limiter(2 * MixDesk.FullScale) : null;
    }

    public string Name { get; }
    public AudioGroup? Parent { get; }

    internal AudioMixer Mixer { get; }

    /// <summary>Adds an effect behind the existing ones.</summary>
    public T AddEffect<T>(T effect)
        where T : AudioEffect
    {
        effects = [.. effects, effect];
        return effect;
    }

    internal void SetDecibels(float decibels) => gain = AudioMixer.Gain(decibels);

    /// <summary>The samples of the current slice, to which voices and child groups are added.</summary>
    internal Span<float> Bus()
    {
        if (!hasInput)
            samples.AsSpan().Clear();
        hasInput = true;
        return samples;
    }

    /// <summary>Runs the effects and adds the result to the parent. All child groups must be finished before.</summary>
    internal void Finish(int count)
    {
        var heard = hasInput;
        if (!heard && tailLeft <= 0 && Parent is not null)
        {
            lastGain = gain;
            return;
        }
        var bus = Bus()[..(count * 2)];
        var tail = 0;
        foreach (var effect in effects)
        {
            effect.Process(bus);
            tail = Math.Max(tail, effect.TailFrames);
        }
        tailLeft = heard ? tail : tailLeft - count;
        hasInput = false;

        limiter?.Process(bus);
        var now = gain;
        if (Parent is null)
            for (var i = 0; i < bus.Length; i++)
                bus[i] *= lastGain + (now - lastGain) * i / bus.Length;
        else if (now != 0 || lastGain != 0)
            MixKernels.Add(bus, Parent.Bus(), lastGain, lastGain, now, now);
        lastGain = now;
    }

    /// <summary>The result of the slice after <see cref="Finish"/>. Only the master's is used.</summary>
    internal Span<float> Output(int count) => samples.AsSpan(0, count * 2);
}
