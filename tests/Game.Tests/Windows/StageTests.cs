using Xunit;

namespace Zomvara.Game.Tests.Windows;

/// <summary>Monitors are written as "left top right bottom", the game's own one first.</summary>
public class StageTests
{
    [Theory]
    [InlineData("0 0 1920 1080", "0 0 1920 1080")]
    [InlineData("0 0 1920 1080, 1920 0 3840 1080", "0 0 3840 1080")]
    [InlineData("0 0 1920 1080, 1920 0 4480 1440", "0 0 4480 1080")]
    [InlineData("1920 0 3840 1080, 0 0 1920 1080, 3840 0 5760 1080", "0 0 5760 1080")]
    // The lower half of a high monitor has nothing beside it.
    [InlineData("0 0 1000 1000, 1000 0 2000 2000", "0 0 2000 1000")]
    // A gap, and a larger monitor that the game isn't on.
    [InlineData("0 0 800 600, 900 700 2900 2700", "0 0 800 600")]
    [InlineData("0 0 800 600, 0 -600 800 0", "0 -600 800 600")]
    public void Windows_dance_on_the_largest_rectangle_without_gaps(string monitors, string expected)
    {
        var all = Array.ConvertAll(monitors.Split(','), Read);
        Assert.Equal(Read(expected), Stage.Find(all, 0));
    }

    [Fact]
    public void Places_count_from_the_lower_left_corner()
    {
        var stage = new Stage(100, 50, 1100, 850);
        Assert.Equal(new Int2(110, 630), stage.ToDesktop((10, 20), (300, 200)));
        Assert.False(stage.Touches((1000, 0), (300, 200)));
        Assert.True(stage.Touches((-299, 0), (300, 200)));
    }

    private static Stage Read(string text) =>
        text.Trim().Split(' ') is [var left, var top, var right, var bottom]
            ? new(int.Parse(left), int.Parse(top), int.Parse(right), int.Parse(bottom))
            : default;
}
