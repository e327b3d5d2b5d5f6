namespace Zomvara;

/// <summary>Random numbers from one generator for the whole game. Tests seed it.</summary>
public static class RXRandom
{
    private static Random random = new();

    internal static void ResetStatics() => random = new Random();

    public static void Seed(int seed) => random = new Random(seed);

    public static int Int() => random.Next();

    public static int Int(int max) => max == 0 ? 0 : random.Next() % max;

    /// <summary>From low, included, to high, excluded.</summary>
    public static float Range(float low, float high) => low + (high - low) * (float)random.NextDouble();

    public static int Range(int low, int high) => low == high ? low : low + random.Next() % (high - low);

    /// <summary>0 to 1, both included.</summary>
    public static float Share() => random.Next(1 << 24) / (float)((1 << 24) - 1);

    public static void Shuffle<T>(IList<T> list) => Shuffle(list, random);

    internal static void Shuffle<T>(IList<T> list, Random random)
    {
        for (var n = list.Count; n >= 2; n--)
        {
            var k = random.Next(n);
            (list[k], list[n - 1]) = (list[n - 1], list[k]);
        }
    }
}
