using System.Globalization;
using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>
/// How hard the story is: simulated players press on every beat, but not exactly, and some of their tries at each level must succeed. The
/// errors are drawn with fixed seeds, so the result changes only with the levels.
/// </summary>
public static class StoryCurve
{
    private const string Argument = "curve ";
    private const int Tries = 10;
    private const double LongestLevelSeconds = 400;
    private const double SecondsAFrame = 1 / 60.0;

    /// <summary>The spread of a careful player's presses, and that of a beginner's, as standard deviations in seconds.</summary>
    private const double Careful = 0.035;
    private const double Beginner = 0.05;

    private static readonly Level[] firstDays = [Level.OrientalTechno, Level.Intimate, Level.OrientalInsomniac];

    /// <summary>The levels that everybody must pass to see the end.</summary>
    public static readonly Level[] Road = WardStory.road;

    public static void Run()
    {
        (Level Level, double Spread)[] players =
        [
            .. Road.Select(static level => (level, Careful)),
            .. firstDays.Select(static level => (level, Beginner)),
            (Level.Montage2, Beginner),
        ];
        var passed = new double[players.Length];
        // Each try is a game of its own, and a process can only hold one at a time.
        Parallel.For(
            0,
            players.Length,
            new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount },
            i => passed[i] = Child.Run(string.Create(CultureInfo.InvariantCulture, $"{Argument}{players[i].Level} {players[i].Spread}"))[0]
        );
        for (var i = 0; i < players.Length; i++)
        {
            var (level, spread) = players[i];
            var name = $"story: {level}, presses within {spread * 1000:0} ms";
            if (spread == Careful)
                Figure.AtLeast(name, passed[i], 9, "of 10");
            else if (level == Level.Montage2)
                Figure.AtMost(name, passed[i], 3, "of 10");
            else
                Figure.AtLeast(name, passed[i], 7, "of 10");
        }
    }

    public static bool RunChild(string argument)
    {
        if (!argument.StartsWith(Argument, StringComparison.Ordinal))
            return false;
        var words = argument[Argument.Length..].Split(' ');
        var level = Enum.Parse<Level>(words[0]);
        var spread = double.Parse(words[1], CultureInfo.InvariantCulture);
        Child.Answer(Enumerable.Range(0, Tries).Count(seed => Passes(level, spread, new Random(seed))));
        return true;
    }

    private static bool Passes(Level level, double spread, Random random)
    {
        using var play = new Play(level.ToString(), settings: "switcherTwoPlayer=0");
        if (!play.Scene.startTheGameCalled)
            play.Begin();
        var scene = play.Scene;
        var player = new BeatPlayer(ZVPlayer.P1, Play.P1, _ => spread * HumanError.Next(random));
        play.Until(
            () =>
            {
                player.Play(scene, SecondsAFrame);
                player.Answer(play);
                return scnGame.instance != scene;
            },
            LongestLevelSeconds
        );
        return ZVUtils.Passed(level);
    }
}
