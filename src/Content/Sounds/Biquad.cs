namespace Zomvara.Content;

/// <summary>The five numbers of a filter with two poles.</summary>
public readonly record struct Biquad(double B0, double B1, double B2, double A1, double A2)
{
    private const double Flat = 0.707;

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
        if (sound.IsMono)
            Run(sound.Left);
        else
            Run(sound, sound);
    }

    public void Run(Span<float> samples)
    {
        var memory = new Memory();
        Run(samples, ref memory);
    }

    public void Run(Span<float> samples, ref Memory memory)
    {
        var (b0, b1, b2, a1, a2) = this;
        var (z1, z2) = (memory.First, memory.Second);
        for (var i = 0; i < samples.Length; i++)
        {
            double x = samples[i];
            var y = b0 * x + z1;
            z1 = b1 * x - a1 * y + z2;
            z2 = b2 * x - a2 * y;
            samples[i] = (float)y;
        }
        memory = new Memory { First = z1, Second = z2 };
    }

    /// <summary>Both sides in one pass: the processor works on one while it waits for the other.</summary>
    public void Run(StereoSound from, StereoSound to)
    {
        var (b0, b1, b2, a1, a2) = this;
        double l1 = 0,
            l2 = 0,
            r1 = 0,
            r2 = 0;
        var (left, right, outLeft, outRight) = (from.Left, from.Right, to.Left, to.Right);
        for (var i = 0; i < left.Length; i++)
        {
            double x = left[i],
                v = right[i];
            var y = b0 * x + l1;
            l1 = b1 * x - a1 * y + l2;
            l2 = b2 * x - a2 * y;
            outLeft[i] = (float)y;
            var w = b0 * v + r1;
            r1 = b1 * v - a1 * w + r2;
            r2 = b2 * v - a2 * w;
            outRight[i] = (float)w;
        }
    }

    /// <summary>A low-pass that moves: one frequency for each block of samples.</summary>
    public static void Sweep(Span<float> samples, ReadOnlySpan<double> hertz, double q, int poles, int block)
    {
        for (var pass = 0; pass < poles / 2; pass++)
        {
            var memory = new Memory();
            for (var i = 0; i * block < samples.Length; i++)
            {
                var end = Math.Min(samples.Length, (i + 1) * block);
                LowPass(hertz[i], q).Run(samples[(i * block)..end], ref memory);
            }
        }
    }

    private Biquad Over(double divisor) => new(B0 / divisor, B1 / divisor, B2 / divisor, A1 / divisor, A2 / divisor);

    private static (double Cosine, double Alpha) Angle(double hertz, double q)
    {
        var w = Math.Tau * Math.Clamp(hertz, 20, 0.45 * StereoSound.Rate) / StereoSound.Rate;
        return (Math.Cos(w), Math.Sin(w) / (2 * q));
    }

    /// <summary>What a filter still remembers of the samples before.</summary>
    public struct Memory
    {
        public double First,
            Second;
    }
}
