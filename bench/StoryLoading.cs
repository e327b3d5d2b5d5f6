using System.Diagnostics;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>The levels of the first act: the time from the change of scene until the level is ready, and that of a restart.</summary>
public static class StoryLoading
{
    private const int Rounds = 3;

    private static readonly Level[] levels =
    [
        Level.OrientalTechno,
        Level.OpeningCreds,
        Level.OrientalDubstep,
        Level.Intimate,
        Level.IntimateH,
        Level.OrientalInsomniac,
    ];

    public static void Run()
    {
        // Songs are decoded beside the loading, and can start before their end is read. Only recorded sound waits for them.
        using var play = new Play(nameof(Level.Intro), pictures: true);
        var (slowest, slowestRestart) = (0.0, 0.0);
        foreach (var level in levels)
        {
            // Only the first time counts: later the level's pictures and sounds are there already.
            var load = SecondsOf(play, () => scnBase.GoToLevel(level.ToString()));
            var restart = double.MaxValue;
            for (var round = 0; round < Rounds; round++)
                restart = Math.Min(restart, SecondsOf(play, static () => scnBase.GoToScene(Zomvara.GC.SceneGame)));
            Console.WriteLine($"{level}: {load:F2} s, restart {restart:F2} s");
            slowest = Math.Max(slowest, load);
            slowestRestart = Math.Max(slowestRestart, restart);
        }
        Figure.AtMost("story: from the ward to a level that is ready", slowest, 0.5, "s");
        Figure.AtMost("story: restart", slowestRestart, 0.3, "s");
    }

    public static double SecondsOf(Play play, Action change)
    {
        var before = play.Scene;
        var clock = Stopwatch.StartNew();
        // Without a graphics card, drawing the loading sign would take longer than the loading.
        var drawing = 0.0;
        change();
        while (play.Scene == before || play.Scene is not { levelFinishedLoading: true })
        {
            play.Game.Frame(waitForTasks: false);
            drawing += GraphicsDevice.drawSeconds;
        }
        return clock.Elapsed.TotalSeconds - drawing;
    }
}
