using System.Diagnostics;

namespace Zomvara.Bench;

/// <summary>Small helps for measuring: the best of several rounds, and the managed bytes that a piece of work takes.</summary>
public static class Measure
{
    /// <summary>Milliseconds of the quickest round: what the work costs when nobody disturbs it.</summary>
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

    /// <summary>The two in turn, so that both meet the same disturbances: how many times as long the first one takes.</summary>
    public static double Ratio(Action work, Action yardstick, int rounds = 15)
    {
        WarmUp(work);
        WarmUp(yardstick);
        var (best, bestYard) = (double.MaxValue, double.MaxValue);
        for (var i = 0; i < rounds; i++)
        {
            best = Math.Min(best, Best(work, 1));
            bestYard = Math.Min(bestYard, Best(yardstick, 1));
        }
        return best / bestYard;
    }

    /// <summary>Until the compiler has made its best of it.</summary>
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
