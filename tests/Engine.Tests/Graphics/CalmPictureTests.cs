/*
 * Checks that the calm picture softens flicker from four flashes a second, but neither slower
 * flicker nor what stands still. Flicker drives the boxes frame by frame and returns the darkest
 * and brightest value that a pixel of the flickering half had in the picture shown by the window.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class CalmPictureTests : SmallScreen
{
    private const double FrameSeconds = 1.0 / 60;

    private const int HalfWidth = 8;

    /// <summary>Half of the picture flickers, as a whole or in small squares that take turns. The other half stands still.</summary>
    [Theory]
    [InlineData(true, HalfWidth, 8, 1, true)]
    [InlineData(true, HalfWidth, 4, 1, true)]
    [InlineData(true, HalfWidth, 3, 1, false)]
    [InlineData(false, HalfWidth, 8, 1, false)]
    [InlineData(true, 1, 8, 1, true)]
    [InlineData(true, 1, 3, 1, false)]
    [InlineData(true, 1, 8, 0.42f, true)]
    [InlineData(true, 1, 4, 0.42f, true)]
    [InlineData(true, 1, 3, 0.42f, false)]
    public void Only_a_fast_flicker_is_softened_for_those_who_want_it_calm(
        bool calm,
        int square,
        int flashesASecond,
        float light,
        bool isSoftened
    )
    {
        var lit = new Color(light, light, light);
        using var game = new Headless(
            new AppOptions
            {
                title = "Test",
                folderName = "test",
                width = 160,
                height = 90,
                wantsCalmPicture = () => calm,
                start = () =>
                {
                    Scenes.Register("Empty", () => { });
                    Scenes.LoadNow("Empty");
                },
            },
            pictures: true
        );
        Looking();
        var flickering = new List<SpriteRenderer>();
        // A square of 8 gives one box that flickers as a whole, and a square of 1 gives 64 that
        // take turns.
        for (var y = 0; y < HalfWidth; y += square)
        for (var x = 0; x < HalfWidth; x += square)
            flickering.Add(Box(Color.white, x, y, square));
        Box(Color.red, 12, 2);

        // The result is dropped: this run only gives the softening time to settle before the next
        // one is measured.
        Flicker(seconds: 2.5);
        var (darkest, brightest) = Flicker(seconds: 1);
        // Unsoftened, even the dim light of 0.42 swings far more than 0.15.
        Assert.Equal(isSoftened, brightest - darkest < 0.15f);
        Assert.Equal(Color.red, Shown(140, 45));

        // It is sharp again soon after the flicker.
        foreach (var box in flickering)
            box.color = Color.white;
        // 90 frames are 1.5 seconds of a still picture.
        for (var i = 0; i < 90; i++)
            Frame();
        // The window must show the finished picture itself again, not a softened one that merely
        // looks alike.
        Assert.Same(GraphicsDevice.Finished, App.window!.shown);

        (float, float) Flicker(double seconds)
        {
            // Starts from the wrong ends, so that the first frame sets both.
            var (least, most) = (1f, 0f);
            for (var t = 0.0; t < seconds; t += FrameSeconds)
            {
                // On for the first half of each flash: at 8 a second, that is 1/16 s on and 1/16 s
                // off.
                var isOn = t * flashesASecond % 1 < 0.5;
                foreach (var box in flickering)
                {
                    // Neighbours are one square apart in x or y, so they get opposite turns, like
                    // a chessboard. While one half is lit the other is black, and the overall
                    // brightness stays level.
                    var isFirst = (int)(box.transform.position.X + box.transform.position.Y) / square % 2 == 0;
                    box.color = isOn == isFirst ? lit : Color.black;
                }
                Frame();
                // The boxes are grey or black here, so green alone tells the brightness.
                var shown = Shown(30, 45).g;
                (least, most) = (MathF.Min(least, shown), MathF.Max(most, shown));
            }
            return (least, most);
        }

        void Frame()
        {
            game.Frame(FrameSeconds);
            // Shown reads what the window shows, so each frame has to be brought there before it
            // is measured.
            game.ShowPicture();
        }
    }

    private static Color Shown(int x, int y) => Pixel(x, y, (RenderTexture)App.window!.shown!);
}
