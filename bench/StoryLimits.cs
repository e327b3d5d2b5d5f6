using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>
/// How many mistakes the story forgives, alone and for two. Simulated players press exactly, but for a share of their presses. Which ones
/// these are is drawn with fixed seeds, so the result changes only with the levels.
/// </summary>
public static class StoryLimits
{
    private const string Argument = "limits ";
    private const string EmptySeat = "alone";
    private const double SecondsAFrame = 1 / 60.0;
    private const double LongestLevelSeconds = 400;

    /// <summary>A wrong press is so early or late. It still means its beat.</summary>
    private const double SecondsWrong = 0.12;

    // One press in so many is wrong.
    private const int Middling = 6;
    private const int Good = 8;
    private const int Poor = 4;

    /// <summary>How many tries a player has beside an empty seat, on each side.</summary>
    private const int TriesAlone = 3;

    /// <summary>How many tries each player has at a level.</summary>
    private static readonly (int OneIn, int Tries)[] skills = [(Middling, 10), (Good, 4), (Poor, 4)];

    /// <summary>The fights that a pair loses at another number of mistakes than one player.</summary>
    private static readonly Level[] bosses = [Level.Boss2, Level.PaigesReckoning, Level.Bitterness];

    private static readonly Level[] fightsWithHearts = [Level.OrientalInsomniac, Level.Boss2, Level.InsomniacHard, Level.AthleteFinale];

    /// <summary>
    /// The fights that two players can lose before the end. In the first ones, each player has a heart, and when one is broken, the other breaks
    /// twice as fast.
    /// </summary>
    private static readonly Level[] fights =
    [
        .. fightsWithHearts,
        Level.Diduza,
        Level.Montage,
        Level.Montage2,
        Level.PaigesReckoning,
        Level.Bitterness,
    ];

    /// <summary>The levels that must be passed with a B to go on in the story.</summary>
    private static readonly Level[] walls =
    [
        Level.OrientalTechno,
        Level.Intimate,
        Level.SVT,
        Level.Smokin,
        Level.SongOfTheSea,
        Level.Garden,
        Level.Classy,
        Level.DistantDuet,
        Level.Heldbeats,
        Level.Invisible,
        Level.Steinway,
        Level.KnowYou,
        Level.CareLess,
        Level.LuckyBreak,
        Level.Freezeshot,
        Level.AthleteTherapy,
        Level.VododiDuet,
        Level.RivarRave,
        Level.Blurred,
    ];

    /// <summary>How many tries of one level ended well, for each of the skills.</summary>
    private readonly record struct Result(Level Level, int Players, double[] Passed)
    {
        public string Name => Players == 2 ? $"{Level} for two" : $"{Level}";
    }

    public static void Run()
    {
        Result[] results = [.. bosses.Concat(walls).SelectMany(static level => new Result[] { new(level, 1, []), new(level, 2, []) })];
        // Each try is a game of its own, and a process can only hold one at a time.
        Parallel.For(
            0,
            results.Length,
            new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount },
            i => results[i] = results[i] with { Passed = Child.Run($"{Argument}{results[i].Level} {results[i].Players}") }
        );
        var levels = results[(2 * bosses.Length)..];
        foreach (var level in levels)
            Figure.AtLeast($"limits: {level.Name}, {Named(Middling)}", level.Passed[0], skills[0].Tries / 2, "tries", onlyShort: true);
        foreach (var pair in results[..(2 * bosses.Length)].Chunk(2))
            Figure.AtLeast(
                $"limits: {pair[1].Name}, {Named(Middling)}",
                pair[1].Passed[0],
                pair[0].Passed[0] / 2,
                "tries",
                onlyShort: true
            );
        var left = new double[fights.Length][];
        Parallel.For(0, left.Length, i => left[i] = Child.Run($"{Argument}{fights[i]} {EmptySeat}"));
        for (var i = 0; i < left.Length; i++)
        {
            Figure.AtLeast($"limits: {fights[i]}, exact players who win beside an empty seat", left[i][0], 2, "", onlyShort: true);
            if (i >= fightsWithHearts.Length)
                Figure.AtLeast(
                    $"limits: {fights[i]} beside an empty seat, {Named(Middling)}",
                    left[i][1],
                    TriesAlone,
                    "tries",
                    onlyShort: true
                );
        }
        Figure.PrintMet("limits: ");
        Figure.AtLeast($"limits: a B with {Named(Middling)}", Share(0), 70, "%");
        Figure.AtLeast($"limits: a B with {Named(Good)}", Share(1), 90, "%");
        Figure.AtMost($"limits: a B with {Named(Poor)}", Share(2), 30, "%");

        double Share(int skill) => 100 * levels.Sum(level => level.Passed[skill]) / (levels.Length * skills[skill].Tries);
        static string Named(int oneIn) => $"one press in {oneIn} wrong";
    }

    public static bool RunChild(string argument)
    {
        if (!argument.StartsWith(Argument, StringComparison.Ordinal))
            return false;
        var words = argument[Argument.Length..].Split(' ');
        var level = words[0];
        if (words[1] == EmptySeat)
        {
            ZVPlayer[] seats = [ZVPlayer.P1, ZVPlayer.P2];
            Child.Answer(
                seats.Count(seat => Passes(level, two: true, int.MaxValue, seed: 0, seat)),
                seats.Sum(seat => Enumerable.Range(0, TriesAlone).Count(seed => Passes(level, two: true, Middling, seed, seat)))
            );
            return true;
        }
        var two = words[1] == "2";
        var answer = new List<double>();
        foreach (var (oneIn, tries) in skills)
            answer.Add(Enumerable.Range(0, tries).Count(seed => Passes(level, two, oneIn, seed)));
        Child.Answer([.. answer]);
        return true;
    }

    /// <param name="only">Nobody presses for the other player.</param>
    private static bool Passes(string level, bool two, int oneIn, int seed, ZVPlayer? only = null)
    {
        var random = new Random(seed);
        BeatPlayer[] players = [new(ZVPlayer.P1, Play.P1, Error), new(ZVPlayer.P2, Play.P2, Error)];
        var present = only is { } seat ? [players[(int)seat]] : players;
        using var play = new Play(level, settings: "switcherTwoPlayer=" + (two ? 1 : 0));
        if (!play.Scene.startTheGameCalled)
            play.Begin();
        var scene = play.Scene;
        var isOver = play.Until(
            () =>
            {
                if (scnGame.instance != scene || scene.currentLevel.failedLevel || SpeedrunValues.currentGameState == GameState.RankShown)
                    return true;
                foreach (var player in present)
                    player.Play(scene, SecondsAFrame);
                if (players[1].isIdle)
                    players[0].Answer(play);
                return false;
            },
            LongestLevelSeconds
        );
        var played = scene.currentLevel;
        return isOver && !played.isDefeat && (played.levelType == LevelType.Boss || played.IsPassingRank(Rank.B));

        double Error(bool isPress)
        {
            if (!isPress || random.Next(oneIn) != 0)
                return 0;
            return random.Next(2) == 0 ? -SecondsWrong : SecondsWrong;
        }
    }
}
