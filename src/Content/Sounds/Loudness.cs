namespace Zomvara.Content;

/// <summary>How loud a sound is to the ear, in LUFS.</summary>
public static class Loudness
{
    private const int Block = 4800;
    private const double Silence = -99,
        Gate = -70;

    private static readonly Biquad head = new(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, .73248077421585);
    private static readonly Biquad low = new(1, -2, 1, -1.99004745483398, .99007225036621);

    public static double Of(StereoSound sound) => OfBlocks(Powers(sound));

    /// <summary>The loudest 0.4 s of a short sound.</summary>
    public static double Loudest(StereoSound sound)
    {
        const int window = 4 * Block;
        if (sound.Length <= window)
        {
            var longer = new StereoSound(5 * Block);
            longer.Add(sound, 0);
            return Of(longer);
        }
        var top = Silence;
        for (var start = 0; start < sound.Length - window; start += Block)
            top = Math.Max(top, Of(sound.Slice(start, window)));
        return top;
    }

    /// <summary>Mean power of each 0.1 s. The last block takes what is left over, so that short sounds are measured whole.</summary>
    private static double[] Powers(StereoSound sound)
    {
        var powers = new double[Math.Max(1, (sound.Length - 1) / Block)];
        AddPowers(sound.Left, powers);
        AddPowers(sound.Right, powers);
        return powers;
    }

    private static void AddPowers(ReadOnlySpan<float> samples, double[] powers)
    {
        Biquad.Memory first = default,
            second = default;
        var heard = new float[Block];
        for (var start = 0; start < samples.Length; start += Block)
        {
            var part = samples[start..Math.Min(start + Block, samples.Length)];
            var block = heard.AsSpan(0, part.Length);
            part.CopyTo(block);
            head.Run(block, ref first);
            low.Run(block, ref second);
            double sum = 0;
            foreach (var v in block)
                sum += v * v;
            powers[Math.Min(start / Block, powers.Length - 1)] += sum / Block;
        }
    }

    private static double OfBlocks(double[] powers)
    {
        double[] windows =
            powers.Length < 4
                ? [powers.Average()]
                : [.. Enumerable.Range(0, powers.Length - 3).Select(i => (powers[i] + powers[i + 1] + powers[i + 2] + powers[i + 3]) / 4)];
        var audible = windows.Where(p => Decibels(p) > Gate).ToArray();
        if (audible.Length == 0)
            return Silence;
        var floor = Decibels(audible.Average()) - 10;
        return Decibels(audible.Where(p => Decibels(p) > floor).Average());
    }

    private static double Decibels(double power) => -.691 + 10 * Math.Log10(power + 1e-12);
}
