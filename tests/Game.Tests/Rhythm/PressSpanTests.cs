using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class PressSpanTests
{
    [Theory]
    [InlineData(1, new double[0])]
    [InlineData(1, new[] { 0.95, 2 })]
    [InlineData(1.1, new[] { 1.1 })]
    [InlineData(1.25, new[] { 0.5, 1.5 })]
    [InlineData(1.05, new[] { 1.2, 1.05 })]
    public void APressAfterAStallCountsWhereItIsNearestToABeat(double expected, double[] beats) =>
        Assert.Equal(expected, new PressSpan(1, 1.25).Nearest(beats));
}
