using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public class Act3Tests
{
    private const float UpsideDown = 180;

    [Fact]
    public void A_second_town_hangs_from_the_sky()
    {
        using var play = new Play(nameof(Level.DistantDuetH)).Begin();
        play.RunTo(1);
        // The day's town is a room of its own.
        var day = play.Scene.rooms[1];
        Assert.Equal(ZVTheme.Skyline, day.currentTheme);
        Assert.Equal(UpsideDown, day.moveRoomAngle);

        // Charts can also hang the same town there again.
        ((Level_DistantDuet)play.Scene.currentLevel).ToggleSecondSky(true);
        Background[] town = [.. ZVBase.Vfx.backgrounds.Where(static layer => layer.transform.angle == UpsideDown)];
        Assert.Equal(2, town.Length);
        foreach (var layer in town)
        {
            // Its picture reaches from here to the left and upwards.
            var corner = layer.transform.position;
            Assert.True(layer.visible);
            Assert.InRange(corner.X, scrVfxControl.ZVWidth, layer.tiledSprite.size.X);
            Assert.InRange(corner.Y, scrVfxControl.ZVHeight * 2 / 3, scrVfxControl.ZVHeight - 1);
        }
    }
}
