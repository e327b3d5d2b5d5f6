namespace Zomvara.Engine;

/// <summary>Takes away what lies above a pitch (low-pass) or below it (high-pass).</summary>
public sealed class PassFilter(bool high, float cutoff) : AudioEffect
{
    private Biquad left;
    private Biquad right;
    private volatile float cutoff = cutoff;
    private float setTo;

    /// <summary>Hertz.</summary>
    public float Cutoff
    {
        get => cutoff;
        set => cutoff = value;
    }

    public override void Process(Span<float> stereo)
    {
        if (setTo != cutoff)
        {
            setTo = cutoff;
            Set(ref left);
            Set(ref right);
        }
        for (var i = 0; i < stereo.Length; i += 2)
        {
            stereo[i] = left.Next(stereo[i]);
            stereo[i + 1] = right.Next(stereo[i + 1]);
        }
        left.Settle();
        right.Settle();
    }

    private void Set(ref Biquad filter)
    {
        if (high) filter.SetHighPass(setTo, 0.7071f);
        else filter.SetLowPass(setTo, 0.7071f);
    }
}
