/*
 * Checks where Screen.Fit puts a picture in a window: 1920 x 1200 at 16:9 gives 1080 rows with 60
 * spare on either side, 1366 x 768 is used whole, and a shape of 0 fills the window.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class ScreenTests
{
    [Theory]
    [InlineData(1280, 720, 16f / 9, 0, 0, 1280, 720)]
    [InlineData(1366, 768, 16f / 9, 0, 0, 1366, 768)]
    [InlineData(1920, 1200, 16f / 9, 0, 60, 1920, 1080)]
    [InlineData(2560, 1080, 16f / 9, 320, 0, 1920, 1080)]
    [InlineData(1000, 700, 0, 0, 0, 1000, 700)]
    public void The_picture_keeps_its_shape_in_every_window(
        int width,
        int height,
        float shape,
        int x,
        int y,
        int pictureWidth,
        int pictureHeight
    ) => Assert.Equal((x, y, pictureWidth, pictureHeight), Screen.Fit(width, height, shape));
}
