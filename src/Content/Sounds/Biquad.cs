namespace Zomvara.Content;

/// <summary>
/// The five numbers of a filter with two poles. Multiplications and additions are fused: each sample waits for the one before it, and
/// this halves the wait.
/// </summary>
public readonly record struct Biquad(double B0, double B1, double B2, double A1, double A2)
{
    private const double Flat = 0.707;

    /// <summary>What a filter still remembers of the samples before.</summary>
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

    /// <summary>Lets a band through; its middle keeps its level.</summary>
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
        var (z1, z2) = (memory.First, memory.Second);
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
        var (l1, l2) = (leftMemory.First, leftMemory.Second);
        var (r1, r2) = (rightMemory.First, rightMemory.Second);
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

    /// <summary>The poles count against the input: with the signs turned, everything is a sum.</summary>
    private Biquad Subtracting() => this with { A1 = -A1, A2 = -A2 };

    private static (double Cosine, double Alpha) Angle(double hertz, double q)
    {
        var w = Math.Tau * Math.Clamp(hertz, 20, 0.45 * StereoSound.Rate) / StereoSound.Rate;
        return (Math.Cos(w), Math.Sin(w) / (2 * q));
    }
}
