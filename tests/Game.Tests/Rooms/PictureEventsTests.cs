/*
 * Plays small levels and checks what their events make of speed, rows, cameras, colours, masks and
 * words. A test writes its events with RoomLevel.Text, begins a Play, runs it to a time and reads
 * the scene or, with pictures on, the pixels. Events count beats from 1 but the times in the tests
 * count from 0, so an event on beat 2 runs one beat into the song. A bar has eight beats. At other
 * level speeds a time in seconds is divided by the speed, which keeps the beat the same.
 */
using System.Numerics;
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Rooms;

/// <summary>What events of a level do to its picture. A beat lasts half a second.</summary>
public class PictureEventsTests
{
    private const double Beat = 0.5;

    private static scrVfxControl Vfx => ZVBase.Vfx;

    /// <summary>
    /// Sets the static speed after the Play is made and before it begins, so that the level starts
    /// with it. The tests that use this divide their times by the same number.
    /// </summary>
    private static Play Begin(float levelSpeed, string level)
    {
        var play = new Play(level);
        scnGame.levelSpeed = levelSpeed;
        return play.Begin();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(1.5f)]
    public void A_change_of_speed_keeps_to_the_beats_and_waits_in_a_pause(float levelSpeed)
    {
        using var play = Begin(
            levelSpeed,
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 2, "type": "SetSpeed", "speed": 0, "duration": 4 """,
                """ "bar": 1, "beat": 4, "type": "SetSpeed", "speed": 1, "duration": 2 """
            )
        );
        // The first change goes from 1 to 0 over four beats from beat 1 on. One beat later a
        // quarter is done, which leaves 0.75.
        RunToBeat(2);
        Assert.Equal(0.75, Speed(), 0.03);
        play.Scene.TogglePauseGame();
        // Sixty frames in the pause must not move the change on, so the speed afterwards is the
        // one from before.
        play.Game.Frames(60);
        Assert.Equal(0, Time.timeScale);
        play.Scene.TogglePauseGame();
        Assert.Equal(0.75, Speed(), 0.03);
        // The second change begins where the first one is.
        RunToBeat(4);
        // The second change takes over at beat 3, when the first has reached 0.5. Halfway to 1
        // that is 0.75 again, whereas a start from 0 or from 1 would give another number.
        Assert.Equal(0.75, Speed(), 0.03);
        RunToBeat(5.2);
        Assert.Equal(levelSpeed, Time.timeScale);

        void RunToBeat(double beat) => play.RunTo(beat * Beat / levelSpeed);
        // Time.timeScale includes the level's speed, so it is taken out to compare with the values
        // in the events.
        float Speed() => Time.timeScale / levelSpeed;
    }

    [Theory]
    [InlineData(0.75f)]
    [InlineData(1.5f)]
    public void Joined_rows_turn_and_merge_on_the_beat_at_every_speed(float levelSpeed)
    {
        using var play = Begin(
            levelSpeed,
            RoomLevel.Text(
                [0, 0],
                """ "bar": 1, "beat": 1, "type": "SpinningRows", "row": 1, "action": "Connect", "toRow": 0 """,
                """ "bar": 1, "beat": 2, "type": "SpinningRows", "row": 1, "action": "Split", "angle": 0 """,
                """ "bar": 1, "beat": 2, "type": "SpinningRows", "row": 1, "action": "ConstantRotation", "angle": 30 """,
                """ "bar": 1, "beat": 4, "type": "SpinningRows", "row": 1, "action": "Merge", "angle": 0, "duration": 2 """
            )
        );
        var joined = play.Scene.rows[1].ent!;
        RunToBeat(3);
        // The rotation starts at beat 1 with 30 degrees a beat, so two beats later it is at 60.
        Assert.Equal(60, joined.rowContainer.angle, 2f);
        RunToBeat(4);
        // The merge runs from beat 3 to beat 5 and is half done here. If it went on during the
        // pause, the row would already be hidden at 4.9.
        play.Scene.TogglePauseGame();
        play.Game.Frames(120);
        play.Scene.TogglePauseGame();
        RunToBeat(4.9);
        Assert.True(joined.rowIsVisible);
        RunToBeat(5.1);
        Assert.False(joined.rowIsVisible);

        void RunToBeat(double beat) => play.RunTo(beat * Beat / levelSpeed);
    }

    [Theory]
    [InlineData("Split")]
    [InlineData("Disconnect")]
    public void A_row_that_leaves_when_its_merge_ends_stays_in_sight(string leaves)
    {
        // The merge begins at beat 2 and lasts two beats, so it ends at the very moment the last
        // event runs. The end of the merge hides the row, and this must not win over the event
        // that lets it go.
        using var play = new Play(
            RoomLevel.Text(
                [0, 0],
                """ "bar": 1, "beat": 1, "type": "SpinningRows", "row": 1, "action": "Connect", "toRow": 0 """,
                """ "bar": 1, "beat": 2, "type": "SpinningRows", "row": 1, "action": "Split", "angle": 0 """,
                """ "bar": 1, "beat": 3, "type": "SpinningRows", "row": 1, "action": "Merge", "angle": 0, "duration": 2 """,
                $""" "bar": 1, "beat": 5, "type": "SpinningRows", "row": 1, "action": "{leaves}", "angle": 0 """
            )
        ).Begin();
        play.RunTo(5 * Beat);
        Assert.True(play.Scene.rows[1].ent!.rowIsVisible);
    }

    [Fact]
    public void The_main_row_stays_when_it_is_told_to_join_or_leave_itself()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0, 0],
                """ "bar": 1, "beat": 5, "type": "SpinningRows", "row": 1, "action": "Connect", "toRow": 0 """,
                """ "bar": 1, "beat": 6, "type": "SpinningRows", "row": 0, "action": "Merge", "angle": 0 """,
                """ "bar": 1, "beat": 7, "type": "SpinningRows", "row": 0, "action": "Split", "angle": 0 """
            )
        ).Begin();
        var main = play.Scene.rows[0].ent!;
        // Each stop is half a beat after one of the two events for row 0, which is the row that
        // row 1 has joined.
        foreach (var beat in (double[])[5.5, 6.5])
        {
            play.RunTo(beat * Beat);
            Assert.Equal((RowVisibilityMode.Visible, true), (main.appearance, main.character.visible));
        }
    }

    [Theory]
    [InlineData(0.75f)]
    [InlineData(1.5f)]
    public void Repeated_pictures_scroll_as_far_in_a_bar_at_every_speed(float levelSpeed)
    {
        using var play = Begin(
            levelSpeed,
            RoomLevel
                .Text([0], """ "bar": 1, "beat": 1, "type": "Tile", "target": "a", "speed": [-20, null] """)
                .Replace("\"decorations\": []", """ "decorations": [{ "rooms": [0], "row": 0, "id": "a", "character": "Samurai" }]""")
        );
        const int width = 200;
        var layer = play.Scene.rooms[0].GetTextureLayer(ZVSortingLayer.Background)!;
        layer.Show(new TextureLayer([new Texture2D(width, 20)], ContentMode.Tiled, Color.white, 1) { Speed = new Vector2(-20, 0) });
        RunToBeat(2);
        var (decoration, background) = Places();
        RunToBeat(6);
        var (decorationLater, backgroundLater) = Places();
        // Four beats are two seconds of the song, and 20 a second make 40. In real time a faster
        // level scrolls faster. The offset grows although the speed is negative.
        Assert.Equal(40, decorationLater - decoration, 0.1f);
        Assert.Equal(40, backgroundLater - background, 0.1f);

        void RunToBeat(double beat) => play.RunTo(beat * Beat / levelSpeed);

        (float, float) Places()
        {
            var sprite = play.Scene.currentLevel.sprites["a"];
            var image = layer.GetComponent<MeshRenderer>()!.material!;
            // Both offsets are parts of a picture, so they are multiplied by its width to get the
            // distance: 0.2 of 200 is 40. The Z of _MainTex_ST is the horizontal offset.
            return (sprite.renderer.shift!.offset.X * sprite.customAnimation.data.spriteSize.x, image.GetVector("_MainTex_ST").Z * width);
        }
    }

    [Theory]
    [InlineData(0.75f)]
    [InlineData(1.5f)]
    public void Words_and_nodding_layers_keep_to_the_beat_at_every_speed(float levelSpeed)
    {
        using var play = Begin(levelSpeed, RoomLevel.Text([0]));
        // At nine pictures a second, one lasts 0.22 beats of the song. Beat 2.35 is in picture 1,
        // beat 2.9 holds the last one, number 3, and beat 3.15 is back at 0.
        var layer = Vfx.AddBgSingle("SakuraTreeSS", [0, 1, 2, 3], 9).SetFollowBeat(FollowBeatType.HeadbobStyle);
        play.Scene.currentLevel.flashTextEnabled = true;
        RunToBeat(1);
        Vfx.FlashText("Hi", 2, 1, flash: false, 0);
        var said = GameObject.Find("FlashText0")!.GetComponent<SpriteRenderer>()!;
        var flying = Vfx.CreateScrollyText("Hi", 99, 2, Ease.Linear, 0, 0, randomColors: false, null, 0);
        flying.Run();
        // Both words start at beat 1. They have to be there at 2.9 and gone at 3.15, so they share
        // one expected value.
        foreach (var (beat, frame, isSeen) in (ReadOnlySpan<(double, int, bool)>)[(2.35, 1, true), (2.9, 3, true), (3.15, 0, false)])
        {
            RunToBeat(beat);
            Assert.Equal((beat, frame, isSeen, isSeen), (beat, layer.currentFrame, said.visible, flying.gameObject.activeSelf));
        }

        void RunToBeat(double beat) => play.RunTo(beat * Beat / levelSpeed);
    }

    [Theory]
    [InlineData(0.75f)]
    [InlineData(1.5f)]
    public void Ice_clears_on_the_beat_at_every_speed(float levelSpeed)
    {
        using var play = Begin(
            levelSpeed,
            RoomLevel
                .Text(
                    [0],
                    """ "bar": 2, "beat": 4, "type": "AddOneshotBeat", "row": 0, "pulseType": "Wave", "freezeBurnMode": "Freezeshot", "interval": 4, "tick": 1, "delay": 2 """
                )
                .Replace("Classic", "Oneshot")
        );
        // The cue begins three beats before. This is half of the two beats in which the ice clears from 0.8 to 0.2.
        play.RunTo(9 * Beat / levelSpeed);
        // A steady change would be at 0.5 by now. The ice clears faster at first and has done
        // three quarters of the way: 0.8 - 0.75 * 0.6 = 0.35.
        Assert.Equal(0.35f, play.Scene.rows[0].ent!.shaderData.overlayTexturePower, 0.03f);
    }

    [Theory]
    [InlineData(0.75f)]
    [InlineData(1.5f)]
    public void A_shake_lasts_as_many_beats_at_every_speed(float levelSpeed)
    {
        using var play = Begin(
            levelSpeed,
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 2, "type": "ShakeScreenCustom", "rooms": [0], "duration": 4, "useBeats": true, "amplitude": 9 """
            )
        );
        var shake = Vfx.GetCamera(0).GetComponent<scrThingShake>()!;
        // The shake begins at beat 1 and lasts four beats, so the two times lie on either side of
        // its end at beat 5.
        foreach (var (beat, shakes) in (ReadOnlySpan<(double, bool)>)[(4.8, true), (5.2, false)])
        {
            play.RunTo(beat * Beat / levelSpeed);
            Assert.Equal((beat, shakes), (beat, shake.thingJitterTime > 0));
        }
    }

    [Fact]
    public void A_weaker_shake_begins_where_a_stronger_one_ends()
    {
        // The first shake runs from beat 1.01 to 2.02, exactly where the second begins.
        using var play = new Play(
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 2.01, "type": "ShakeScreenCustom", "rooms": [0], "duration": 1.01, "useBeats": true, "amplitude": 9 """,
                """ "bar": 1, "beat": 3.02, "type": "ShakeScreenCustom", "rooms": [0], "duration": 2, "useBeats": true, "amplitude": 5 """
            )
        ).Begin();
        // The frames count from here. The second beat lies later between two of them than the first one, so the first shake still runs.
        play.RunTo(0.25);
        play.RunTo(3 * Beat);
        // By beat 3 the second shake has about one beat left, and its strength of 5 must have
        // replaced the 9.
        Assert.True(Vfx.GetCamera(0).GetComponent<scrThingShake>() is { thingJitterTime: > 0, thingJitterAmountX: 5 });
    }

    [Fact]
    public void A_shake_from_long_before_a_jump_is_over_after_it()
    {
        using var play = new Play(
            RoomLevel.Text([0], """ "bar": 1, "beat": 2, "type": "ShakeScreenCustom", "rooms": [0], "duration": 9, "amplitude": 9 """)
        );
        // Set before Begin, so that the level starts with the jump. Bar 7 comes after 48 beats, or
        // 24 seconds, long after a shake of 9 that started in bar 1 has ended.
        play.Scene.barToScrubTo = 7;
        play.Begin();
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumberUpdateOnBar: 7 }, 5));
        // The pattern also fails to match when the camera has no shake component, and that counts
        // as no shake.
        Assert.False(Vfx.GetCamera(0).GetComponent<scrThingShake>() is { thingJitterTime: > 0 });
    }

    /// <summary>At the end of a bar, the next one is already prepared.</summary>
    [Theory]
    [InlineData(1, 2)]
    [InlineData(7.25f, 7.75f)]
    [InlineData(7.5f, 9)]
    public void A_word_over_the_screen_leaves_on_its_beat(float from, float to)
    {
        // Written in the invariant culture, because a decimal comma would look like one more
        // argument of the call. Bar 2 begins at beat 8, so the three cases end early in the bar,
        // in its last beat and beyond it.
        var call = FormattableString.Invariant($"vfx.FlashTextUI(str:Hi, {from:0.0#}, {to:0.0#}, 20, false)");
        using var play = new Play(
            RoomLevel.Text([0], $""" "bar": 1, "beat": 1, "type": "CallCustomMethod", "methodName": "{call}" """)
        ).Begin();
        foreach (
            var (beat, isSeen) in (ReadOnlySpan<(float, bool)>)
                [(from - 0.1f, false), (from + 0.1f, true), (to - 0.1f, true), (to + 0.1f, false)]
        )
        {
            play.RunTo(beat * Beat);
            Assert.Equal((beat, isSeen), (beat, play.Scene.flashTextUI.gameObject.activeSelf));
        }
    }

    /// <summary>The events of the first beat usually run ahead of the song.</summary>
    [Theory]
    [InlineData(2, 0.75f)]
    [InlineData(2, 1.5f)]
    [InlineData(3, 0.75f)]
    [InlineData(3, 1)]
    [InlineData(3, 1.5f)]
    public void What_takes_long_is_as_far_as_it_would_be_when_the_level_begins_in_a_later_bar(int bar, float levelSpeed)
    {
        const string fade = "\"beat\": 1, \"type\": \"FadeRoom\", \"opacity\": 0, \"ease\": \"Linear\"";
        using var play = new Play(
            RoomLevel
                .Text(
                    [0],
                    $"\"bar\": 1, \"y\": 0, {fade}, \"duration\": 32",
                    $"\"bar\": 2, \"y\": 1, {fade}, \"duration\": 24, \"if\": \"1d1\""
                )
                .Replace("\"version\"", "\"firstBeatBehavior\": \"RunEventsOnPrebar\", \"version\"")
                .Replace(
                    "\"conditionals\": [",
                    "\"conditionals\": [{ \"id\": 1, \"type\": \"Custom\", \"name\": \"a\", \"expression\": \"i0 < 1\" }"
                )
        );
        scnGame.levelSpeed = levelSpeed;
        // The level begins in bar 2 or 3, after one or both fades should have started, so their
        // progress has to come from the song's position and not from the time they have been
        // running.
        play.Scene.barToScrubTo = bar;
        play.Clock.isScrubbing = true;
        play.Begin();
        // On beat 5 of bar 3, twenty beats of the song are over.
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumberUpdateOnBar: 3, currentBeat: >= 4 }, 30));
        // The first fade has had 20 of its 32 beats and stands at 0.375. The second began with bar
        // 2, eight beats later, and has had 12 of 24, which gives 0.5.
        Assert.Equal(1 - 20 / 32f, Opacity(0), 0.02f);
        Assert.Equal(1 - 12 / 24f, Opacity(1), 0.02f);

        float Opacity(int room) => play.Scene.rooms[room].quadMaterial!.GetFloat("_Opacity");
    }

    [Fact]
    public void Bars_that_a_level_has_shown_are_there_after_a_jump()
    {
        using var play = new Play(
            RoomLevel.Text([0], """ "bar": 2, "beat": 1, "type": "CallCustomMethod", "methodName": "vfx.ShowLetterbox(true, 0.2)" """)
        );
        play.Scene.barToScrubTo = 4;
        play.Begin();
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumber: 4 }, 5));
        // The condition never holds, so this just lets time pass for the bars to finish their way
        // in.
        play.Until(static () => false, 1.5);
        Assert.Equal((true, 178f), (Vfx.letterboxTop.activeSelf, Vfx.letterboxTop.transform.y));
    }

    /// <summary>The heart flies in with its row, at the start and whenever the row appears again.</summary>
    [Fact]
    public void A_heart_arrives_where_the_level_has_put_it()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 1, "type": "MoveRow", "row": 0, "target": "Heart", "rowPosition": [50, 50], "duration": 0 """,
                """ "bar": 2, "beat": 1, "type": "HideRow", "row": 0, "show": "Hidden" """,
                """ "bar": 2, "beat": 2, "type": "HideRow", "row": 0, "show": "Visible" """
            )
        ).Begin();
        var row = play.Scene.rows[0].ent!;
        // Beat 7 is after the arrival at the start. The row is hidden at beat 8 and shown at beat
        // 9, so beat 10 is after the second arrival.
        foreach (var beat in (double[])[7, 10])
        {
            play.RunTo(beat * Beat);
            Assert.True(row.heart.visible);
            var way = row.heart.transform.position - row.heartPlace.position;
            // Measured from the heart's own place in the row. Fifty percent of the picture is 176
            // across and 99 up.
            Assert.Equal((176f, 99f), (way.X, way.Y));
        }
    }

    [Fact]
    public void Cameras_move_what_they_show_or_themselves()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0, 1],
                """ "bar": 1, "beat": 2, "type": "MoveCamera", "rooms": [0], "cameraPosition": [100, 50], "zoom": 0, "duration": 0 """,
                """ "bar": 1, "beat": 2, "type": "MoveCamera", "rooms": [1], "cameraPosition": [null, 100], "real": true, "duration": 0 """
            )
        ).Begin();
        var rooms = play.Scene.rooms;
        play.RunTo(3 * Beat);
        var image = rooms[0].quadMaterial!;
        // Without "real", the picture of the room moves and its camera doesn't. 100 percent is
        // half a picture from the middle, so 0.5, and 50 percent is no shift. A zoom of 0 ends at
        // a scale of 0.01, not at zero.
        Assert.Equal((0.5f, 0f, 0.01f), (image.GetFloat("_PosX"), image.GetFloat("_PosY"), image.GetFloat("_Scale")));
        // The null leaves the horizontal place at 176, the middle, and 100 percent is the full
        // height of 198.
        Assert.Equal((176f, 198f), (rooms[1].camera.transform.localPosition.X, rooms[1].camera.transform.localPosition.Y));
    }

    [Fact]
    public void A_flash_is_weaker_for_players_who_want_less_of_it()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 2, "type": "CustomFlash", "rooms": [0], "startColor": "FF0000", "startOpacity": 80, "endColor": "FF0000", "endOpacity": 0, "duration": 4, "reducedStrength": 50 """,
                """ "bar": 1, "beat": 2, "type": "SetBackgroundColor", "rooms": [0], "color": "FF000080" """
            )
        ).Begin();
        // Set before the clock reaches the events, so that they run with it.
        play.Scene.reducedFlash = true;
        play.RunTo(3 * Beat);
        var color = Vfx.GetRoomOverlay(0).sprite.color;
        Assert.Equal((1f, 0f), (color.r, color.g));
        // The flash has done one of its four beats at beat 2 and two at beat 3, so its opacity has
        // fallen from 80 to 40 percent. A reduced strength of 50 halves that to 0.2.
        Assert.Equal(0.2, color.a, 0.01);
        // A colour that isn't solid is darker, too.
        Assert.Equal(0.5, play.Scene.rooms[0].camera.backgroundColor.r, 0.01);
    }

    [Fact]
    public void The_colour_behind_all_rooms_outlasts_the_effects_over_them()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 2, "type": "SetBackgroundColor", "rooms": [4], "color": "FF0000" """,
                """ "bar": 1, "beat": 3, "type": "SetVFXPreset", "rooms": [4], "preset": "DisableAll" """
            )
        ).Begin();
        // Room number 4 stands for the layer over the rooms, and its colour is that of hudCamera.
        // The preset runs at beat 2 and may switch off effects there, but not this colour.
        play.RunTo(4 * Beat);
        Assert.Equal((Color.red, CameraClear.Color), (Vfx.hudCamera.backgroundColor, Vfx.hudCamera.clear));
    }

    [Theory]
    [InlineData("CoffeeShop")]
    [InlineData("Skyline")]
    public void Words_fly_before_every_scenery(string theme)
    {
        using var play = new Play(
            RoomLevel.Text(
                [1],
                $$""" "bar": 1, "beat": 1, "type": "SetTheme", "preset": "{{theme}}", "rooms": [0] """,
                """ "bar": 1, "beat": 2, "type": "TextExplosion", "rooms": [0], "text": "WWWW", "color": "ff00ff", "speed": 20 """
            ),
            pictures: true
        ).Begin();
        play.RunTo(4 * Beat);
        // One pixel in the pure colour of the words is enough. If scenery lay over them or mixed
        // with them, there would be none.
        Assert.Contains(play.Picture.Chunk(4), static pixel => pixel is [255, 0, 255, _]);
    }

    /// <summary>A level with ten places in four rooms has more than a hundred layers.</summary>
    [Fact]
    public void A_colour_covers_the_scenery_however_many_layers_the_level_has()
    {
        using var play = new Play(RoomLevel.Text([1]), pictures: true).Begin();
        var room = play.Scene.rooms[0];
        // Lets the layers of the next theme be numbered as if a hundred were there already,
        // without loading them.
        Vfx.lastBackgroundOrder = 100;
        room.ShowThemeBackgrounds(ZVTheme.Skyline);
        room.backgroundOverlay.SetColor(new Color(1, 0, 1));
        play.RunTo(play.Now + Beat);
        // The overlay must still lie above layers with such high numbers, or its colour would not
        // reach the picture unmixed.
        Assert.Contains(play.Picture.Chunk(4), static pixel => pixel is [255, 0, 255, _]);
    }

    [Fact]
    public void A_mask_of_a_colour_can_be_inverted()
    {
        using var play = new Play(
            RoomLevel.Text(
                [1],
                """ "bar": 1, "beat": 1, "type": "SetBackgroundColor", "rooms": [0], "color": "ff0000" """,
                """ "bar": 1, "beat": 3, "type": "MaskRoom", "y": 0, "maskType": "Color", "keyColor": "ff0000", "colorCutoff": 20 """,
                """ "bar": 1, "beat": 5, "type": "MaskRoom", "y": 0, "maskType": "Color", "keyColor": "ff0000", "colorCutoff": 20, "alphaMode": "Inverted" """
            ),
            pictures: true
        ).Begin();
        // The times are half a beat to one and a half beats behind the start of the events: first
        // red without a mask, then red cut out by its own key, then the inverted mask that keeps
        // red.
        foreach (var (beat, isSeen) in (ReadOnlySpan<(double, bool)>)[(1.5, true), (3.5, false), (5.5, true)])
        {
            play.RunTo(beat * Beat);
            // A pixel has four bytes, so half the length is the start of the middle row and twice
            // the width is half a row further. The first byte is red.
            var middle = play.Picture.AsSpan(play.Picture.Length / 2 + 2 * Screen.width, 4);
            Assert.Equal((beat, isSeen), (beat, middle[0] > 200));
        }
    }

    [Fact]
    public void Lightning_follows_the_player_while_it_rains()
    {
        const string Rain =
            """ "bar": 1, "beat": 1, "type": "SetVFXPreset", "rooms": [0], "preset": "Rain", "enable": true, "intensity": 100 """;
        using var play = new Play(RoomLevel.Text([0], Rain)).Begin();
        play.RunTo(2 * Beat);
        var rain = play.Scene.rooms[0].zvCamera.GetFilter("Rain");
        // The filter starts with the player's full intensity. After the change to 10 percent, one
        // frame has to be enough for the rain that is already falling.
        Assert.Equal((true, 1f), (rain.enabled, rain["_Flash"]));
        Persistence.SetFlashIntensity(10);
        play.Frame();
        Assert.Equal(0.1f, rain["_Flash"]);
    }

    [Fact]
    public void Pictures_that_take_turns_are_as_far_as_they_would_be_when_the_level_begins_in_a_later_bar()
    {
        const string Film = "\"image\": [\"a.png\", \"b.png\"], \"fps\": 0.1";
        // Declared before the Play, so it is disposed after it and the pictures stay on disk as
        // long as the level runs.
        using var level = new LevelFolder(
            RoomLevel.Text(
                [0],
                $"\"bar\": 1, \"beat\": 3, \"type\": \"SetBackgroundColor\", \"rooms\": [0], \"backgroundType\": \"Image\", {Film}",
                $"\"bar\": 1, \"beat\": 3, \"type\": \"MaskRoom\", \"y\": 0, \"maskType\": \"Image\", {Film}"
            )
        )
            .AddPicture("a.png", 8)
            .AddPicture("b.png", 8);
        using var play = new Play(level.Level);
        play.Scene.barToScrubTo = 4;
        play.Begin();
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumberUpdateOnBar: 4 }, 5));
        // Bar 4 begins eleven seconds after the events.
        var room = play.Scene.rooms[0];
        // A rate of 0.1 shows each picture for ten seconds. After eleven the second one is due,
        // and a count that started at the jump would still show a.png.
        Assert.Equal("b.png", room.GetTextureLayer(ZVSortingLayer.Background)!.GetComponent<MeshRenderer>()!.texture!.name);
        Assert.Equal("b.png", room.quadMaterial!.GetTexture("_MaskTex")!.name);
    }
}
