namespace Zomvara.Engine;

/// <summary>Bends loud samples over softly, like a loudspeaker that is driven too hard.</summary>
public sealed class Distortion(float amount) : AudioEffect
{
    private volatile float amount = amount;

    /// <summary>0 leaves the sound as it is, 1 is all noise.</summary>
    public float Amount
    {
        get => amount;
        set => amount = value;
    }

    public override void Process(Span<float> stereo) => Bend(stereo, amount);

    internal static void Bend(Span<float> stereo, float amount)
    {
        if (amount <= 0)
            return;
        var bend = Math.Min(amount, 0.98f);
        var k = 2 * bend / (1 - bend);
        for (var i = 0; i < stereo.Length; i++)
            stereo[i] = (1 + k) * stereo[i] / (1 + k * MathF.Abs(stereo[i]));
    }
}
