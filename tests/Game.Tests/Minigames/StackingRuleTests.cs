using Xunit;

namespace Zomvara.Game.Tests.Minigames;

public sealed class StackingRuleTests
{
    /// <summary>The first block lies from -20 to 20, and the next one needs a beat for 100 units.</summary>
    [Theory]
    [InlineData(0, -20, 40, 0, 0, false)]
    [InlineData(0.04f, -20, 40, 4, 0, false)]
    [InlineData(0.96f, -20, 40, 4, 0, true)]
    [InlineData(0.05f, -15, 35, 5, 5, false)]
    [InlineData(0.95f, -20, 35, 5, 5, true)]
    [InlineData(0.39f, 19, 1, 39, 39, false)]
    [InlineData(0.61f, -20, 1, 39, 39, true)]
    public void Only_the_part_above_the_top_block_stays(float share, int x, int width, int overhang, int cut, bool early)
    {
        var stack = NewStack();
        var drop = stack.Drop(share)!.Value;
        Assert.Equal((x, width, overhang, cut, early), (drop.x, drop.width, drop.overhang, drop.cutWidth, drop.isEarly));
        Assert.Equal((x, width, 1), (stack.topX, stack.topWidth, stack.score));
    }

    [Theory]
    [InlineData(0.4f)]
    [InlineData(0.5f)]
    [InlineData(0.6f)]
    public void A_block_beside_the_stack_is_no_part_of_it(float share)
    {
        var stack = NewStack();
        Assert.Null(stack.Drop(share));
        Assert.Equal((0, 40), (stack.score, stack.topWidth));
    }

    [Fact]
    public void Small_mistakes_add_up_until_nothing_is_left()
    {
        var stack = NewStack();
        // 48 milliseconds late, then as much early, and so on
        for (var i = 0; stack.Drop(i % 2 == 0 ? 0.06f : 0.94f) is { } drop; i++)
            Assert.True(drop.width > 0 && drop.x >= -20 && drop.x + drop.width <= 20);
        Assert.Equal(6, stack.score);
        stack.Clear();
        Assert.Equal((-20, 40, 0), (stack.topX, stack.topWidth, stack.score));
    }

    [Fact]
    public void The_beats_are_right_after_any_pause()
    {
        var beats = new BeatCounter(0.8f);
        // Half a beat before the first one, in the second one, and after the window was closed for an hour
        Assert.Equal((0, 0.5f), At(-0.4));
        Assert.Equal((2, 0.25f), At(1));
        Assert.Equal((4501, 0.25f), At(3600.2));
        // The clock went back a little, just over a beat.
        Assert.Equal((4502, 0.001f), At(3600.801));
        Assert.Equal((4502, 0), At(3600.799));

        (int, float) At(double seconds)
        {
            beats.Follow(seconds);
            return (beats.next, MathF.Round(beats.share, 3));
        }
    }

    private static BlockStack NewStack() => new(firstX: -20, firstWidth: 40, laneWidth: 100, timingLeniency: 4);
}
