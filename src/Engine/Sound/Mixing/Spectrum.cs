namespace Zomvara.Engine;

internal static class Spectrum
{
    private const float WindowMean = 0.35875f;

    private static float[] real = [];
    private static float[] imaginary = [];

    /// <summary>Measures the strength of each frequency band.</summary>
    public static void Measure(ReadOnlySpan<float> samples, Span<float> bands)
    {
        var n = samples.Length;
        if (real.Length != n)
        {
            real = new float[n];
            imaginary = new float[n];
        }
        for (var i = 0; i < n; i++)
        {
            real[Reverse(i, n)] = samples[i] * Window(i / (float)n);
            imaginary[i] = 0;
        }
        for (var half = 1; half < n; half *= 2)
        for (var k = 0; k < half; k++)
        {
            var (sin, cos) = MathF.SinCos(-MathF.PI * k / half);
            for (var i = k; i < n; i += 2 * half)
            {
                var (re, im) = (real[i + half] * cos - imaginary[i + half] * sin, real[i + half] * sin + imaginary[i + half] * cos);
                real[i + half] = real[i] - re;
                imaginary[i + half] = imaginary[i] - im;
                real[i] += re;
                imaginary[i] += im;
            }
        }
        // A sine of full volume gives about 1. The factors allow for the mirrored half of the bands and for the window.
        for (var i = 0; i < bands.Length; i++)
            bands[i] = i < n / 2 ? MathF.Sqrt(real[i] * real[i] + imaginary[i] * imaginary[i]) * 2 / (n * WindowMean) : 0;
    }

    /// <summary>The Blackman-Harris window, with which a loud note doesn't hide soft ones at other frequencies.</summary>
    private static float Window(float at)
    {
        var turn = 2 * MathF.PI * at;
        return WindowMean - 0.48829f * MathF.Cos(turn) + 0.14128f * MathF.Cos(2 * turn) - 0.01168f * MathF.Cos(3 * turn);
    }

    private static int Reverse(int index, int size)
    {
        var reversed = 0;
        for (var bit = 1; bit < size; bit *= 2, index >>= 1)
            reversed = reversed << 1 | index & 1;
        return reversed;
    }
}
