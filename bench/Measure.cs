using System.Diagnostics;

namespace Zomvara.Bench;

/// <summary>Helpers for measuring: the best time of several rounds, and the managed memory that some work allocates.</summary>
public static class Measure
{
    /// <summary>The time of the fastest round in milliseconds, which other programs have disturbed least.</summary>
    public static double Best(Action work, int rounds = 7)
    {
        var best = double.MaxValue;
        for (var i = 0; i < rounds; i++)
        {
            var clock = Stopwatch.StartNew();
            work();
            best = Math.Min(best, clock.Elapsed.TotalMilliseconds);
        }
        return best;
    }

    /// <summary>
    /// How many times as long the work takes as the yardstick. They run in turn, so that other programs disturb both alike.
    /// </summary>
    public static double Ratio(Action work, Action yardstick, int rounds = 15)
    {
        WarmUp(work);
        WarmUp(yardstick);
        var best = double.MaxValue;
        var bestYard = double.MaxValue;
        for (var i = 0; i < rounds; i++)
        {
            best = Math.Min(best, Best(work, 1));
            bestYard = Math.Min(bestYard, Best(yardstick, 1));
        }
        return best / bestYard;
    }

    /// <summary>Repeats the work until the compiler has optimised it.</summary>
    public static void WarmUp(Action work)
    {
        var clock = Stopwatch.StartNew();
        while (clock.ElapsedMilliseconds < 700)
            work();
    }

    public static long Bytes(Action work)
    {
        var before = System.GC.GetAllocatedBytesForCurrentThread();
        work();
        return System.GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
