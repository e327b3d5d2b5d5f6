namespace Zomvara.Engine;

/// <summary>Repeats the sound, each time softer.</summary>
public sealed class Echo(float delaySeconds, float decay) : AudioEffect
{
    private readonly float[] line = new float[Math.Max(1, (int)(delaySeconds * Audio.SampleRate)) * 2];
    private volatile float wet;
    private int at;
    private float lastWet;

    /// <summary>Loudness of the repeats, in decibels.</summary>
    public float WetDecibels { set => wet = AudioMixer.Gain(value); }

    public override int TailFrames => wet == 0 ? 0 : (int)(line.Length / 2 * MathF.Log(0.001f) / MathF.Log(Math.Clamp(decay, 0.01f, 0.95f))) + line.Length / 2;

    public override void Process(Span<float> stereo)
    {
        var now = wet;
        if (now == 0 && lastWet == 0) return;
        // What went in before it was switched off is long over.
        if (lastWet == 0) Array.Clear(line);
        var (loudness, glide) = (lastWet, (now - lastWet) / stereo.Length);
        lastWet = now;
        for (var i = 0; i < stereo.Length; i++)
        {
            var heard = line[at];
            // Far below hearing, and slow to reckon with.
            line[at] = stereo[i] + (MathF.Abs(heard) < 1e-12f ? 0 : heard * decay);
            stereo[i] += heard * (loudness += glide);
            if (++at == line.Length) at = 0;
        }
    }
}
