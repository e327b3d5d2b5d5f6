namespace Zomvara.Engine;

/// <summary>A room: eight delays of different length that feed each other, with the highs dying first.</summary>
public sealed class Reverb(float seconds, float damping = 0.35f) : AudioEffect
{
    // Lengths without a common factor, so that their repeats never fall together.
    private static readonly int[] lengths = [1423, 1637, 1871, 2053, 2377, 2711, 3089, 3449];

    private readonly float[][] lines = [.. lengths.Select(n => new float[n])];
    private readonly float[] gains = [.. lengths.Select(n => MathF.Pow(10, -3f * n / Audio.SampleRate / seconds))];
    private readonly float[] smooth = new float[8];
    private readonly int[] at = new int[8];
    private volatile float wet;
    private float lastWet;

    /// <summary>Loudness of the room, in decibels.</summary>
    public float WetDecibels { set => wet = AudioMixer.Gain(value); }

    public override int TailFrames => wet == 0 ? 0 : (int)(seconds * Audio.SampleRate);

    public override void Process(Span<float> stereo)
    {
        var now = wet * 0.35f;
        if (now == 0 && lastWet == 0) return;
        // What went in before it was switched off is long over.
        if (lastWet == 0)
        {
            foreach (var line in lines) Array.Clear(line);
            Array.Clear(smooth);
        }
        var (loudness, glide) = (lastWet, (now - lastWet) / (stereo.Length / 2));
        lastWet = now;
        for (var i = 0; i < stereo.Length; i += 2)
        {
            float sum = 0, left = 0, right = 0;
            for (var n = 0; n < 8; n++)
            {
                var heard = lines[n][at[n]];
                smooth[n] += (heard - smooth[n]) * (1 - damping) + 1e-18f;
                sum += smooth[n];
                if ((n & 1) == 0) left += smooth[n];
                else right += smooth[n];
            }
            for (var n = 0; n < 8; n++)
            {
                lines[n][at[n]] = stereo[i + (n & 1)] * 0.5f + (smooth[n] - sum / 4) * gains[n];
                if (++at[n] == lines[n].Length) at[n] = 0;
            }
            loudness += glide;
            stereo[i] += left * loudness;
            stereo[i + 1] += right * loudness;
        }
    }
}
