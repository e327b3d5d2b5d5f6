namespace Zomvara.Content;

/// <summary>
/// The coefficients of a second-order filter. Each sample depends on the one before, so the time of one step counts: fused
/// multiply-adds halve it.
/// </summary>
public readonly record struct Biquad(double B0, double B1, double B2, double A1, double A2)
{
    private const double Flat = 0.707;

    /// <summary>The state of a filter between two calls.</summary>
    public struct Memory
    {
        public double First;
        public double Second;
    }

    public static Biquad LowPass(double hertz, double q = Flat)
    {
        var (c, a) = Angle(hertz, q);
        return new Biquad((1 - c) / 2, 1 - c, (1 - c) / 2, -2 * c, 1 - a).Over(1 + a);
    }

    public static Biquad HighPass(double hertz, double q = Flat)
    {
        var (c, a) = Angle(hertz, q);
        return new Biquad((1 + c) / 2, -(1 + c), (1 + c) / 2, -2 * c, 1 - a).Over(1 + a);
    }

    /// <summary>A band-pass with a gain of 1 at its centre.</summary>
    public static Biquad BandPass(double hertz, double q = Flat)
    {
        var (c, a) = Angle(hertz, q);
        return new Biquad(a, 0, -a, -2 * c, 1 - a).Over(1 + a);
    }

    public void Run(StereoSound sound)
    {
        var left = new Memory();
        var right = new Memory();
        if (sound.IsMono)
            Run(sound.Left, ref left);
        else
            Run(sound.Left, sound.Right, ref left, ref right);
    }

    public void Run(Span<float> samples)
    {
        var memory = new Memory();
        Run(samples, ref memory);
    }

    public void Run(Span<float> samples, ref Memory memory)
    {
        var (b0, b1, b2, a1, a2) = Subtracting();
        var z1 = memory.First;
        var z2 = memory.Second;
        for (var i = 0; i < samples.Length; i++)
        {
            double x = samples[i];
            var y = Math.FusedMultiplyAdd(b0, x, z1);
            z1 = Math.FusedMultiplyAdd(a1, y, Math.FusedMultiplyAdd(b1, x, z2));
            z2 = Math.FusedMultiplyAdd(a2, y, b2 * x);
            samples[i] = (float)y;
        }
        memory = new Memory { First = z1, Second = z2 };
    }

    /// <summary>Both sides in one pass: the processor works on one while it waits for the other.</summary>
    public void Run(Span<float> left, Span<float> right, ref Memory leftMemory, ref Memory rightMemory)
    {
        var (b0, b1, b2, a1, a2) = Subtracting();
        var l1 = leftMemory.First;
        var l2 = leftMemory.Second;
        var r1 = rightMemory.First;
        var r2 = rightMemory.Second;
        right = right[..left.Length];
        for (var i = 0; i < left.Length; i++)
        {
            double x = left[i];
            double v = right[i];
            var y = Math.FusedMultiplyAdd(b0, x, l1);
            var w = Math.FusedMultiplyAdd(b0, v, r1);
            l1 = Math.FusedMultiplyAdd(a1, y, Math.FusedMultiplyAdd(b1, x, l2));
            r1 = Math.FusedMultiplyAdd(a1, w, Math.FusedMultiplyAdd(b1, v, r2));
            l2 = Math.FusedMultiplyAdd(a2, y, b2 * x);
            r2 = Math.FusedMultiplyAdd(a2, w, b2 * v);
            left[i] = (float)y;
            right[i] = (float)w;
        }
        leftMemory = new Memory { First = l1, Second = l2 };
        rightMemory = new Memory { First = r1, Second = r2 };
    }

    /// <summary>A low-pass that moves: one frequency for each block of samples.</summary>
    public static void Sweep(Span<float> samples, ReadOnlySpan<double> hertz, double q, int poles, int block)
    {
        Span<Memory> memories = stackalloc Memory[poles / 2];
        memories.Clear();
        for (var i = 0; i * block < samples.Length; i++)
        {
            var part = samples[(i * block)..Math.Min(samples.Length, (i + 1) * block)];
            var filter = LowPass(hertz[i], q);
            foreach (ref var memory in memories)
                filter.Run(part, ref memory);
        }
    }

    private Biquad Over(double divisor) => new(B0 / divisor, B1 / divisor, B2 / divisor, A1 / divisor, A2 / divisor);

    /// <summary>The same with A1 and A2 negated, as the fused additions need them.</summary>
    private Biquad Subtracting() => this with { A1 = -A1, A2 = -A2 };

    private static (double Cosine, double Alpha) Angle(double hertz, double q)
    {
        var w = Math.Tau * Math.Clamp(hertz, 20, 0.45 * StereoSound.Rate) / StereoSound.Rate;
        return (Math.Cos(w), Math.Sin(w) / (2 * q));
    }
}
