/*
 * Checks the rules of the lifting game on their own objects, without opening its scene. Barbells
 * get their time from the test, through the moments of the presses and the length of each step, so
 * nothing waits for a clock. Simulated lifters play the levels with fixed seeds to show how hard
 * they are, and tables of values pin down the limits of ranks, places, balance and screen layouts.
 * The endless mode is driven by setting its round or its lives directly between calls.
 */
using Xunit;
using Zomvara.RozezoZideruzedori;
using LiftLevel = Zomvara.RozezoZideruzedori.Level;

namespace Zomvara.Game.Tests.Minigames;

public sealed class LiftingRuleTests
{
    private const float Frame = 1 / 60f;

    /// <summary>
    /// All levels but the last, which is the endless one. The tests share this array and only read
    /// it.
    /// </summary>
    private static readonly LiftLevel[] story = LiftLevels.Make()[..^1];

    [Fact]
    public void A_careful_beginner_wins_the_first_three_lifts()
    {
        // Each of the 40 seeds is one attempt at the level, and 34 wins are 85 percent.
        foreach (var level in story[..3])
            Assert.InRange(Enumerable.Range(1, 40).Count(seed => new SimulatedLifter(spread: 0.06, seed: seed).Lift(level).IsWon), 34, 40);
    }

    [Fact]
    public void A_good_player_wins_everything_and_comes_first()
    {
        // Each level counts with the best of five attempts, as a player may repeat it, and the sum
        // of these is the score of the campaign.
        var best = story.Select(static level =>
            Enumerable.Range(1, 5).Max(seed => new SimulatedLifter(spread: 0.025, pace: 1.2, seed).Lift(level).Score)
        );
        var entries = HighScores.With(best.Sum());
        Assert.Equal(Character.Athlete, entries[0].character);
    }

    [Fact]
    public void A_late_press_makes_the_side_fall_until_it_lies_on_the_floor()
    {
        var heard = new List<(bool, WeightSound)>();
        var barbell = new Barbell(0, 20) { onSound = (weight, sound) => heard.Add((weight.IsP1Weight, sound)) };
        Press(barbell, 0);
        Press(barbell, 0.5);
        // These are 45 steps, 0.75 seconds in all, and the side still holds. The further 0.1
        // seconds below make 0.85, which is too late for the next press.
        for (var time = 0.5f; time < 0.5f + 0.74f; time += Frame)
            barbell.Step(Frame, isOver: false);
        Assert.False(barbell.p1Weight.Inconsistency);
        barbell.Step(0.1f, isOver: false);
        Assert.True(barbell.p1Weight.Inconsistency);
        // Two seconds are enough for the fall. On the floor the side is no longer late and has
        // forgotten its presses, so a new attempt starts afresh.
        for (var i = 0; i < 120; i++)
            barbell.Step(Frame, isOver: false);
        Assert.False(barbell.p1Weight.Inconsistency);
        Assert.Equal(0, barbell.p1Y);
        Assert.Empty(barbell.p1Weight.hitTimes);
        // Both sides are pressed together and report to the same list, so only the sounds of the
        // first are compared. Wobble and Drop may come just once, although the fall takes many
        // steps.
        Assert.Equal(
            [WeightSound.Lift, WeightSound.AltLift, WeightSound.Wobble, WeightSound.Drop],
            heard.Where(static sound => sound.Item1).Select(static sound => sound.Item2)
        );
    }

    /// <summary>
    /// The rows lie close to both sides of the limit: between 4.8 and 5 for two plates, between 2.4
    /// and 2.5 for four.
    /// </summary>
    [Theory]
    [InlineData(2, 4.8f, Failure.None)]
    [InlineData(2, 5f, Failure.Speed)]
    // Heavy sides have to stay closer together.
    [InlineData(4, 2.4f, Failure.None)]
    [InlineData(4, 2.5f, Failure.Speed)]
    public void The_bar_topples_when_its_sides_are_too_far_apart(int load, float distance, Failure failure)
    {
        var barbell = new Barbell(0, 20);
        barbell.Load(load, load);
        barbell.p1Y = distance;
        // A step of no length judges the balance without moving the sides, so the distance stays
        // as it was set.
        barbell.Step(0, isOver: false);
        Assert.Equal(failure, barbell.failure);
        Assert.True(barbell.unbalancedWarning);
    }

    [Fact]
    public void A_lift_is_quick_or_slow_by_the_pace_of_its_level()
    {
        // Loads of 10 kg at the usual tempo: 1.333 presses a second are fast, 0.666 are slow.
        Assert.Equal(100, LiftScores.Speed(LiftScores.SecondsAt(1.333f, 50, 0.0816f), 1, 1, 220));
        Assert.Equal(0, LiftScores.Speed(LiftScores.SecondsAt(0.666f, 50, 0.0816f), 1, 1, 220));
        // A very long lift gets 0 too, not a score below it.
        Assert.Equal(0, LiftScores.Speed(1000, 1, 1, 220));
        // This barbell never rises at a slow pace.
        Assert.InRange(LiftScores.Speed(30, 6, 6, 165), 90, 100);
    }

