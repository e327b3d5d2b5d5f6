namespace Zomvara.Engine;

/// <summary>The settings of a voice's own filters. 0 is off.</summary>
internal readonly record struct VoiceFilters(float HighPass, float LowPass, float Distortion)
{
    public VoiceFilters(Voice v)
        : this(v.HighPass, v.LowPass, v.Distortion) { }

    public void Run(ref FilterMemory memory, Span<float> stereo)
    {
        if (HighPass > 0)
            PassFilter.Run(ref memory.HighLeft, ref memory.HighRight, high: true, HighPass, stereo);
        if (LowPass > 0)
            PassFilter.Run(ref memory.LowLeft, ref memory.LowRight, high: false, LowPass, stereo);
        Engine.Distortion.Clip(stereo, Distortion);
    }
}

/// <summary>The state of a voice's filters between two slices.</summary>
internal struct FilterMemory
{
    public Biquad HighLeft;
    public Biquad HighRight;
    public Biquad LowLeft;
    public Biquad LowRight;
}
