using Xunit;

namespace Zomvara.Game.Tests.Editor;

public class TapTempoTests
{
    [Theory]
    [InlineData(0.5, 0.5, 120)]
    // Ten intervals of 150 and nine of 100 beats a minute
    [InlineData(0.4, 0.6, 126.3158)]
    public void Twenty_presses_give_the_mean_tempo(double odd, double even, double tempo)
    {
        var taps = new TapTempo();
        var time = 3.0;
        for (var press = 1; press < 20; press++)
        {
            Assert.Null(taps.Press(time));
            Assert.Equal(5 * press, taps.percent);
            // A second press in the same step of the clock doesn't count.
            Assert.Null(taps.Press(time));
            time += press % 2 == 1 ? odd : even;
        }
        Assert.Equal(tempo, taps.Press(time)!.Value, 0.001);
    }
}
