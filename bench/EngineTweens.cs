/*
 * Checks that many running tweens and routines stay cheap. Run holds 10,000 tweens against a loop
 * that works out the same easing by hand, and RunRoutines keeps 1,000 endless routines waiting.
 * Both first play 200 frames, so that one-time allocations are over before a steady frame is asked
 * to allocate nothing.
 */
namespace Zomvara.Bench;

/// <summary>Compares the time of tweens with a plain loop, and measures the memory of tweens and routines.</summary>
public static class EngineTweens
{
    private const int TweenCount = 10_000;
    private const int RoutineCount = 1_000;
    private const int FramesARound = 100;
    /// <summary>
    /// An hour is 216,000 frames of 1/60 s, so the tweens are still near their start after the
    /// first 200 frames and do not finish during a round.
    /// </summary>
    private const float Seconds = 3600;

    public static void Run()
    {
        using var game = Headless.Empty();
        var values = new float[TweenCount];
        for (var i = 0; i < TweenCount; i++)
        {
            // The lambdas need a copy of their own. The loop variable is shared, and would be
            // 10,000 for all of them afterwards, outside the array.
            var at = i;
            Tween.To(() => values[at], v => values[at] = v, 100, Seconds, new() { ease = Ease.InOutSine });
        }
        game.Frames(200);

        var elapsed = new float[TweenCount];
        var starts = new float[TweenCount];
        var plain = new float[TweenCount];
        var ratio = Measure.Ratio(
            () => game.Frames(FramesARound),
            () =>
            {
                for (var frame = 0; frame < FramesARound; frame++)
                for (var i = 0; i < TweenCount; i++)
                {
                    elapsed[i] += 1f / 60;
                    // The same curve as InOutSine: halfway, at 1,800 s, the cosine is 0 and the
                    // value is 50.
                    plain[i] = starts[i] + (100 - starts[i]) * ((1 - MathF.Cos(elapsed[i] / Seconds * MathF.PI)) / 2);
                }
            }
        );
        Figure.AtMost("tweens: 10,000 against a plain loop", ratio, 3, "times");
        Figure.AtMost("tweens: memory of a steady frame", Measure.Bytes(() => game.Frame()), 0, "bytes");
    }

    public static void RunRoutines()
    {
        using var game = Headless.Empty();
        var host = new GameObject("host").AddComponent<Host>();
        for (var i = 0; i < RoutineCount; i++)
            host.StartRoutine(Turns(i));
        game.Frames(200);
        Figure.AtMost("routines: memory of a steady frame of 1,000", Measure.Bytes(() => game.Frame()), 0, "bytes");

        static IEnumerator<Wait> Turns(int i)
        {
            while (true)
                yield return (i % 3) switch
                {
                    0 => Wait.Seconds(.02),
                    1 => Wait.RealSeconds(.02),
                    _ => Wait.Frame,
                };
        }
    }

    private sealed class Host : Component;
}
