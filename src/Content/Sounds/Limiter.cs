using System.Numerics;

namespace Zomvara.Content;

/// <summary>Looks ahead: the least gain that is needed nearby, then its mean, so that nothing clips and nothing is bent.</summary>
public static class Limiter
{
    private const int Parts = 4,
        Reach = 10,
        Taps = 2 * Reach;

    private static readonly float[][] between = Filters();

    public static void Run(StereoSound sound, double top, int window)
    {
        var gains = Gains(Peaks(sound), 1, top, window);
        for (var i = 0; i < gains.Length; i++)
        {
            sound.Left[i] *= gains[i];
            if (!sound.IsMono)
                sound.Right[i] *= gains[i];
        }
    }

    /// <summary>The height of the curve through the samples, near each of them: it is often higher than they are.</summary>
    public static float[] Peaks(StereoSound sound)
    {
        var peaks = new float[sound.Length];
        RaisePeaks(sound.Left, peaks);
        if (!sound.IsMono)
            RaisePeaks(sound.Right, peaks);
        return peaks;
    }

    /// <param name="gain">What the sound is going to be multiplied by.</param>
    public static float[] Gains(float[] peaks, float gain, double top, int window)
    {
        var need = new float[peaks.Length];
        var most = StereoSound.Gain(top);
        for (var i = 0; i < need.Length; i++)
            need[i] = Math.Min(1, most / Math.Max(peaks[i] * gain, 1e-9f));
        return Mean(Least(need, window), window);
    }

    private static void RaisePeaks(float[] samples, float[] peaks)
    {
        var padded = new float[samples.Length + 2 * Taps + Vector<float>.Count];
        samples.CopyTo(padded, Taps);
        var i = 0;
        for (; i < samples.Length; i += Vector<float>.Count)
        {
            var top = Vector.Abs(new Vector<float>(padded, i + Taps));
            foreach (var filter in between)
            {
                var sum = Vector<float>.Zero;
                for (var k = 0; k < Taps; k++)
                    sum += new Vector<float>(padded, i + Taps - Reach + 1 + k) * filter[k];
                top = Vector.Max(top, Vector.Abs(sum));
            }
            for (var k = 0; k < Vector<float>.Count && i + k < peaks.Length; k++)
                peaks[i + k] = Math.Max(peaks[i + k], top[k]);
        }
    }

    /// <summary>Weights that give the curve one, two and three quarters of the way to the next sample.</summary>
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

    private static float[] Least(float[] values, int window)
    {
        var least = new float[values.Length];
        var queue = new int[values.Length];
        int first = 0,
            last = 0,
            half = window / 2;
        for (var i = 0; i < values.Length + half; i++)
        {
            if (i < values.Length)
            {
                while (last > first && values[queue[last - 1]] >= values[i])
                    last--;
                queue[last++] = i;
            }
            if (i < half)
                continue;
            while (queue[first] < i - 2 * half)
                first++;
            least[i - half] = values[queue[first]];
        }
        return least;
    }

    private static float[] Mean(float[] values, int window)
    {
        var mean = new float[values.Length];
        var half = window / 2;
        double sum = 0;
        for (var i = -half; i <= half; i++)
            sum += At(i);
        for (var i = 0; i < mean.Length; i++)
        {
            mean[i] = (float)(sum / (2 * half + 1));
            sum += At(i + half + 1) - At(i - half);
        }
        return mean;

        float At(int i) => values[Math.Clamp(i, 0, values.Length - 1)];
    }
}
