/*
 * Steps through the bars of one level and compares the light tones of the visible ones among its
 * first four rows.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public sealed class Act4Tests
{
    [Fact]
    public void Owls_who_are_there_together_lie_under_different_blankets()
    {
        const int owls = 4;
        const int lastBar = 42;
        using var play = new Play(nameof(Level.SteinwayH)).Begin();
        DebugSettings.instance.Auto = true;
        var together = 0;
        for (var bar = 2; bar <= lastBar; bar++)
        {
            Assert.True(play.Until(() => play.Clock.barNumber == bar, 10));
            var blankets = play.Scene.rows.Take(owls).Where(r => r.ent!.rowIsVisible).Select(r => r.ent!.tones.Light).ToArray();
            Assert.Equal(blankets.Distinct(), blankets);
            together = Math.Max(together, blankets.Length);
        }
        // Without this the test would also pass if no two owls were ever visible together, as a
        // single blanket has nothing to match.
        Assert.Equal(2, together);
    }
}
