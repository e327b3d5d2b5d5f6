using System.Numerics;

namespace Zomvara;

// Numbers and vectors.
public static partial class ZVUtils
{
    /// <summary>Numbers that differ by less count as equal.</summary>
    private const double SmallMargin = 0.001;

    /// <summary>If min is above max, the result is max.</summary>
    public static int Clamp(int value, int min, int max) => Math.Min(Math.Max(value, min), max);

    public static float Clamp(float value, float min, float max) => Math.Min(Math.Max(value, min), max);

    public static int Clamp01(int value) => Clamp(value, 0, 1);

    public static float Clamp01(float value) => Clamp(value, 0, 1);

    public static bool WithinSmallMargin(float a, float b) => MathF.Abs(a - b) < (float)SmallMargin;

    public static bool WithinSmallMargin(double a, double b) => Math.Abs(a - b) < SmallMargin;

    /// <summary>Rounds up to the next multiple, or to a nearer one that is less than the small margin away.</summary>
    public static double CeilToNearestMultiple(double n, double multiple)
    {
        var quotient = n / multiple;
        var nearest = Math.Round(quotient) * multiple;
        return WithinSmallMargin(nearest, n) ? nearest : Math.Ceiling(quotient) * multiple;
    }

    public static Vector2 AngleToVec(float radians) => new(MathF.Cos(radians), MathF.Sin(radians));

    public static Vector2 LerpUnclampedVector(Vector2 a, Vector2 b, float t) => a + (b - a) * t;

    /// <summary>Wraps each coordinate into the range from 0 to its bound.</summary>
    public static Vector2 RepeatVector(Vector2 v, Vector2 bounds, bool forceNoXWrap = false, bool forceNoYWrap = false)
    {
        return new(forceNoXWrap ? v.X : Repeat(v.X, bounds.X), forceNoYWrap ? v.Y : Repeat(v.Y, bounds.Y));

        static float Repeat(float x, float bound) => Clamp(x - MathF.Floor(x / bound) * bound, 0, bound);
    }

    public static int IncrementWrap(int index, int count) => (index + 1) % count;

    public static int DecrementWrap(int index, int count) => index == 0 ? count - 1 : index - 1;

    public static double StandardDeviation(this IEnumerable<float> values)
    {
        var all = values as ICollection<float> ?? [.. values];
        var mean = all.Average(v => (double)v);
        return Math.Sqrt(all.Sum(v => (v - mean) * (v - mean)) / all.Count);
    }

    public static float OutQuad(float t, float duration) => 1 - (1 - t / duration) * (1 - t / duration);

    public static bool NegateIf(this bool value, bool negated) => value ^ negated;

    public static (int x, int y) RoundToInt(this Vector2 v) => ((int)MathF.Round(v.X), (int)MathF.Round(v.Y));
}
