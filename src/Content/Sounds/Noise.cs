using System.Numerics;

namespace Zomvara.Content;

/// <summary>White noise with a spread of 1 that is the same in every build.</summary>
public struct Noise
{
    private ulong state;

    public Noise(string seed)
    {
        state = 14695981039346656037;
        foreach (var c in seed)
            state = (state ^ c) * 1099511628211;
    }

    /// <summary>The sum of four uniform random numbers: quick, and close to a normal distribution.</summary>
    public float Next()
    {
        var bits = Bits();
        var sum = (int)(ushort)bits + (ushort)(bits >> 16) + (ushort)(bits >> 32) + (ushort)(bits >> 48);
        return (sum - 131070) * (1.7320508f / 65536);
    }

    public float NextEven() => (Bits() >> 40) * (1f / (1 << 24));

    private ulong Bits()
    {
        state += 0x9E3779B97F4A7C15;
        var z = (state ^ (state >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return BitOperations.RotateLeft(z, 31) ^ z;
    }
}
