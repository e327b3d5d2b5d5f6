using System.Numerics;

namespace Zomvara.Content;

/// <summary>
/// A look-ahead limiter. The gain is the moving mean of the moving minimum of what each sample needs, so it changes smoothly and nothing
/// clips.
/// </summary>
/// <param name="peaks">The height of the curve at each sample (<see cref="Peaks"/>).</param>
/// <param name="top">In dB.</param>
/// <param name="window">Samples that share one gain.</param>
public sealed class Limiter(float[] peaks, double top, int window)
{
    private const int Parts = 4;
    private const int Reach = 10;
    private const int Taps = 2 * Reach;

    /// <summary>Pieces of this size stay in the processor's cache.</summary>
    public const int Piece = 8192;

    private static readonly float[][] between = Filters();

    private readonly int half = window / 2;
    private readonly float most = StereoSound.Gain(top);

    // Each piece needs what lies a window beside it.
    private readonly float[] need = new float[Piece + 4 * (window / 2)];
    private readonly float[] least = new float[Piece + 2 * (window / 2)];
    private readonly int[] queue = new int[Piece + 4 * (window / 2)];
    private readonly float[] mean = new float[Piece];

    public static void Run(StereoSound sound, double top, int window)
    {
        var limiter = new Limiter(Peaks(sound), top, window);
        for (var start = 0; start < sound.Length; start += Piece)
        {
            var gains = limiter.Gains(start, 1);
            Multiply(sound.Left.AsSpan(start, gains.Length), gains);
            if (!sound.IsMono)
                Multiply(sound.Right.AsSpan(start, gains.Length), gains);
        }
    }

    /// <summary>The true peak near each sample: between two samples the curve is often higher than both.</summary>
    public static float[] Peaks(StereoSound sound)
    {
        var peaks = new float[sound.Length];
        RaisePeaks(sound.Left, peaks);
        if (!sound.IsMono)
            RaisePeaks(sound.Right, peaks);
        return peaks;
    }

    /// <summary>The gains of the next piece; the last one is shorter.</summary>
    /// <param name="gain">What the sound is going to be multiplied by.</param>
    public ReadOnlySpan<float> Gains(int start, float gain)
    {
        var count = Math.Min(Piece, peaks.Length - start);
        FindNeeds(start - 2 * half, need.AsSpan(0, count + 4 * half), gain);
        FindLeast(need.AsSpan(0, count + 4 * half), least);
        // Before the start and after the end, the first and the last gain are repeated.
        var first = half - start;
        var last = peaks.Length - 1 - start + half;
        if (first > 0)
            least.AsSpan(0, first).Fill(least[first]);
        if (last < count + 2 * half)
            least.AsSpan(last, count + 2 * half - last).Fill(least[last]);

        double sum = 0;
        for (var i = 0; i < 2 * half; i++)
            sum += least[i];
        for (var i = 0; i < count; i++)
        {
            sum += least[i + 2 * half];
            mean[i] = (float)(sum / (2 * half + 1));
            sum -= least[i];
        }
        return mean.AsSpan(0, count);
    }

    public static void Multiply(Span<float> samples, ReadOnlySpan<float> gains)
    {
        var i = 0;
        for (; i <= samples.Length - Vector<float>.Count; i += Vector<float>.Count)
            (new Vector<float>(samples[i..]) * new Vector<float>(gains[i..])).CopyTo(samples[i..]);
        for (; i < samples.Length; i++)
            samples[i] *= gains[i];
    }

    private void FindNeeds(int start, Span<float> needs, float gain)
    {
        for (var i = 0; i < needs.Length; i++)
        {
            var at = start + i;
            var peak = (uint)at < (uint)peaks.Length ? peaks[at] * gain : 0;
            needs[i] = peak > most ? most / peak : 1;
        }
    }

    /// <summary>The least of each window; there are as many fewer as a window is long.</summary>
    private void FindLeast(ReadOnlySpan<float> values, Span<float> result)
    {
        var first = 0;
        var last = 0;
        for (var i = 0; i < values.Length; i++)
        {
            while (last > first && values[queue[last - 1]] >= values[i])
                last--;
            queue[last++] = i;
            if (i < 2 * half)
                continue;
            while (queue[first] < i - 2 * half)
                first++;
            result[i - 2 * half] = values[queue[first]];
        }
    }

    private static void RaisePeaks(float[] samples, float[] peaks)
    {
        var edge = new float[3 * Taps];
        var i = 0;
        for (; i < samples.Length; i += Vector<float>.Count)
        {
            var isInside = i >= Taps && i + Taps + Vector<float>.Count <= samples.Length;
            var from = samples;
            var at = i;
            if (!isInside)
            {
                // At the ends there is silence around the samples.
                from = edge;
                at = Taps;
                for (var k = 0; k < edge.Length; k++)
                    edge[k] = (uint)(i - Taps + k) < (uint)samples.Length ? samples[i - Taps + k] : 0;
            }
            var top = Vector.Abs(new Vector<float>(from, at));
            foreach (var filter in between)
            {
                var sum = Vector<float>.Zero;
                for (var k = 0; k < Taps; k++)
                    sum += new Vector<float>(from, at - Reach + 1 + k) * filter[k];
                top = Vector.Max(top, Vector.Abs(sum));
            }
            if (isInside)
                Vector.Max(top, new Vector<float>(peaks, i)).CopyTo(peaks, i);
            else
                for (var k = 0; k < Vector<float>.Count && i + k < peaks.Length; k++)
                    peaks[i + k] = Math.Max(peaks[i + k], top[k]);
        }
    }

    /// <summary>Interpolation filters for the points one, two and three quarters of the way to the next sample.</summary>
    private static float[][] Filters()
    {
        var filters = new float[Parts - 1][];
        for (var part = 1; part < Parts; part++)
        {
            var filter = filters[part - 1] = new float[Taps];
            for (var k = 0; k < Taps; k++)
            {
                var x = k - Reach + 1 - (double)part / Parts;
                filter[k] = (float)(Math.Sin(Math.PI * x) / (Math.PI * x) * Math.Pow(Math.Cos(Math.PI * x / (2 * (Reach + 1))), 2));
            }
            var sum = filter.Sum();
            for (var k = 0; k < Taps; k++)
                filter[k] /= sum;
        }
        return filters;
    }
}
