using System.Diagnostics;
using Zomvara.Game.Tests.Rhythm;

namespace Zomvara.Bench;

/// <summary>
/// Measures the time and memory of a frame with sixteen classic rows at 300 BPM. Each has a beat in every bar, and four of them are held.
/// </summary>
public static class RhythmRows
{
    private const int Rows = 16;
    private const int Held = 4;
    private const int WarmBars = 40;
    private const int Frames = 5000;
    private const int EchoFrames = 2;

    public static void Run()
    {
        using var played = new PlayedRows(300, Rows);
        DebugSettings.instance.Auto = true;
        var game = played.Game;
        game.PreBar = bar =>
        {
            for (var row = 0; row < Rows; row++)
                _ = row < Held ? game.AddBeatHold(row, 0, 1, 1) : game.AddBeat(row, 0);
        };
        played.Start();
        while (game.Bars.Count < WarmBars)
            played.Frame();

        var times = new List<double>(Frames);
        var quiet = 0;
        var most = 0L;
        var last = Events(game);
        var calmFor = 0;
        for (var frame = 0; frame < Frames; frame++)
        {
            var before = System.GC.GetAllocatedBytesForCurrentThread();
            var began = Stopwatch.GetTimestamp();
            played.Frame();
            times.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
            var bytes = System.GC.GetAllocatedBytesForCurrentThread() - before;
            var now = Events(game);
            // The pulse of a beat is still processed one or two frames after it.
            calmFor = now == last ? calmFor + 1 : 0;
            last = now;
            if (calmFor <= EchoFrames)
                continue;
            quiet++;
            most = Math.Max(most, bytes);
        }
        times.Sort();
        Figure.AtMost("rhythm: median frame, 16 rows at 300 BPM", times[times.Count / 2], 0.1, "ms");
        Figure.AtMost("rhythm: memory of a frame without an event", most, 0, "bytes");
        Figure.AtLeast("rhythm: frames without an event", 100.0 * quiet / Frames, 25, "%");
    }

    /// <summary>
    /// A value that changes when a bar is prepared or begins, a beat sounds or is judged, an action runs, or a sound's object is made or
    /// removed.
    /// </summary>
    private static (int, int, int, int, int, int, int) Events(TestGame game)
    {
        var clock = scrConductor.instance;
        var sounds = AudioManager.Instance!;
        return (
            clock.barNumber,
            game.Bars.Count,
            game.Beats.Count,
            game.allHitOffsets.Count,
            clock.executes.Count,
            sounds.liveSources.Count,
            sounds.transform.childCount
        );
    }
}
