/*
 * Plays whole levels as player 1 with two keys that take turns and overlap, and expects no
 * mistakes. Before each step, the callback plans the keys for newly seen beats and then feeds
 * those that are due. PlanPress shares the count of presses and isStillDown with later calls, so
 * it relies on getting the beats in the order of their times.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Rhythm;

public class TwoFingersTests
{
    private const double LongestLevelSeconds = 400;
    private const double SecondsBetweenTaps = 0.3;
    private const double SecondsOfTap = 0.1;

    private static readonly Key[] fingers = [Key.J, Key.K];

    /// <summary>Each finger comes down before the last one goes up. While one holds a beat, the other taps along.</summary>
    [Theory]
    [InlineData(Level.Heldbeats)]
    [InlineData(Level.AthleteTherapy)]
    public void Fingers_that_take_turns_make_no_mistake(Level level)
    {
        using var play = new Play(level.ToString(), settings: "switcherTwoPlayer=0").Begin();
        var keys = new PriorityQueue<(Key Key, bool Down), double>();
        var seen = new HashSet<Beat>();
        var times = new HashSet<double>();
        var presses = 0;
        var isStillDown = false;
        play.Until(
            () =>
            {
                // Sorted because the turns of the fingers follow from the order of planning. Beats
                // at the same time, rounded to 10 ms, get one press.
                foreach (var beat in play.Scene.beats.OrderBy(static b => b.inputTime))
                    if (beat.player == ZVPlayer.P1 && !beat.unhittable && seen.Add(beat) && times.Add(Math.Round(beat.inputTime, 2)))
                        PlanPress(beat);
                while (keys.TryPeek(out var next, out var time) && time <= Audio.Time + 1.0 / 60)
                {
                    keys.Dequeue();
                    if (next.Down)
                        InputFeed.KeyDown(next.Key);
                    else
                        InputFeed.KeyUp(next.Key);
                }
                return SpeedrunValues.currentGameState == GameState.RankShown;
            },
            LongestLevelSeconds
        );
        Assert.True(presses > 30);
        Assert.Equal(0, play.Mistakes);

        void PlanPress(Beat beat)
        {
            var (finger, other) = (fingers[presses % 2], fingers[(presses + 1) % 2]);
            presses++;
            keys.Enqueue((finger, true), beat.inputTime);
            // The other finger made the press before and was left down. It goes up 0.1 s after
            // this press, so both are down for a moment.
            if (isStillDown)
                keys.Enqueue((other, false), beat.inputTime + SecondsOfTap);
            // A normal beat leaves its finger down until the next press is planned. A held beat
            // gets its release right here, so nothing is left over for the next call.
            isStillDown = !beat.isHeldClap;
            if (isStillDown)
                return;
            keys.Enqueue((finger, false), beat.releaseTime);
            // Taps keep 0.3 s away from both ends of the hold, so the other finger is up again
            // before the release. A hold of 1.4 s gets taps at 0.3, 0.6 and 0.9 s.
            for (var tap = beat.inputTime + SecondsBetweenTaps; tap < beat.releaseTime - SecondsBetweenTaps; tap += SecondsBetweenTaps)
            {
                keys.Enqueue((other, true), tap);
                keys.Enqueue((other, false), tap + SecondsOfTap);
            }
        }
    }
}
