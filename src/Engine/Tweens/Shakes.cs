using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Movements that end at their starting value.</summary>
public static class Shakes
{
    /// <summary>The maximum number of jolts, which is enough for the fastest shake over a whole song.</summary>
    private const int MaxJolts = 20_000;

    private static Random random = new(7);

    internal static void Reset() => random = new Random(7);

    /// <summary>
    /// A shake: jolts in changing directions. Vibrato is their number in a second, and randomness the angle in degrees by which each may
    /// differ from the opposite of the last one.
    /// </summary>
    public static Tween Shake(
        Func<Vector3> get,
        Action<Vector3> set,
        float seconds,
        Vector3 strength,
        int vibrato,
        float randomness,
        bool fadeOut,
        in TweenOptions options
    )
    {
        var count = Math.Clamp((int)(vibrato * seconds), 2, MaxJolts);
        var jolts = new Vector3[count + 1];
        var angle = random.NextSingle() * 360;
        for (var i = 1; i < count; i++)
        {
            angle += 180 + (random.NextSingle() * 2 - 1) * randomness;
            var (sin, cos) = MathF.SinCos(angle * (MathF.PI / 180));
            // A shake on one axis swings from side to side. On both axes, the directions go round.
            var way = strength.Y == 0 || strength.X == 0 ? new Vector3(i % 2 * 2 - 1) : new Vector3(cos, sin, cos);
            jolts[i] = way * strength * (fadeOut ? 1 - (float)i / count : 1);
        }
        return Follow(get, set, seconds, jolts, options);
    }

    /// <summary>A blow in one direction, which swings around the starting value until it ends there.</summary>
    public static Tween Punch(
        Func<Vector3> get,
        Action<Vector3> set,
        float seconds,
        Vector3 punch,
        int vibrato,
        float elasticity,
        in TweenOptions options
    )
    {
        var count = Math.Clamp((int)(vibrato * seconds), 2, MaxJolts);
        var points = new Vector3[count + 1];
        for (var i = 1; i < count; i++)
        {
            var left = 1 - (float)(i - 1) / count;
            points[i] = punch * left * (i % 2 == 1 ? 1 : -elasticity);
        }
        return Follow(get, set, seconds, points, options);
    }

    private static Tween Follow(Func<Vector3> get, Action<Vector3> set, float seconds, Vector3[] points, in TweenOptions options)
    {
        var start = Vector3.Zero;
        var snap = options.snap;
        var o = options with { ease = options.ease == Ease.Unset ? Ease.Linear : options.ease };
        return Tween.Run(
            () => start = get(),
            k =>
            {
                var at = Math.Clamp(k, 0, 1) * (points.Length - 1);
                var i = Math.Min((int)at, points.Length - 2);
                var offset = Vector3.Lerp(points[i], points[i + 1], Eases.Evaluate(Ease.OutQuad, at - i));
                set(start + (snap ? Vector3Math.Round(offset) : offset));
            },
            seconds,
            o
        );
    }
}
