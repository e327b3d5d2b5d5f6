/*
 * Scales interleaved stereo in place, with one gain for both sides. A forward pass finds the gain
 * that each frame needs, and a backward pass turns sudden drops into ramps. The last gain carries
 * over, so slices must come in order.
 */
namespace Zomvara.Engine;

/// <summary>Keeps a sum below a ceiling without a delay. The volume falls before a peak, within the current slice.</summary>
internal sealed class Limiter(float ceiling)
{
    private const float AttackPerSample = 1f / 48;
    private const float ReleasePerSample = 1f / (0.25f * Audio.SampleRate);

    /// <summary>
    /// Limits a call to SliceFrames frames.
    /// </summary>
    private readonly float[] gains = new float[MixDesk.SliceFrames];
    private float gain = 1;

    public void Process(Span<float> stereo)
    {
        // Even a quiet slice is processed until the gain has recovered to 1.
        if (gain >= 1 && Peak(stereo) <= ceiling)
            return;
        var frames = stereo.Length / 2;
        for (var i = 0; i < frames; i++)
        {
            var loudest = MathF.Max(MathF.Abs(stereo[i * 2]), MathF.Abs(stereo[i * 2 + 1]));
            gain = MathF.Min(1, gain + ReleasePerSample);
            // With a ceiling of 0.98, a peak of 1.96 sets the gain to 0.5.
            if (loudest * gain > ceiling)
                gain = ceiling / loudest;
            gains[i] = gain;
        }
        // Only lowers gains, so the ceiling still holds. A drop from 1 to 0.5 is spread over 24
        // samples, or fewer if the slice starts later.
        for (var i = frames - 2; i >= 0; i--)
            gains[i] = MathF.Min(gains[i], gains[i + 1] + AttackPerSample);
        for (var i = 0; i < frames; i++)
        {
            stereo[i * 2] *= gains[i];
            stereo[i * 2 + 1] *= gains[i];
        }
    }

    private static float Peak(ReadOnlySpan<float> samples)
    {
        var peak = System.Numerics.Vector<float>.Zero;
        var wide = System.Runtime.InteropServices.MemoryMarshal.Cast<float, System.Numerics.Vector<float>>(samples);
        foreach (var v in wide)
            peak = System.Numerics.Vector.Max(peak, System.Numerics.Vector.Abs(v));
        float loudest = 0;
        for (var i = 0; i < System.Numerics.Vector<float>.Count; i++)
            loudest = MathF.Max(loudest, peak[i]);
        // The samples left over that don't fill a vector.
        foreach (var sample in samples[(wide.Length * System.Numerics.Vector<float>.Count)..])
            loudest = MathF.Max(loudest, MathF.Abs(sample));
        return loudest;
    }
}
