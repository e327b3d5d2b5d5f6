namespace Zomvara.Content;

/// <summary>The last step of a song: treble, warmth, and the loudness that it was asked to have.</summary>
public static class Mastering
{
    private const double LowCut = 28,
        Warmth = -15,
        Top = -2;
    private const float Drive = 1.1f;
    private const int Window = 721,
        Block = 4096;

    /// <param name="scratch">As long as the song; what it holds is lost.</param>
    public static void Run(StereoSound song, double loudness, double air, StereoSound scratch)
    {
        Biquad.HighPass(LowCut).Run(song);
        Brighten(song.Left, (float)air);
        Brighten(song.Right, (float)air);
        var gain = StereoSound.Gain(Warmth - Loudness.Of(song)) * Drive;
        Bend(song.Left, gain);
        Bend(song.Right, gain);
        SetLoudness(song, loudness, scratch);
    }

    private static void Brighten(Span<float> samples, float air)
    {
        const float presence = .35f;
        var (middle, high) = (Biquad.BandPass(2800, .6), Biquad.HighPass(2200, .5));
        Biquad.Memory middleMemory = default,
            highMemory = default;
        Span<float> a = new float[Block],
            b = new float[Block];
        for (var start = 0; start < samples.Length; start += Block)
        {
            var part = samples[start..Math.Min(start + Block, samples.Length)];
            part.CopyTo(a);
            part.CopyTo(b);
            middle.Run(a, ref middleMemory);
            high.Run(b, ref highMemory);
            for (var i = 0; i < part.Length; i++)
                part[i] += presence * a[i] + air * b[i];
        }
    }

    private static void Bend(Span<float> samples, float gain)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] = MathF.Tanh(samples[i] * gain) / Drive;
    }

    /// <summary>The limiter takes some loudness away, so the gain is found in a few steps.</summary>
    private static void SetLoudness(StereoSound song, double loudness, StereoSound result)
    {
        var peaks = Limiter.Peaks(song);
        var gain = StereoSound.Gain(loudness - Loudness.Of(song));
        for (var pass = 0; pass < 3; pass++)
        {
            var gains = Limiter.Gains(peaks, gain, Top, Window);
            for (var i = 0; i < gains.Length; i++)
            {
                var now = gain * gains[i];
                result.Left[i] = song.Left[i] * now;
                result.Right[i] = song.Right[i] * now;
            }
            var miss = loudness - Loudness.Of(result);
            if (Math.Abs(miss) < .05)
                break;
            gain *= StereoSound.Gain(miss);
        }
        result.Left.CopyTo(song.Left, 0);
        result.Right.CopyTo(song.Right, 0);
    }
}
