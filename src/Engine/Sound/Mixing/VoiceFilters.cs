namespace Zomvara.Engine;

/// <summary>What a voice's own filters are set to; 0 is off.</summary>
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
        Engine.Distortion.Bend(stereo, Distortion);
    }
}

/// <summary>What they remember of the last samples.</summary>
internal struct FilterMemory
{
    public Biquad HighLeft;
    public Biquad HighRight;
    public Biquad LowLeft;
    public Biquad LowRight;
}
