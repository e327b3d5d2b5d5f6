using Zomvara.RozezoZideruzedori;
using LiftLevel = Zomvara.RozezoZideruzedori.Level;

namespace Zomvara.Game.Tests.Minigames;

/// <summary>Two hands that press as evenly as they can, each as often in a bar as there are plates on its side.</summary>
/// <param name="spread">The standard deviation of a press from its time, as a share of the time between two presses.</param>
/// <param name="pace">How much faster than the metronome they are.</param>
public sealed class SimulatedLifter(double spread = 0, double pace = 1, int seed = 1)
{
    private const double SecondsUntilGivenUp = 90;

    private readonly Random random = new(seed);

    public readonly record struct Result(bool IsWon, Failure Failure, double Seconds, int Consistency, int Speed)
    {
        /// <summary>From 0 to 200; 0 for a lost lift.</summary>
        public int Score => IsWon ? Consistency + Speed : 0;
    }

    public Result Lift(LiftLevel level, double framesASecond = 60)
    {
        var barbell = new Barbell(0, 23);
        barbell.Load(level.player1Weight, level.player2Weight);
        var next = new double[] { NextPress(level, 1, 0), NextPress(level, 2, 0) };
        var presses = new int[2];
        var now = 0.0;
        for (var frame = 1; now < SecondsUntilGivenUp; frame++)
        {
            now = frame / framesASecond;
            for (var player = 0; player < 2; player++)
            {
                if (next[player] > now)
                    continue;
                barbell.Lift(player == 0 ? ZVPlayer.P1 : ZVPlayer.P2, now);
                next[player] = NextPress(level, player + 1, ++presses[player]);
            }
            if (barbell.completed)
                return Score(level, barbell, now);
            barbell.Step((float)(1 / framesASecond), isOver: false);
            if (barbell.failure != Failure.None)
                return new(false, barbell.failure, now, 0, 0);
        }
        return new(false, Failure.None, now, 0, 0);
    }

    private static Result Score(LiftLevel level, Barbell barbell, double now)
    {
        var first = barbell.FirstPress!.Value;
        var consistency = Consistency(barbell.p1Weight) + Consistency(barbell.p2Weight);
        return new(
            true,
            Failure.None,
            now,
            consistency,
            LiftScores.Speed(now - first, level.player1Weight, level.player2Weight, level.bpm)
        );

        int Consistency(Weight weight) => Math.Clamp(weight.CalculateConsistency(first, now), 0, LiftScores.consistencyScoreMax);
    }

    private double NextPress(LiftLevel level, int player, int index)
    {
        var load = player == 1 ? level.player1Weight : level.player2Weight;
        var interval = 60 / level.bpm * LiftMetronome.MetronomeBeatsPerBar / load / pace;
        return 1 + interval * (index + spread * HumanError.Next(random));
    }
}
