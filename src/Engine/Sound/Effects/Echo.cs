namespace Zomvara.Engine;

/// <summary>An echo: repeats the sound, softer each time.</summary>
public sealed class Echo(float delaySeconds, float decay) : WetEffect
{
    private readonly float[] line = new float[Math.Max(1, (int)(delaySeconds * Audio.SampleRate)) * 2];
    private int at;

    protected override int MaxTail =>
        (int)(line.Length / 2 * MathF.Log(0.001f) / MathF.Log(Math.Clamp(decay, 0.01f, 0.95f))) + line.Length / 2;

    protected override void Clear() => Array.Clear(line);

    protected override void Add(Span<float> stereo, float loudness, float glide)
    {
        for (var i = 0; i < stereo.Length; i++)
        {
            var heard = line[at];
            // Such small numbers are inaudible, and processors calculate with them very slowly.
            line[at] = stereo[i] + (MathF.Abs(heard) < 1e-12f ? 0 : heard * decay);
            stereo[i] += heard * (loudness += glide / 2);
            if (++at == line.Length)
                at = 0;
        }
    }
}
