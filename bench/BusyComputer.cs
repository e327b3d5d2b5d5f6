using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Zomvara.Bench;

/// <summary>
/// Finds out how much others hold this computer up, such as the other guests of its host. Beside what is measured, a thread does a small piece
/// of work again and again. It is always the same, so without others it would always take its shortest time.
/// </summary>
public sealed class BusyComputer : IDisposable
{
    private const int PauseMilliseconds = 20;
    private const int Numbers = 1 << 18;
    private const int Rounds = 8;

    private readonly Thread worker;
    private readonly float[] numbers = new float[Numbers];
    private readonly List<double> times = [];
    private bool ends;

    public BusyComputer()
    {
        worker = new Thread(Work);
        worker.Start();
    }

    /// <summary>How many times as long as at its best the work has taken until now, on average.</summary>
    public double Slowdown
    {
        get
        {
            lock (times)
                return times.Average() / times.Min();
        }
    }

    public void Dispose()
    {
        Volatile.Write(ref ends, true);
        worker.Join();
    }

    private void Work()
    {
        while (!Volatile.Read(ref ends))
        {
            var start = Stopwatch.GetTimestamp();
            Piece();
            lock (times)
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Thread.Sleep(PauseMilliseconds);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Piece()
    {
        for (var round = 0; round < Rounds; round++)
        for (var i = 0; i < numbers.Length; i++)
            numbers[i] = numbers[i] * 0.5f + i;
    }
}
