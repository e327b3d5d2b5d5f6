using System.Numerics;

namespace Zomvara.Content;

/// <summary>Soft clipping, as of tubes and tape.</summary>
public static class Saturation
{
    /// <summary>Up to here the approximation below is close to the hyperbolic tangent.</summary>
    private const float Highest = 4.97f;

    /// <summary>Each sample becomes tanh(sample * drive) * level.</summary>
    public static void Run(Span<float> samples, float drive, float level)
    {
        var i = 0;
        for (; i <= samples.Length - Vector<float>.Count; i += Vector<float>.Count)
            (Tanh(new Vector<float>(samples[i..]) * drive) * level).CopyTo(samples[i..]);
        if (i == samples.Length)
            return;
        Span<float> rest = stackalloc float[Vector<float>.Count];
        rest.Clear();
        samples[i..].CopyTo(rest);
        (Tanh(new Vector<float>(rest) * drive) * level).CopyTo(rest);
        rest[..(samples.Length - i)].CopyTo(samples[i..]);
    }

    /// <summary>A continued fraction of seven steps. Its error is below -80 dB.</summary>
    private static Vector<float> Tanh(Vector<float> x)
    {
        x = Vector.Min(Vector.Max(x, new Vector<float>(-Highest)), new Vector<float>(Highest));
        var s = x * x;
        var above = x * (((s + new Vector<float>(378)) * s + new Vector<float>(17325)) * s + new Vector<float>(135135));
        var below = ((s * 28 + new Vector<float>(3150)) * s + new Vector<float>(62370)) * s + new Vector<float>(135135);
        return above / below;
    }
}
