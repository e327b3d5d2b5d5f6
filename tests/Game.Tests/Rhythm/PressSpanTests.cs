/*
 * Checks which time PressSpan gives a press that happened somewhere in a stall from 1 to 1.25 s,
 * for different beats around that span.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class PressSpanTests
{
    private static readonly HitWindow window = new(Perfect: 0.08f, Barely: 0.2f, Counted: 0.4f);

    [Theory]
    [InlineData(1, new double[0])]
    [InlineData(1.1, new[] { 1.1 })]
    [InlineData(1.25, new[] { 0.5, 1.5 })]
    [InlineData(1.05, new[] { 1.2, 1.05 })]
    // Whoever follows the song and is a little late doesn't mean the next beat.
    [InlineData(1, new[] { 0.96, 1.15 })]
    [InlineData(1.15, new[] { 0.9, 1.15 })]
    public void APressAfterAStallMeansTheEarliestBeatThatItHits(double expected, double[] beats) =>
        Assert.Equal(expected, Meant(beats, lastJudged: 0));

    /// <summary>
    /// The coming beat at 1.5 would pull the press to the end of the span, 1.25, but the beat
    /// judged at 0.95 is only 0.05 s before its start, so the answer is 1.
    /// </summary>
    [Fact]
    public void OnePressTooManyAfterAStallMeansTheBeatBefore() => Assert.Equal(1, Meant([1.5], lastJudged: 0.95));

    private static double Meant(double[] beats, double lastJudged) =>
        new PressSpan(1, 1.25).Meant(beats.Select(static beat => (beat, window)), lastJudged);
}
