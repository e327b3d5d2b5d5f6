using Xunit;

namespace Zomvara.Engine.Tests;

public class CalmPictureTests : SmallScreen
{
    private const double FrameSeconds = 1.0 / 60;

    /// <summary>Half of the picture flickers, the other half stands still.</summary>
    [Theory]
    [InlineData(true, 8, true)]
    [InlineData(true, 4, true)]
    [InlineData(true, 1, false)]
    [InlineData(false, 8, false)]
    public void Only_a_fast_flicker_is_softened_for_those_who_want_it_calm(bool calm, int flashesASecond, bool isSoftened)
    {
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
        var flickering = Box(Color.white, 0, 0, size: 8);
        Box(Color.red, 12, 2);

        Flicker(seconds: 2);
        var (darkest, brightest) = Flicker(seconds: 1);
        Assert.Equal(isSoftened, brightest - darkest < 0.15f);
        Assert.Equal(Color.red, Shown(140, 45));

        // It is sharp again soon after the flicker.
        flickering.color = Color.white;
        for (var i = 0; i < 45; i++)
            Frame();
        Assert.Same(GraphicsDevice.Finished, App.window!.shown);

        (float, float) Flicker(double seconds)
        {
            var (least, most) = (1f, 0f);
            for (var t = 0.0; t < seconds; t += FrameSeconds)
            {
                flickering.color = t * flashesASecond % 1 < 0.5 ? Color.white : Color.black;
                Frame();
                var light = Shown(30, 45).g;
                (least, most) = (MathF.Min(least, light), MathF.Max(most, light));
            }
            return (least, most);
        }

        void Frame()
        {
            game.Frame(FrameSeconds);
            game.ShowPicture();
        }
    }

    private static Color Shown(int x, int y) => Pixel(x, y, (RenderTexture)App.window!.shown!);
}
