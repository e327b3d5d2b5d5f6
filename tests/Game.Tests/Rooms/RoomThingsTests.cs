/*
 * Checks what a room's theme effects show and what they leave behind when they overlap, repeat or
 * end. A test begins a short chart in its own Play, calls the room's methods directly and then
 * reads the room's fields or the rendered picture. Time moves on through RunTo, Until and Frame,
 * so an assert straight after a call sees its immediate result, and one after a run sees where its
 * animation ended. Tests that read pixels ask for pictures and take the bytes in groups of four.
 * Two of the tree tests get their room from WithTree.
 */
using System.Numerics;
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Rooms;

public class RoomThingsTests
{
    [Fact]
    public void As_many_eyes_shut_as_a_level_says()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        room.AddThemeFX(ZVThemeFX.EyesBig, floatX: 0, floatY: -30, effectIntensity: 0.75f);
        // An intensity of 0.75 leaves 300 of the 400 eyes open and 100 shut. The drift of (0, -30)
        // is kept as a speed of 30 and an angle of -90 degrees.
        var eyes = room.eyesBig!;
        Assert.Equal((100, 300, 30f, -90f), (eyes.eyesClosed.Count, eyes.eyesOpen.Count, eyes.scrollSpeed, eyes.scrollAngle));
        room.EyesToggle(isSmall: false, 50, equally: true);
        Assert.Equal((100, 100), (eyes.eyesClosed.Count, eyes.all.Count(static e => e.closed)));
        // A blink shuts all 400 eyes on the screen but leaves eyesClosed at 100, because that list
        // holds the eyes that stay shut. After the blink the drawn count must fall back to the
        // list's 100.
        room.EyesBlink(isSmall: false, 150);
        Assert.Equal((100, 400), (eyes.eyesClosed.Count, eyes.all.Count(static e => e.closed)));
        play.RunTo(1);
        Assert.Equal(100, eyes.all.Count(static e => e.closed));
        room.EyesBlink(isSmall: false, 100);
        // Closing comes in the middle of a blink and has to win: if the end of the blink still
        // opened its eyes, fewer than 400 would be shut at second 2.
        eyes.EyesClose(1);
        play.RunTo(2);
        Assert.Equal(400, eyes.all.Count(static e => e.closed));
    }

    [Fact]
    public void Eyes_that_blink_while_others_shut_open_again()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        room.AddThemeFX(ZVThemeFX.EyesBig, effectIntensity: 0.75f);
        room.EyesBlink(isSmall: false, 100);
        // The toggle arrives while the blink has the eyes shut. Which eyes it picks is left open,
        // so the count is checked as a range, and the sets are compared to show that the drawn
        // eyes agree with eyesClosed one by one.
        room.EyesToggle(isSmall: false, 25, equally: false);
        play.RunTo(1);
        var eyes = room.eyesBig!;
        Assert.InRange(eyes.eyesClosed.Count, 101, 199);
        Assert.Equal(eyes.eyesClosed.ToHashSet(), eyes.all.Where(static e => e.closed).ToHashSet());
    }

    [Fact]
    public void Eyes_that_blink_as_a_fight_is_lost_open_again()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        room.AddThemeFX(ZVThemeFX.EyesBig, effectIntensity: 1);
        // The tweens are killed at two points of a blink, 0.1 and 0.4 seconds in. The Contains
        // assert proves that a blink is really under way at that moment, as the test would
        // otherwise pass without testing anything. A second later no eye may be stuck on a blink
        // frame.
        foreach (var secondsBefore in (ReadOnlySpan<double>)[0.1, 0.4])
        {
            room.EyesBlink(isSmall: false, 100);
            play.RunTo(play.Now + secondsBefore);
            Assert.Contains(room.eyesBig!.all, static e => e.blinkFrame != 0);
            Tweens.KillAllExcept(GC.NoKillOnReloadGeneral);
            play.RunTo(play.Now + 1);
            Assert.DoesNotContain(room.eyesBig.all, static e => e.blinkFrame != 0);
        }
    }

    /// <summary>
    /// Seven balloons are up. The number popped is rounded up and is at least one: 0.5 of 7 is 3.5,
    /// so 4 pop and 3 are left; 0.3 gives 2.1, so 3 pop and 4 are left; a share of 0 still pops one
    /// and leaves 6.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(0.5f, 3)]
    [InlineData(0.3f, 4)]
    [InlineData(0, 6)]
    public void A_share_of_the_balloons_pops(float share, int left)
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        room.AddThemeFX(ZVThemeFX.Balloons);
        Assert.True(play.Until(() => room.sparklineBalloons!.GetComponentsInChildren<SpriteAnimator>().Count == 7));
        // The long delay keeps new balloons from joining the count during the half second in which
        // the popped ones disappear.
        room.SetBalloonsSpawnDelay(100);
        room.PopBalloons(share);
        play.RunTo(play.Now + 0.5);
        Assert.Equal(left, room.sparklineBalloons!.GetComponentsInChildren<SpriteAnimator>().Count);
    }

    [Fact]
    public void Film_bars_can_be_there_from_the_first_beat()
    {
        const string bars = """ "bar": 1, "beat": 1, "type": "SetVFXPreset", "preset": "CutsceneMode", "rooms": [0], "enable": true """;
        using var play = new Play(RoomLevel.Text([0], bars)).Begin();
        play.RunTo(1);
        Assert.Equal((GameState.Cutscene, true), (play.Scene.gameState, ZVBase.Vfx.letterboxTop.activeSelf));
    }

    [Fact]
    public void Dark_edges_keep_their_strength_until_the_music_has_changed_it()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        // The strength is set before the effect is on, and turning the effect on must not reset
        // it. Once the flicker has run and been turned off, the next plain vignette starts at full
        // strength instead of the 0.1 set meanwhile.
        room.SetVignetteAlpha(0.5f);
        room.AddThemeFX(ZVThemeFX.Vignette);
        Assert.Equal(0.5f, room.vignette.color.a);
        room.AddThemeFX(ZVThemeFX.VignetteFlicker);
        room.SetVignetteAlpha(0.1f);
        room.DisableThemeFX(ZVThemeFX.VignetteFlicker);
        room.AddThemeFX(ZVThemeFX.Vignette);
        Assert.Equal(1, room.vignette.color.a);
    }

    [Fact]
    public void A_tree_grows_as_it_was_told_last()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = WithTree(play);
        var tree = room.proceduralTree!;
        room.EditTree("thickness", 10, 4, "Linear");
        // The later edit replaces the running one. Were the longer edit towards 10 still alive,
        // the thickness would not rest at 3 after one second.
        room.EditTree("thickness", 3, 1, "Linear");
        room.EditTree("branchesPerIteration", 3.5f, 0, "Linear");
        // Property names are case-sensitive: this one matches nothing, so the 9 is ignored and the
        // 3.5 set before, rounded to 4, stays.
        room.EditTree("BranchesPerIteration", 9, 0, "Linear");
        play.RunTo(1);
        Assert.Equal((3, 4), (tree.thickness, tree.branchesPerIteration));
    }

    /// <summary>The strip of light across the rows of the lower player has no lower end in the room.</summary>
    [Fact]
    public void A_tree_has_no_light_of_presses_in_its_picture()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = WithTree(play);
        var camera = room.proceduralTree!.camera;
        // The camera's height plus its far plane is taken as the highest point that it can see.
        // That has to stay below the lower player's rows.
        Assert.True(camera.transform.position.Y + camera.farPlane < room.playerBounds[(int)ZVPlayer.P2].min);
    }

    [Fact]
    public void No_tree_is_in_the_picture_of_another_rooms_tree()
    {
        // Allowance for how far a crown may reach from its tree towards the next camera. It is
        // added to the far plane because a tree can stand out of range and still stretch its
        // branches into the picture.
        const float largestCrown = 1000;
        using var play = new Play(RoomLevel.Text([0, 1])).Begin();
        var cameras = new List<Camera>();
        foreach (var room in play.Scene.rooms)
        {
            room.ShowThemeBackgrounds(ZVTheme.ProceduralTree);
            cameras.Add(room.proceduralTree!.camera);
        }
        for (var i = 1; i < cameras.Count; i++)
            Assert.True(
                Vector3.Distance(cameras[i - 1].transform.position, cameras[i].transform.position) > cameras[i].farPlane + largestCrown
            );
    }

    [Fact]
    public void Pieces_of_glass_show_the_whole_room_also_from_a_band()
    {
        const string glass = """ "bar": 2, "beat": 1, "type": "SetVFXPreset", "preset": "GlassShatter", "rooms": [0], "enable": true """;
        using var play = new Play(RoomLevel.Text([0, 1], glass), pictures: true).Begin();
        var room = play.Scene.rooms[0];
        room.ShowThemeBackgrounds(ZVTheme.HospitalWard);
        ZVBase.Vfx.roomsAnimationDuration = 0;
        ZVBase.Vfx.ShowRooms("0,1");
        play.Frame();
        // Emptying the texture removes what was drawn before the room became a band. Without this,
        // old pixels could hide a part that the next frame leaves undrawn. An alpha of 0 in the
        // glass then marks such a gap.
        GraphicsDevice.Clear(room.renderTexture!, Color.clear);
        play.Frame();
        room.AddThemeFX(ZVThemeFX.GlassShatter);
        var picture = (RenderTexture)room.glass!.GetComponentsInChildren<MeshRenderer>()[0].texture!;
        Assert.DoesNotContain(GraphicsDevice.ReadBack(picture).Chunk(4), static pixel => pixel[3] == 0);
    }

    [Fact]
    public void Mirrors_do_not_keep_the_hand_that_waited_in_front_of_the_rooms()
    {
        const string mirrors = """ "bar": 1, "beat": 1, "type": "SetTheme", "preset": "HallOfMirrors", "rooms": [0] """;
        using var play = new Play(RoomLevel.Text([0], mirrors), pictures: true).Begin();
        play.RunTo(1);
        const int lastRows = 20;
        // A pixel is four bytes, so width times 20 chunks from the end are the last 20 rows. They
        // must be black; alpha is left out of the sum.
        var bottom = play.Picture.Chunk(4).TakeLast(Screen.width * lastRows);
        Assert.DoesNotContain(bottom, static pixel => pixel[0] + pixel[1] + pixel[2] > 0);
    }

    /// <summary>Only one that was on leaves the pictures before under the next one there.</summary>
    [Theory]
    [InlineData(ZVTheme.Matrix, false, CameraClear.Color)]
    [InlineData(ZVTheme.Matrix, true, CameraClear.DepthOnly)]
    [InlineData(ZVTheme.CubesFalling, false, CameraClear.DepthOnly)]
    [InlineData(ZVTheme.Sky, true, CameraClear.Color)]
    public void Mirrors_that_were_never_there_leave_nothing_behind(ZVTheme theme, bool wasOn, CameraClear left)
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        room.ShowThemeBackgrounds(theme);
        if (wasOn)
            room.AddThemeFX(ZVThemeFX.HallOfMirrors);
        // The mirrors are turned off in both cases, also where they were not on. With Matrix this
        // must leave the clear mode at Color if they were off, and at DepthOnly if they had been
        // on.
        room.DisableThemeFX(ZVThemeFX.HallOfMirrors);
        Assert.Equal(left, room.camera.clear);
    }

    /// <summary>
    /// Callers rely on proceduralTree being set once this returns, since they read it without a
    /// null check.
    /// </summary>
    private static ZVRoom WithTree(Play play)
    {
        var room = play.Scene.rooms[0];
        room.ShowThemeBackgrounds(
            ZVTheme.ProceduralTree,
            disableEffects: true,
            hideOtherBackgrounds: true,
            affectRowContainers: true,
            firstRowOnFloorHack: false,
            paintRows: true
        );
        return room;
    }
}
