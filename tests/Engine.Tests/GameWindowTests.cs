/*
 * Checks that a window too large for its monitor is scaled down as a whole, and that one that fits
 * keeps its size.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class GameWindowTests
{
    [Fact]
    public void A_window_that_is_too_large_for_its_monitor_becomes_smaller_in_its_shape()
    {
        using var game = Headless.Empty(pictures: true, width: 3000, height: 1000);
        var window = App.window!;
        // Pictures without a display have the size that was asked for.
        Assert.Equal(new Vector2(3000, 1000), window.size);
        var monitor = window.monitor!;
        // Three times too wide, so both sides shrink to a third: 5760 x 1920 becomes 1920 x 640 on
        // a monitor 1920 wide.
        window.SetResolution(3 * monitor.width, monitor.width, WindowMode.Windowed);
        Assert.Equal(new Vector2(monitor.width, monitor.width / 3), window.size);
        window.SetResolution(300, 100, WindowMode.Windowed);
        Assert.Equal(new Vector2(300, 100), window.size);
    }
}
