using System.Diagnostics;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>Plays every level of the story with its pictures, and measures loading, frames and memory.</summary>
public static class StoryLevels
{
    private const string OneLevel = "level ";
    private const string AllInTurn = "levels in turn";
    private const double SecondsAFrame = 0.1;
    private const int MostTries = 5;

    /// <summary>Drawing takes most of the time, and all frames of a level look alike to it.</summary>
    private const int FramesForEachDrawn = 4;
    private const double LongestLevelSeconds = 400;
    private const int LevelsBeforeMemoryIsSteady = 10;
    private const double MostMemory = 1.1;
    private const double SecondsOfEachInTurn = 4;
    private const double SecondsOfPlainRoom = 8;
    private const double LongestSplashSeconds = 20;
    private const int FramesBetweenAnswers = 10;

    /// <summary>What is asked of each level, in the order of its answer.</summary>
    private static readonly (string Name, double Most, string Unit)[] figures =
    [
        ("ready to start", 1, "s"),
        ("worst frame before drawing", 8, "ms"),
        ("usual frame against a plain room", 3, "x"),
        ("memory", 600, "MB"),
    ];

    private static readonly Level[] levels = [.. LevelList.Goals.Select(static goal => Enum.Parse<Level>(goal.Level))];

    public static void Run()
    {
        var answers = new double[levels.Length][];
        // With all processors busy, each frame would wait for others.
        Parallel.For(
            0,
            levels.Length,
            new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) },
            i => answers[i] = Child.Run(OneLevel + levels[i])
        );
        for (var i = 0; i < levels.Length; i++)
        {
            // The others may have held this one up, so it gets more tries alone.
            for (var tries = 1; tries < MostTries && figures.Where((figure, f) => answers[i][f] > figure.Most).Any(); tries++)
                answers[i] = [.. answers[i].Zip(Child.Run(OneLevel + levels[i]), Math.Min)];
            for (var f = 0; f < figures.Length; f++)
                Figure.AtMost($"story: {levels[i]}, {figures[f].Name}", answers[i][f], figures[f].Most, figures[f].Unit, onlyShort: true);
        }
        Figure.PrintMet("story levels: ");
        var memory = Child.Run(AllInTurn)[0];
        // What the system counts as the program's memory varies by some hundredths.
        if (memory > MostMemory)
            memory = Math.Min(memory, Child.Run(AllInTurn)[0]);
        Figure.AtMost("story: memory after all levels, against the first ten", memory, MostMemory, "x");
    }

    public static bool RunChild(string argument)
    {
        if (argument == AllInTurn)
            PlayInTurn();
        else if (argument.StartsWith(OneLevel, StringComparison.Ordinal))
            PlayWhole(Enum.Parse<Level>(argument[OneLevel.Length..]));
        else
            return false;
        return true;
    }

    /// <summary>The level is played twice. Each frame counts with its better time, since other programs disturb some.</summary>
    private static void PlayWhole(Level level)
    {
        using var play = Start();
        var plain = Usual(Frames(play, SecondsOfPlainRoom));
        var loading = StoryLoading.SecondsOf(play, () => scnBase.GoToLevel(level.ToString()));
        var first = Frames(play, LongestLevelSeconds);
        loading = Math.Min(loading, StoryLoading.SecondsOf(play, () => scnBase.GoToLevel(level.ToString())));
        var second = Frames(play, LongestLevelSeconds);
        var frames = first.Zip(second, static (a, b) => (Before: Math.Min(a.Before, b.Before), Whole: Math.Min(a.Whole, b.Whole))).ToList();
        using var process = Process.GetCurrentProcess();
        Child.Answer(loading, frames.Max(static frame => frame.Before), Usual(frames) / plain, process.PeakWorkingSet64 / 1e6);

        static double Usual(List<(double Before, double Whole)> frames)
        {
            var drawn = frames.Where(static frame => frame.Whole > 0).Select(static frame => frame.Whole).Order().ToArray();
            return drawn[drawn.Length / 2];
        }
    }

    private static void PlayInTurn()
    {
        using var play = Start();
        // Like the game itself, this begins with the splash, which prepares shaders.
        scnBase.GoToScene(GC.SceneSplash);
        play.Game.Until(static () => Scenes.Active.name == GC.SceneLogo, LongestSplashSeconds);
        var early = 0L;
        for (var i = 0; i < levels.Length; i++)
        {
            if (i == LevelsBeforeMemoryIsSteady)
                early = MemoryInFirstLevel(play);
            PlayShortly(play, levels[i]);
        }
        Child.Answer((double)MemoryInFirstLevel(play) / early);
    }

    private static void PlayShortly(Play play, Level level)
    {
        scnBase.GoToLevel(level.ToString());
        play.Game.Frame();
        play.WaitForLevel();
        Frames(play, SecondsOfEachInTurn);
    }

    /// <summary>
    /// The bytes of the whole program, with pictures and sounds outside of the managed memory. Other levels show more or less, so it is always
    /// measured in the first one, after another level had its turn to push out what isn't needed any more.
    /// </summary>
    private static long MemoryInFirstLevel(Play play)
    {
        foreach (var level in (Level[])[levels[0], levels[1], levels[0]])
            PlayShortly(play, level);
        System.GC.Collect(System.GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GraphicsDevice.FreeUnseen();
        return Environment.WorkingSet;
    }

    private static Play Start()
    {
        var small = GameStart.Options with { width = scrVfxControl.CanvasWidth, height = scrVfxControl.CanvasHeight };
        var play = new Play(small, nameof(Level.MyLevel), pictures: true, AudioMode.NotesOnly, ["switcherTwoPlayer=0"]);
        DebugSettings.instance.Debug = false;
        return play;
    }

    /// <summary>
    /// Plays the loaded level. The result is the milliseconds of each frame, until the drawing begins and until it has ended; 0 if it wasn't
    /// drawn.
    /// </summary>
    private static List<(double Before, double Whole)> Frames(Play play, double mostSeconds)
    {
        var frames = new List<(double Before, double Whole)>();
        var scene = play.Scene;
        play.WaitForLevel();
        if (!scene.startTheGameCalled)
            play.Begin();
        DebugSettings.instance.Auto = true;
        var clock = new Stopwatch();
        for (
            var t = 0.0;
            t < mostSeconds && scnGame.instance == scene && SpeedrunValues.currentGameState != GameState.RankShown;
            t += SecondsAFrame
        )
        {
            if (Play.IsAsked && frames.Count % FramesBetweenAnswers == 0)
                play.Tap(Play.P1);
            play.Game.draws = frames.Count % FramesForEachDrawn == 0;
            GraphicsDevice.Finish();
            clock.Restart();
            play.Game.Frame(SecondsAFrame);
            var before = clock.Elapsed.TotalMilliseconds - (play.Game.draws ? GraphicsDevice.drawSeconds * 1000 : 0);
            GraphicsDevice.Finish();
            frames.Add((before, play.Game.draws ? clock.Elapsed.TotalMilliseconds : 0));
        }
        play.Game.draws = true;
        return frames;
    }
}
