namespace Zomvara.Engine;

/// <summary>Softly clips loud samples, like an overdriven loudspeaker.</summary>
public sealed class Distortion(float amount) : AudioEffect
{
    private volatile float amount = amount;

    /// <summary>The strength, from 0 (no effect) to 1 (only noise).</summary>
    public float Amount
    {
        get => amount;
        set => amount = value;
    }

    public override void Process(Span<float> stereo) => Clip(stereo, amount);

    internal static void Clip(Span<float> stereo, float amount)
    {
        if (amount <= 0)
            return;
        var bend = Math.Min(amount, 0.98f);
        var k = 2 * bend / (1 - bend);
        for (var i = 0; i < stereo.Length; i++)
            stereo[i] = (1 + k) * stereo[i] / (1 + k * MathF.Abs(stereo[i]));
    }
}
