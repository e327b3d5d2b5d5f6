/*
 * Plays whole levels with simulated players and checks how many mistakes the game counts, or
 * whether the level is passed. Run pairs each way of playing with its levels, hands each pair to a
 * child as a line of text, and turns the three numbers that come back into figures. In the child,
 * RunChild reads that text and Follow plays the level frame by frame. Both sides must agree on the
 * words of the argument and on the order of the numbers.
 */
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>
/// Whether levels are fair to presses. Players press exactly or always a little late, one of them sometimes presses twice, and another one
/// has a slow computer. One doesn't listen at all.
/// </summary>
public static class StoryPresses
{
    /// <summary>How a simulated player plays, and on what computer.</summary>
    private enum Way
    {
        /// <summary>Exact presses, but in each fast row one key bounces.</summary>
        Twice,

        /// <summary>Presses are always late, frames are long, and some of them very long.</summary>
        Late,

        /// <summary>Ten presses a second.</summary>
        Blind,
    }

    private const string Argument = "presses ";
    private const double LongestLevelSeconds = 400;
    private const double SecondsHeld = 0.06;

    /// <summary>A press further from the next beat than this cannot take it.</summary>
    private const double FastSeconds = GC.GAME_MARGIN_COUNTED;
    private const double BounceSeconds = 0.085;
    /// <summary>
    /// The figure's text in Run spells out this delay and the slow frame rate, so it has to change
    /// with them.
    /// </summary>
    private const double LateSeconds = 0.06;
    private const double UsualFrame = 1 / 60.0;
    private const double SlowFrame = 1 / 30.0;
    private const double Stall = 0.2;
    /// <summary>
    /// 19 frames of 1/30 s and one of 0.2 s make a stall about every 0.83 s, beginning with the
    /// first frame.
    /// </summary>
    private const int FramesBetweenStalls = 20;
    private const double BlindSeconds = 0.1;

    private static readonly Level[] fast = [Level.Smokin, Level.Montage, Level.Boss2Hard];
    private static readonly Level[] slow = [.. fast, Level.Heldbeats, Level.AthleteTherapy, Level.Garden, Level.Classy, Level.Lofi];

    public static void Run()
    {
        (Way Way, Level Level)[] players =
        [
            .. fast.Select(static level => (Way.Twice, level)),
            .. slow.Select(static level => (Way.Late, level)),
            .. LevelList.Goals.Select(static goal => (Way.Blind, Enum.Parse<Level>(goal.Level))),
        ];
        // Each child fills the slot of its own player, so it doesn't matter which one ends first.
        var answers = new double[players.Length][];
        Parallel.For(
            0,
            players.Length,
            new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount },
            i => answers[i] = Child.Run($"{Argument}{players[i].Way} {players[i].Level}")
        );
        for (var i = 0; i < players.Length; i++)
        {
            var (way, level) = players[i];
            var (mistakes, bounces, passed) = (answers[i][0], answers[i][1], answers[i][2]);
            // The real presses are exact, so each bounce may cost one mistake at most.
            if (way == Way.Twice)
                Figure.AtMost($"presses: {level}, mistakes for {bounces} presses too many", mistakes, bounces, "");
            else if (way == Way.Late)
                Figure.AtMost($"presses: {level}, mistakes at 30 frames a second, 60 ms late", mistakes, 0, "");
            else
                Figure.AtMost($"presses: {level}, passed without listening", passed, 0, "", onlyShort: true);
        }
        Figure.PrintMet("story presses: ");
    }

    public static bool RunChild(string argument)
    {
        if (!argument.StartsWith(Argument, StringComparison.Ordinal))
            return false;
        var words = argument[Argument.Length..].Split(' ');
        Follow(Enum.Parse<Way>(words[0]), Enum.Parse<Level>(words[1]));
        return true;
    }

    private static void Follow(Way way, Level level)
    {
        using var play = new Play(level.ToString(), settings: "switcherTwoPlayer=0");
        if (!play.Scene.startTheGameCalled)
            play.Begin();
        var scene = play.Scene;
        var late = way == Way.Late ? LateSeconds : 0;
        var player = new BeatPlayer(ZVPlayer.P1, Play.P1, _ => late);
        // So low that the first press counts as one after a long gap, in both local functions.
        var lastPress = double.MinValue;
        var hasBounced = false;
        var bounces = 0;
        var mistakes = 0f;
        var end = Audio.Time + LongestLevelSeconds;
        for (var frame = 0; scnGame.instance == scene && Audio.Time < end; frame++)
        {
            var slow = frame % FramesBetweenStalls == 0 ? Stall : SlowFrame;
            var seconds = way == Way.Late ? slow : UsualFrame;
            if (way == Way.Blind)
                PressBlindly();
            else
                player.Play(scene, seconds);
            if (way == Way.Twice && player.lastPress > lastPress)
                Bounce();
            player.Answer(play);
            // Keeps the highest count seen, and reads it before the frame that may replace the
            // scene.
            mistakes = Math.Max(mistakes, scene.mistakesManager.mistakes);
            play.Frame(seconds);
        }
        Child.Answer(mistakes, bounces, ZVUtils.Passed(level) ? 1 : 0);

        void PressBlindly()
        {
            if (Audio.Time < lastPress + BlindSeconds)
                return;
            lastPress = Audio.Time;
            play.PressAt(play.Now, SecondsHeld);
        }

        // Adds a short press 85 ms after a real one, once in each fast row. A gap longer than
        // FastSeconds since the last press starts a new row. The next press must be near enough to
        // belong to the row, but at least 0.17 s away, so that the bounce isn't nearer to it than
        // to the press before: with 0.15 s left, there is none.
        void Bounce()
        {
            if (player.lastPress - lastPress > FastSeconds)
                hasBounced = false;
            lastPress = player.lastPress;
            var untilNext = player.nextPress - lastPress;
            if (hasBounced || untilNext is > FastSeconds or < 2 * BounceSeconds)
                return;
            hasBounced = true;
            bounces++;
            // The press was timed by the audio, but PressAt counts from play.Now, so its distance
            // from the audio's time is carried over.
            play.PressAt(play.Now + lastPress - Audio.Time + BounceSeconds, SecondsHeld / 2, Key.J);
        }
    }
}
