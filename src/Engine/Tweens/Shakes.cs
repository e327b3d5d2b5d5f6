using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Movements that end where they began.</summary>
public static class Shakes
{
    /// <summary>Enough for a whole song of the fastest; more only costs memory.</summary>
    private const int MostJolts = 20_000;

    private static Random random = new(7);

    internal static void Reset() => random = new Random(7);

    /// <summary>Jolts in changing directions: so many a second, each turned from the last one by up to "randomness" degrees.</summary>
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
        var count = Math.Clamp((int)(vibrato * seconds), 2, MostJolts);
        var jolts = new Vector3[count + 1];
        var angle = random.NextSingle() * 360;
        for (var i = 1; i < count; i++)
        {
            angle += 180 + (random.NextSingle() * 2 - 1) * randomness;
            var (sin, cos) = MathF.SinCos(angle * (MathF.PI / 180));
            // An axis alone swings from side to side; both together go round.
            var way = strength.Y == 0 || strength.X == 0 ? new Vector3(i % 2 * 2 - 1) : new Vector3(cos, sin, cos);
            jolts[i] = way * strength * (fadeOut ? 1 - (float)i / count : 1);
        }
        return Follow(get, set, seconds, jolts, options);
    }

    /// <summary>A blow that swings out around the starting value.</summary>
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
        var count = Math.Clamp((int)(vibrato * seconds), 2, MostJolts);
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
