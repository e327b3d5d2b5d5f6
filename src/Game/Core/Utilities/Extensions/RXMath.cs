namespace Zomvara;

public static class RXMath
{
    public const float RTOD = 57.29578f;
    public const float DTOR = 0.017453292f;
    public const float DOUBLE_PI = 6.2831855f;
    public const float HALF_PI = 1.5707964f;
    public const float PI = 3.1415927f;
    public const float INVERSE_PI = 0.31830987f;
    public const float INVERSE_DOUBLE_PI = 0.15915494f;

    /// <summary>So many ranges are added before the remainder is taken, so that negative input is lifted above 0.</summary>
    private const int ManyRanges = 1_000_000;

    public static int Wrap(int input, int range) => (int)((input + (long)range * ManyRanges) % range);

    public static float Wrap(float input, float range) => (range * ManyRanges + input) % range;

    /// <summary>If min is above max, the result is min.</summary>
    public static int Clamp(int n, int min, int max) => Math.Max(Math.Min(n, max), min);

    public static float InverseLerp(double a, double b, double t) => (float)((t - a) / (b - a));

    public static float GetDegreeDelta(float start, float end) => Delta(start, end, 360);

    public static float GetRadianDelta(float start, float end) => Delta(start, end, DOUBLE_PI);

    /// <summary>Rises from 0 to 1 and falls back to 0 over each range.</summary>
    public static float PingPong(float input, float range)
    {
        var p = Wrap(input, range) / range;
        return p < 0.5f ? 2 * p : 1 - 2 * (p - 0.5f);
    }

    /// <summary>The remainder with the sign of b.</summary>
    public static float FlooredDivision(float a, float b) => a - MathF.Floor(a / b) * b;

    private static float Delta(float start, float end, float turn)
    {
        var d = (end - start) % turn;
        if (MathF.Abs(d) < turn / 2)
            return d;
        return d < 0 ? d + turn : d - turn;
    }
}
