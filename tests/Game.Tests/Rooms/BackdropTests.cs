/*
 * Checks the scenes with depth that some room themes bring along, seen through their
 * BackdropCamera components. The first test walks one room through the themes without a restart,
 * so whatever a theme leaves behind shows up in the count for the next one. The second lets a
 * level event set the theme and looks at the sky.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Rooms;

public class BackdropTests
{
    [Fact]
    public void Every_theme_can_follow_every_other_and_scenes_with_depth_leave_with_their_theme()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        var scenes = 0;
        foreach (var theme in Enum.GetValues<ZVTheme>())
            for (var variant = 0; variant < 2; variant++)
            {
                room.PreloadTheme(theme, variant);
                Show(theme, variant);
                var seen = Seen();
                // Crosses fly before embers.
                var most = theme is ZVTheme.CrossesStraight or ZVTheme.CrossesFalling ? 2 : 1;
                Assert.True(seen.Length <= most, $"{theme} shows {seen.Length} scenes");
                // Counts pairs of theme and variant that have a scene, so the crosses with their
                // two cameras add one and not two.
                scenes += Math.Min(seen.Length, 1);
                if (seen.Length > 0)
                    Assert.Equal(CameraClear.DepthOnly, room.camera.clear);
            }
        Assert.Equal(20, scenes);

        // A theme without a scene has to give the room's camera its own clearing back, or old
        // pictures would stay behind it.
        Show(ZVTheme.HospitalWard, 0);
        Assert.Empty(Seen());
        Assert.Equal(CameraClear.Color, room.camera.clear);
        Assert.Empty(play.Complaints);

        void Show(ZVTheme theme, int variant)
        {
            room.ShowThemeBackgrounds(
                theme,
                disableEffects: true,
                hideOtherBackgrounds: true,
                affectRowContainers: true,
                firstRowOnFloorHack: false,
                paintRows: true,
                variant
            );
            play.Frame();
        }

        // Searches the whole game and not just the room, which is how a camera left over from an
        // earlier theme gets noticed.
        BackdropCamera[] Seen() => [.. GameObject.FindComponents<BackdropCamera>()];
    }

    [Theory]
    [InlineData("FloatingHeart", false)]
    [InlineData("ZenGarden", true)]
    public void Only_the_garden_has_a_sky_from_its_first_frame_on(string theme, bool hasSky)
    {
        using var play = new Play(
            RoomLevel.Text([0], $""" "bar": 1, "beat": 3, "type": "SetTheme", "rooms": [0], "preset": "{theme}" """)
        ).Begin();
        // Stops in the first frame in which the theme is set, so a sky that appears later fails
        // the test.
        Assert.True(play.Until(() => play.Scene.rooms[0].currentTheme != ZVTheme.None, 5));
        Assert.Equal(hasSky, GameObject.Find("ZenGarden_Sky")!.GetComponent<SpriteRenderer>()!.visible);
    }
}
