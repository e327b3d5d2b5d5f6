/*
 * Drives the screen-wide effects, such as flashes, shakes, letterbox bars, zooms and row looks,
 * and checks both their course and the state they return to. xUnit creates a new instance of the
 * class for each test, so each gets its own Play from the field and Dispose ends it. A test has to
 * call Begin before it uses Vfx, and then starts effects and moves the time on with RunTo or
 * Frame. Most of the expected values are those of rest, because an effect that ends wrongly would
 * spoil whatever follows it.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Rooms;

public sealed class ScreenEffectTests : IDisposable
{
    private readonly Play play = new(RoomLevel.Text([0, 1]));

    /// <summary>
    /// Looked up on each use instead of stored, so a test gets the control that is current after
    /// Begin.
    /// </summary>
    private static scrVfxControl Vfx => ZVBase.Vfx;

    public void Dispose() => play.Dispose();

    [Fact]
    public void Flashes_and_fades_end_where_they_should()
    {
        play.Begin().RunTo(0.2);
        var overlay = play.Scene.rooms[0].overlay.sprite;
        Vfx.Flash(0, 0.5f, 1);
        Assert.Equal(new Color(0.95f, 0.95f, 0.95f, 0.95f), overlay.color);
        play.RunTo(0.8);
        Assert.Equal((0f, false), (overlay.color.a, overlay.visible));
        // With a duration of 0 a fade is complete when the call returns, so no frame is played
        // before the asserts.
        Vfx.FadeOut(0, 0);
        Assert.Equal(Color.black, overlay.color);
        Vfx.FadeIn(0, 0);
        Assert.Equal(0, overlay.color.a);

        // The samples are in beats of half a second, hence the division by 2. From beat 2 to beat
        // 4 the first half of a beat is clear and the second half dark; at 4.3 the strobe is over
        // and the overlay must be clear again.
        Vfx.Strobe(0, 2, 1, 2, 50);
        var dark = new List<bool>();
        foreach (var beat in (double[])[2.3, 2.8, 3.3, 3.8, 4.3])
        {
            play.RunTo(beat / 2);
            dark.Add(overlay.color.a == 1);
        }
        Assert.Equal([false, true, false, true, false], dark);
    }

    [Fact]
    public void A_second_shout_gives_back_the_first_colour()
    {
        play.Begin().RunTo(0.2);
        var camera = play.Scene.rooms[0].camera;
        Vfx.BgColor(Color.blue, 0);
        Vfx.ShoutEffect();
        play.RunTo(0.25);
        // The second shout begins while the first still has the background changed. If it took
        // that colour for the one to restore, the camera would not return to blue.
        Vfx.ShoutEffect();
        Assert.NotEqual(Color.blue, camera.backgroundColor);
        play.RunTo(0.6);
        Assert.Equal(Color.blue, camera.backgroundColor);
    }

    [Fact]
    public void Bars_slide_in_once_and_leave()
    {
        play.Begin().RunTo(2);
        Vfx.ShowLetterbox(show: true, 0.2f);
        play.RunTo(3.1);
        // The bars are already in place, so showing them again must not restart the slide: a tenth
        // of a second later they still stand at 178 and -178.
        Vfx.ShowLetterbox(show: true, 0.8f);
        play.RunTo(3.2);
        Assert.Equal((178f, -178f), (Vfx.letterboxTop.transform.y, Vfx.letterboxBottom.transform.y));
        // Shown again while they slide out, they come back.
        Vfx.ShowLetterbox(show: false, 0.2f);
        play.RunTo(3.6);
        Vfx.ShowLetterbox(show: true, 0.2f);
        play.RunTo(5);
        Assert.Equal((true, 178f), (Vfx.letterboxTop.activeSelf, Vfx.letterboxTop.transform.y));
        Vfx.ShowLetterbox(show: false, 0.2f);
        play.RunTo(6.2);
        Assert.False(Vfx.letterboxTop.activeSelf || Vfx.letterboxBottom.activeSelf);
    }

    [Fact]
    public void Effects_for_a_room_that_does_not_exist_are_logged_and_change_nothing()
    {
        play.Begin().RunTo(0.2);
        // Rooms 9, 7 and -2 do not exist. Each call must log one error and return without
        // throwing; the part of a complaint before the colon is its severity.
        Vfx.SetVignette(enabled: true, 9);
        Vfx.Flash(7, 0.1f, 1);
        Vfx.ShakeCamSmooth(0.1f, 3, -2);
        play.RunTo(0.4);
        Assert.Equal(["Error", "Error", "Error"], play.Complaints.Select(static c => c.Split(':')[0]));
    }

    [Fact]
    public void The_endless_zoom_borrows_the_picture_of_the_first_room()
    {
        play.Begin().RunTo(0.2);
        var room = play.Scene.rooms[0];
        Vfx.infiniteZoom = true;
        play.RunTo(0.7);
        Assert.Equal((true, false), (Vfx.infiniteZoom, room.camera.target == room.renderTexture));
        // Turning the zoom off gives the camera its own texture back within the setter, so the
        // asserts follow without a frame in between.
        Vfx.infiniteZoom = false;
        Assert.Equal((room.renderTexture, true), (room.camera.target, room.quadRenderer!.enabled));
        Assert.False(Vfx.infiniteZoom || Vfx.beatLegion!.newFrontCam.enabled);
    }

    [Fact]
    public void Cameras_zoom_turn_pulse_and_come_to_rest()
    {
        play.Begin().RunTo(0.2);
        var camera = Vfx.GetCamera(0);
        // A zoom without duration is applied at once and has no tween to return, hence null. The
        // size is half the picture's height of 198 divided by the zoom: 99 / 2 = 49.5.
        Assert.Null(camera.Zoom(2, 0, Ease.Linear));
        Assert.Equal(49.5f, camera.camera.orthographicSize);
        camera.Zoom(1, 0, Ease.Linear);
        camera.Rotate(90, 1, Ease.Linear);
        camera.PulseCamera(0.2f, 0.3f);
        Vfx.ShakeCam(30, 5, 0);
        Vfx.ShakeCam(30, 3, 0);
        // Half a second into a linear turn of 90 degrees in one second the angle is about 45. The
        // range leaves room for the length of a frame.
        play.RunTo(0.7);
        Assert.InRange(camera.angle, 40, 55);
        play.RunTo(1.4);
        // The camera rests at the middle of the 352 by 198 picture, which is (176, 99). Two
        // overlapping shakes and a pulse must leave no offset behind.
        Assert.Equal((90f, 0f, 176f, 99f), (camera.transform.angle, camera.pulseAmount, camera.x, camera.y));
        Assert.Equal(99, camera.camera.orthographicSize);
    }

    [Fact]
    public void Rows_wear_the_look_of_their_room_and_the_computer_stays_cold()
    {
        play.Begin().RunTo(0.2);
        var (first, second) = (play.Scene.rows[0].ent!, play.Scene.rows[1].ent!);
        Vfx.SetSpriteMode(scrVfxControl.SpriteMode.Outline, Color.red, 0, 1, resetOverrides: false);
        play.Frame();
        Assert.Equal(
            (Color.red, 1, 0f),
            (first.shaderDataToUse.borderColor, first.shaderDataToUse.outline, second.shaderDataToUse.borderColor.a)
        );
        play.Scene.rows[0].singleplayer = ZVPlayer.CPU;
        Vfx.SetSpriteMode(scrVfxControl.SpriteMode.None, Color.white, 0, 1, resetOverrides: false);
        // The shader data is brought up to date in a frame, so the new owner and mode show after
        // one has been played.
        play.Frame();
        Assert.True(first.shaderDataToUse is { borderColor.a: 0, black: > 0 });
    }

    [Theory]
    [InlineData(ZVThemeFX.SilhouettesOnHBeat)]
    [InlineData(ZVThemeFX.DisableAll)]
    public void Rows_get_their_looks_back_after_the_silhouettes(ZVThemeFX end)
    {
        play.Begin().RunTo(0.2);
        var room = play.Scene.rooms[0];
        var row = play.Scene.rows[0].ent!;
        room.preloadedVFX.Add(ZVThemeFX.SilhouettesOnHBeat);
        // Clear stands for a row that was given no overlay, so its colour is not set. The green
        // pass also repaints the row during the effect, and then blue, not green, has to come
        // back.
        Color[] looks = [Color.clear, Color.red.WithAlpha(0.5f), Color.green];
        foreach (var look in looks)
        {
            if (look != Color.clear)
                row.SetOverlayColor(look);
            room.AddThemeFX(ZVThemeFX.SilhouettesOnHBeat);
            // Two beats, because the second finds the row already a silhouette and must not take
            // that for the look to restore.
            for (var beat = 0; beat < 2; beat++)
                Heartbeat();
            Assert.NotEqual(look, Shown());
            // The level paints the row anew while the effect is on.
            if (look == Color.green)
                row.SetOverlayColor(Color.blue);
            if (end == ZVThemeFX.DisableAll)
                room.AddThemeFX(end);
            else
                room.DisableThemeFX(end);
            // One more beat after the end shows that no hook is left that would darken the row
            // again.
            Heartbeat();
            Assert.Equal(look == Color.green ? Color.blue : look, Shown());
        }

        Color Shown()
        {
            play.Frame();
            return row.shaderDataToUse.overlayColor;
        }

        // Calls the active heartbeat hooks directly, so the test need not wait for the music.
        static void Heartbeat()
        {
            foreach (var hook in ZVExecuteOn.FindAll<scrExecuteOnEveryHB>().Where(static h => h.isActive))
                hook.action!();
        }
    }

    [Fact]
    public void Smooth_and_rocking_shakes_only_tremble_for_whoever_asks_for_a_calm_picture_meanwhile()
    {
        play.Begin().RunTo(0.2);
        var camera = Vfx.GetCamera(0);
        Vfx.ShakeCamSmooth(2, 50, 0, 100, fadeOut: false);
        Vfx.ShakeCamRotate(2, 50, 0, 100, fadeOut: false);
        // The calm picture is asked for after both shakes have begun at strength 50, so they must
        // heed the setting as they run. Offset and angle may then reach 2, with 0.01 for rounding.
        play.Scene.reducedFlash = true;
        for (var i = 0; i < 60; i++)
        {
            play.Frame();
            var offset = camera.transform.localPosition - camera.place;
            Assert.InRange(MathF.Max(MathF.Abs(offset.X), MathF.Abs(offset.Y)), 0, 2.01f);
            Assert.InRange(MathF.Abs(camera.transform.angle), 0, 2.01f);
        }
    }
}
