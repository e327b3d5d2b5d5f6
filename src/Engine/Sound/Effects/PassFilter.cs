namespace Zomvara.Engine;

/// <summary>Removes all frequencies above (low-pass) or below (high-pass) the cutoff.</summary>
public sealed class PassFilter(bool high, float cutoff) : AudioEffect
{
    /// <summary>The quality factor for a response without a peak at the cutoff.</summary>
    private const float Flat = 0.7071f;

    private Biquad left;
    private Biquad right;
    private volatile float cutoff = cutoff;

    /// <summary>The cutoff frequency in hertz.</summary>
    public float Cutoff
    {
        get => cutoff;
        set => cutoff = value;
    }

    public override void Process(Span<float> stereo) => Run(ref left, ref right, high, cutoff, stereo);

    internal static void Run(ref Biquad left, ref Biquad right, bool high, float cutoff, Span<float> stereo)
    {
        left.Set(high, cutoff, Flat);
        right.Set(high, cutoff, Flat);
        for (var i = 0; i < stereo.Length; i += 2)
        {
            stereo[i] = left.Next(stereo[i]);
            stereo[i + 1] = right.Next(stereo[i + 1]);
        }
        left.Settle();
        right.Settle();
    }
}
