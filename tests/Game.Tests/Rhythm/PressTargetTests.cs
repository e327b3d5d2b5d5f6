/*
 * Pins down which beat a press is meant for when several are near. Each test builds a PressTarget
 * with the time of the press, adds candidate beats with their hit windows, and then asks Find for
 * the time of the chosen beat. Where looksAhead is false, the results show the plain choice of the
 * earliest candidate, so the difference between both calls is what looking ahead adds.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class PressTargetTests
{
    private static readonly HitWindow usual = new(0.08f, 0.2f, 0.4f);

    [Theory]
    [InlineData(1.05, 1.0, "the earliest beat is hit")]
    [InlineData(1.15, 1.0, "no other beat is hit either")]
    [InlineData(1.25, 1.3, "the next beat is hit")]
    [InlineData(1.34, 1.3, "of two later beats, the earlier one")]
    public void A_press_means_the_earliest_beat_unless_it_hits_a_later_one(double now, double expected, string because)
    {
        // The beats are added latest first, so the answer can't come from the order of the calls.
        // At 1.25 the press is 0.25 s after the first beat but 0.05 s before 1.3, inside the 0.08
        // s window, so it moves on.
        var target = new PressTarget(now, usual);
        foreach (var time in (ReadOnlySpan<double>)[1.35, 1.3, 1.0])
            target.Add(time, usual);
        Assert.True(expected == target.Find(looksAhead: true), because);
        Assert.Equal(1.0, target.Find(looksAhead: false));
    }

    [Theory]
    [InlineData(1.03, PressTarget.None, "it is close to the beat before, and hits nothing")]
    [InlineData(1.09, 1.2, "it is far from both beats, and too early for the next one")]
    [InlineData(1.15, 1.2, "it hits the next beat")]
    public void A_press_too_many_means_the_beat_before(double now, double expected, string because)
    {
        // The beat before is at 1 and is not a candidate. A press at 1.03 is within its 0.08 s and
        // gives None, while 1.09 is outside and goes to 1.2 although it hits nothing.
        var target = new PressTarget(now, usual, before: new(1, usual));
        target.Add(1.2, usual);
        Assert.True(expected == target.Find(looksAhead: true), because);
        Assert.Equal(1.2, target.Find(looksAhead: false));
    }

    [Fact]
    public void A_beat_with_a_window_of_its_own_keeps_the_presses_that_it_reaches()
    {
        var target = new PressTarget(1.3, usual);
        target.Add(1, HitWindow.Lenient);
        target.Add(1.3, usual);
        Assert.Equal(1, target.Find(looksAhead: true));
    }

    [Fact]
    public void Beats_that_need_no_press_are_never_waited_for()
    {
        var target = new PressTarget(1, usual);
        target.Add(1, usual, needsPress: false);
        Assert.Equal(double.MaxValue, target.Find(looksAhead: true));
    }

    [Theory]
    [InlineData(1.3, 1.3, 1.3, "it is too late for the first beat, and the next one is nearer")]
    [InlineData(1.25, 1.6, 1.0, "it is too late, but no other beat is nearer")]
    [InlineData(1.15, 1.3, 1.0, "it is a late hit")]
    public void Where_hits_reach_very_far_a_missed_beat_takes_no_press_from_the_next(
        double now,
        double second,
        double expected,
        string because
    )
    {
        // Perfect is wider here than Barely, so a hit alone can't decide. From 0.2 s after the
        // first beat on, the nearer beat wins: 1.25 is 0.25 s from beat 1 but 0.35 s from 1.6, so
        // it stays with beat 1.
        var widest = new HitWindow(0.4f, 0.2f, 0.4f);
        var target = new PressTarget(now, widest);
        target.Add(1, widest);
        target.Add(second, widest);
        Assert.True(expected == target.Find(looksAhead: true), because);
    }
}