    /// <summary>
    /// The rows sit on the edges: 200 is the first S and 199 still an A, 40 is the last D, and 2 is
    /// the last score with a letter.
    /// </summary>
    [Theory]
    [InlineData(200, "S")]
    [InlineData(199, "A")]
    [InlineData(159, "B")]
    [InlineData(40, "D")]
    [InlineData(39, "F")]
    [InlineData(2, "F")]
    [InlineData(1, "-")]
    [InlineData(-1, "-")]
    public void Scores_have_letters(int score, string rank) => Assert.Equal(rank, LiftLevel.GetRank(score));

    [Theory]
    [InlineData(2351, 1, Rank.Splus)]
    [InlineData(2350, 2, Rank.Splus)]
    [InlineData(2050, 3, Rank.Aplus)]
    [InlineData(649, 6, Rank.Dplus)]
    [InlineData(3, 7, Rank.Dplus)]
    public void An_equal_champion_stands_above_the_player(int score, int place, int rank)
    {
        // FindIndex counts from 0 and gives -1 if nothing is found, so places begin at 1 and a
        // missing player would show as 0.
        Assert.Equal(place, Array.FindIndex(HighScores.With(score), static entry => entry.character == Character.Athlete) + 1);
        Assert.Equal(rank, (int)HighScores.GetFinalRank(score));
    }

    [Fact]
    public void An_endless_run_gets_heavier_and_faster()
    {
        var infinite = new InfiniteMode();
        infinite.StartRun();
        var equal = new List<LiftLevel>();
        for (var round = 1; round <= 60; round++)
        {
            // The round is set by hand, so 60 rounds can be drawn without winning any.
            infinite.currentInfiniteModeRound = round;
            infinite.StartRound();
            var level = infinite.infiniteModeCurrentLevel!;
            if (level.player1Weight == level.player2Weight)
                equal.Add(level);
            // Only the heavier side is held to these ranges; the other may be lighter.
            var (least, most) = round switch
            {
                < 6 => (1, 2),
                < 12 => (3, 4),
                < 18 => (4, 5),
                _ => (4, 6),
            };
            Assert.InRange(Math.Max(level.player1Weight, level.player2Weight), least, most);
            // The tempo grows by 5 a round from round 17 on and stops at 260. In round 20 a level
            // of 220 is played at 220 + 4 * 5 = 240.
            Assert.Equal(Math.Min(260, level.bpm + Math.Max(0, round - 16) * 5), infinite.infiniteModeEffectiveBpm);
        }
        // Distinct drops repeated levels, so the lists differ as soon as a level with equal sides
        // is drawn twice in the run.
        Assert.Equal(equal.Distinct(), equal);
    }

    [Fact]
    public void Only_a_perfect_round_gives_back_a_life()
    {
        var infinite = new InfiniteMode();
        infinite.StartRun();
        infinite.WinRound("S", bestRound: 5);
        // A perfect round adds nothing to three lives. Round 2 isn't beyond the best round of 5,
        // so there is no record yet; the next win reaches round 3 and beats a best of 2.
        Assert.Equal((3, 2, false), (infinite.infiniteModeCurrentLives, infinite.currentInfiniteModeRound, infinite.hasObtainedBestRound));
        infinite.infiniteModeCurrentLives = 2;
        infinite.WinRound("A", bestRound: 2);
        Assert.Equal((2, true), (infinite.infiniteModeCurrentLives, infinite.hasObtainedBestRound));
        infinite.WinRound("S", bestRound: 2);
        Assert.Equal((3, true), (infinite.infiniteModeCurrentLives, infinite.hasEarnedExtraLife));
    }

    /// <summary>
    /// Wider screens gain their extras one after the other: none at 4:3, the slider and logo at 2,
    /// the heart monitor as well at 2.2.
    /// </summary>
    [Theory]
    [InlineData(4 / 3f, 4 / 3f, 37, 278, false, false)]
    [InlineData(2, 1, 59, 278, true, false)]
    [InlineData(2.2f, 1, 70, 295.6f, true, true)]
    public void Phones_fill_their_sides(float aspect, float cameraScale, float overlay, float border, bool hasSlider, bool hasMonitor)
    {
        var layout = PhoneLayout.For(aspect);
        Assert.Equal(cameraScale, layout.cameraScale, 0.01f);
        Assert.Equal(overlay, layout.overlayWidth, 0.01f);
        Assert.Equal(border, layout.borderWidth, 0.01f);
        Assert.Equal((hasSlider, hasMonitor), (layout.hasSliderAndLogo, layout.hasHeartMonitor));
    }

    /// <summary>
    /// Gives both sides the same moment, so neither gets ahead of the other by the press itself.
    /// </summary>
    private static void Press(Barbell barbell, double time)
    {
        barbell.Lift(ZVPlayer.P1, time);
        barbell.Lift(ZVPlayer.P2, time);
    }
}
