namespace Zomvara.Engine;

/// <summary>A named bus of the mixer: what plays into it passes its effects and its volume on the way to the parent.</summary>
public sealed class AudioGroup
{
    private readonly float[] samples = new float[MixDesk.SliceFrames * 2];
    private volatile AudioEffect[] effects = [];
    private volatile float gain = 1;
    private float lastGain = 1;
    private bool sounding;
    private int tailLeft;

    internal AudioGroup(AudioMixer mixer, string name, AudioGroup? parent)
    {
        Mixer = mixer;
        Name = name;
        Parent = parent;
    }

    public string Name { get; }
    public AudioGroup? Parent { get; }

    internal AudioMixer Mixer { get; }

    /// <summary>Adds an effect behind those that are there.</summary>
    public T AddEffect<T>(T effect)
        where T : AudioEffect
    {
        effects = [.. effects, effect];
        return effect;
    }

    internal void SetDecibels(float decibels) => gain = AudioMixer.Gain(decibels);

    /// <summary>This slice's samples, for a voice or a group below to add to.</summary>
    internal Span<float> Bus()
    {
        if (!sounding)
            samples.AsSpan().Clear();
        sounding = true;
        return samples;
    }

    /// <summary>Runs the effects and hands the sum to the parent. Groups below must be done.</summary>
    internal void Finish(int count)
    {
        var heard = sounding;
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
        sounding = false;

        var now = gain;
        if (Parent is null)
            for (var i = 0; i < bus.Length; i++)
                bus[i] *= lastGain + (now - lastGain) * i / bus.Length;
        else if (now != 0 || lastGain != 0)
            MixKernels.Add(bus, Parent.Bus(), lastGain, lastGain, now, now);
        lastGain = now;
    }

    /// <summary>What this slice came to, after <see cref="Finish"/>; used of the master.</summary>
    internal Span<float> Output(int count) => samples.AsSpan(0, count * 2);
}
