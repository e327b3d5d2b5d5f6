namespace Zomvara.Engine;

/// <summary>What a voice's own filters are set to; 0 is off.</summary>
internal readonly record struct VoiceFilters(float HighPass, float LowPass, float Distortion)
{
    public VoiceFilters(Voice v) : this(v.HighPass, v.LowPass, v.Distortion) { }

    public void Run(Voice v, Span<float> stereo)
    {
        if (HighPass > 0) PassFilter.Run(ref v.HighLeft, ref v.HighRight, high: true, HighPass, stereo);
        if (LowPass > 0) PassFilter.Run(ref v.LowLeft, ref v.LowRight, high: false, LowPass, stereo);
        Engine.Distortion.Bend(stereo, Distortion);
    }
}
