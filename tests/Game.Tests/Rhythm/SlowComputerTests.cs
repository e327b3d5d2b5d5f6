/*
 * Checks that long frames don't make a player's timing worse. The first test plays whole levels:
 * it plans a press and a release for each beat, hands them over with their own times just before
 * the frame that contains them, and expects no mistakes. The second does the same with a single
 * press in the calibration loop, whose offset must come from the time of the press.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Rhythm;

public class SlowComputerTests
{
    private const double LongestLevelSeconds = 400;
    private const double Late = 0.06;
    private const double Held = 0.06;
    private const double SlowFrame = 1 / 30.0;
    /// <summary>
    /// Longer than Late and Held together (0.12 s), so a whole tap can fall into one frame.
    /// </summary>
    private const double Stall = 0.2;

    /// <summary>The levels have held beats, so a long frame can contain a release and the next press, and also presses of both players.</summary>
    [Theory]
    [InlineData(Level.Heldbeats, 0)]
    [InlineData(Level.AthleteTherapy, 1)]
    public void Who_is_a_little_late_makes_no_mistake_when_frames_are_long(Level level, int two)
    {
        using var play = new Play(level.ToString(), settings: $"switcherTwoPlayer={two}").Begin();
        var keys = new PriorityQueue<(Key Key, bool Down), double>();
        var seen = new HashSet<Beat>();
        var presses = new HashSet<(Key, double)>();
        for (var frame = 0; SpeedrunValues.currentGameState != GameState.RankShown && play.Now < LongestLevelSeconds; frame++)
        {
            foreach (var beat in play.Scene.beats)
            {
                var key = beat.player == ZVPlayer.P2 ? Play.P2 : Play.P1;
                // The order matters, as both Add calls change their sets. Beats of one player at
                // the same time, rounded to 10 ms, share one press, since a key can't go down
                // twice.
                if (beat.player == ZVPlayer.CPU || beat.unhittable || !seen.Add(beat) || !presses.Add((key, Math.Round(beat.inputTime, 2))))
                    continue;
                keys.Enqueue((key, true), beat.inputTime + Late);
                keys.Enqueue((key, false), Late + (beat.isHeldClap ? beat.releaseTime : beat.inputTime + Held));
            }
            var seconds = frame % 10 == 0 ? Stall : SlowFrame;
            // Takes the keys that are due before the coming frame ends. The queue is sorted by
            // time, so releases and presses of both players arrive in their real order.
            while (keys.TryPeek(out var next, out var time) && time <= Audio.Time + seconds)
            {
                keys.Dequeue();
                Play.Move(next.Key, next.Down, time);
            }
            play.Frame(seconds);
        }
        Assert.Equal(1 + two, presses.Select(static press => press.Item1).Distinct().Count());
        Assert.True(presses.Count > 30);
        Assert.Equal(0, play.Mistakes);
    }

    [Fact]
    public void The_calibration_measures_presses_as_levels_judge_them()
    {
        using var played = new PlayedRows();
        var beeps = new BeepLoop { OnLight = static _ => { }, OnDark = static () => { } };
        beeps.Start(secondsABeat: 0.25, blinks: false);
        // The press is 0.06 s after the target, but the frame ends 0.2 s after it. Measuring at
        // the end of the frame would give 0.2 instead of 0.06.
        Play.Move(Play.P1, down: true, played.Now + beeps.NextTarget - beeps.time + Late);
        played.Frame(beeps.NextTarget - beeps.time + Stall);
        Assert.Equal(Late, beeps.inputOffset, 1e-6);
    }
}
