namespace Zomvara.Engine;

/// <summary>A reverb from eight delay lines of different length that feed each other. High frequencies fade first.</summary>
public sealed class Reverb(float seconds, float damping = 0.35f) : WetEffect
{
    /// <summary>Brings the sum of the eight lines to the volume of the input.</summary>
    private const float Level = 0.35f;

    // Lengths without a common factor, so that their repeats never fall together.
    private static readonly int[] lengths = [1423, 1637, 1871, 2053, 2377, 2711, 3089, 3449];

    private readonly float[][] lines = [.. lengths.Select(n => new float[n])];
    private readonly float[] gains = [.. lengths.Select(n => MathF.Pow(10, -3f * n / Audio.SampleRate / seconds))];
    private readonly float[] smooth = new float[8];
    private readonly int[] at = new int[8];

    protected override int MaxTail => (int)(seconds * Audio.SampleRate);

    protected override void Clear()
    {
        foreach (var line in lines)
            Array.Clear(line);
        Array.Clear(smooth);
    }

    protected override void Add(Span<float> stereo, float loudness, float glide)
    {
        for (var i = 0; i < stereo.Length; i += 2)
        {
            float sum = 0;
            float left = 0;
            float right = 0;
            for (var n = 0; n < 8; n++)
            {
                var heard = lines[n][at[n]];
                smooth[n] += (heard - smooth[n]) * (1 - damping) + 1e-18f;
                sum += smooth[n];
                if ((n & 1) == 0)
                    left += smooth[n];
                else
                    right += smooth[n];
            }
            for (var n = 0; n < 8; n++)
            {
                lines[n][at[n]] = stereo[i + (n & 1)] * 0.5f + (smooth[n] - sum / 4) * gains[n];
                if (++at[n] == lines[n].Length)
                    at[n] = 0;
            }
            loudness += glide;
            stereo[i] += left * loudness * Level;
            stereo[i + 1] += right * loudness * Level;
        }
    }
}
