/*
 * Checks the flat layers behind the rows: their animation, their lifetime and how themes share
 * them. Most tests begin an empty level, call scrVfxControl or the room directly and then let the
 * clock run to a chosen time.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Rooms;

public class BackgroundTests
{
    private const double Beat = 0.5;

    [Fact]
    public void Layers_nod_with_the_beat_and_hold_their_last_picture()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var layer = Vfx.AddBgSingle("SakuraTreeSS", [0, 1, 2], 9).SetFollowBeat(FollowBeatType.HeadbobStyle);
        // Nine pictures a second are one per 0.22 beats. At 2.35 the nod is 0.35 beats old and
        // shows picture 1, at 2.9 it would be past the end and holds picture 2, and beat 3 starts
        // it again.
        foreach (var (time, frame) in (ReadOnlySpan<(double, int)>)[(2.1, 0), (2.35, 1), (2.6, 2), (2.9, 2), (3.1, 0)])
        {
            play.RunTo(time * Beat);
            Assert.Equal((time, frame), (time, layer.currentFrame));
        }
    }

    [Fact]
    public void An_animation_without_a_loop_stops_on_its_last_picture()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var ends = 0;
        var layer = Vfx.AddBgSingle("TreesSS", [0, 1, 2, 3], 4).OnAnimationEnd(() => ends++);
        layer.loopAnimation = false;
        // Four pictures at four a second take one second, so two seconds would be enough for a
        // second round and a second call.
        play.RunTo(play.Now + 2);
        Assert.Equal((3, 1, false), (layer.currentFrame, ends, layer.mAnimated));
    }

    [Theory]
    [InlineData("Matrix/0")]
    [InlineData("MatrixAlt/2")]
    [InlineData("Sakura/5")]
    [InlineData("OrientalTechno/4")]
    [InlineData("IntimateNew_Sunset/0")]
    [InlineData("Intimate_CoupleSS/5")]
    [InlineData("StarboyCutoutSpace")]
    public void Story_levels_find_their_pictures(string name)
    {
        using var game = new Headless(GameStart.Options with { resourceFolder = BuiltContent.Folder });
        Assert.NotNull(Resources.FindSprite("Places/" + name));
    }

    [Fact]
    public void An_obstruction_goes_when_its_time_is_over_or_the_next_one_comes()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        play.RunTo(0.1);
        Vfx.AddObstruction("SkySS", 0, 2);
        // Kept here because the next obstruction takes its place in currentObstruction.
        var first = Vfx.currentObstruction!;
        play.RunTo(3 * Beat);
        Assert.False(first.visible);
        Vfx.AddObstruction("NeonMuseum", 3);
        Assert.Equal((false, true), (first.Exists(), Vfx.currentObstruction!.visible));
    }

    [Fact]
    public void Themes_that_share_their_layers_have_them_once()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        var before = Vfx.backgrounds.Count;
        room.PreloadTheme(ZVTheme.Sky, variant: 1);
        room.PreloadTheme(ZVTheme.NightSky);
        // The two themes add one layer between them. It is the last in the list, and the theme
        // None hides it without taking it out.
        Assert.Equal(before + 1, Vfx.backgrounds.Count);
        room.ShowThemeBackgrounds(ZVTheme.Sky, variant: 1);
        Assert.True(Vfx.backgrounds[^1].visible);
        room.ShowThemeBackgrounds(ZVTheme.None);
        Assert.False(Vfx.backgrounds[^1].visible);
    }

    [Fact]
    public void Level_files_load_registered_templates_only()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        Assert.Throws<ArgumentException>(() => play.Scene.currentLevel.LoadPublicPrefab("../Levels/Anything"));
    }

    /// <summary>
    /// A property and not a field, so that it is read anew at each use, after the test has made its
    /// own Play.
    /// </summary>
    private static scrVfxControl Vfx => ZVBase.Vfx;
}
