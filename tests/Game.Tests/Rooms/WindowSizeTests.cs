/*
 * Checks which window sizes are offered on a monitor, which one is chosen on leaving full screen,
 * and whether a remembered place can be used again.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rooms;

public sealed class WindowSizeTests
{
    /// <summary>
    /// The sizes are 352x198 times 2, 3, 4 and so on, then the largest 16:9 size that fits:
    /// 1280x720 on 1280x1024. A size that is both is listed once.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, "704x396 1056x594 1408x792 1760x990 1920x1080")]
    [InlineData(1280, 1024, "704x396 1056x594 1280x720")]
    [InlineData(2560, 1080, "704x396 1056x594 1408x792 1760x990 1920x1080")]
    [InlineData(1408, 792, "704x396 1056x594 1408x792")]
    [InlineData(704, 396, "704x396")]
    public void Windows_are_multiples_of_the_picture_or_as_large_as_the_monitor(int width, int height, string expected) =>
        Assert.Equal(expected, string.Join(' ', WindowSizes.OfferedOn((width, height)).Select(static s => $"{s.width}x{s.height}")));

    [Theory]
    [InlineData(1920, 1080, "1760x990")]
    [InlineData(1280, 720, "1056x594")]
    [InlineData(1280, 800, "1280x720")]
    [InlineData(704, 396, "704x396")]
    public void Out_of_full_screen_the_window_leaves_room_for_its_title_bar(int width, int height, string expected)
    {
        var sizes = WindowSizes.OfferedOn((width, height));
        // The method returns an index into sizes. 1280x720 fits on 1280x800 with 80 rows to spare,
        // but not on 1280x720. If nothing smaller exists, the smallest size is taken.
        var (windowWidth, windowHeight) = sizes[WindowSizes.LargestWithTitleBar(sizes, (width, height))];
        Assert.Equal(expected, $"{windowWidth}x{windowHeight}");
    }

    /// <summary>
    /// At 1300 the window would end at 1300 + 704 = 2004, beyond 1920.
    /// </summary>
    [Theory]
    [InlineData(0, 200, false)]
    [InlineData(300, 200, true)]
    [InlineData(1300, 200, false)]
    public void A_window_returns_only_to_a_place_on_the_stage(int x, int y, bool returns) =>
        Assert.Equal(returns, scrVfxControl.IsOnStage((x, y), (704, 396), (1920, 1080)));
}
