/*
 * Plays levels whose events stack, move, mask, hide and redecorate the four rooms, and checks
 * quads, cameras, materials and pictures at chosen moments. Beats in event texts count from 1
 * while RunTo takes seconds from the start, so an event at beat 4 happens at 3 * Beat. Tests with
 * several events read the state between them, so moments and events have to be changed together.
 * Play.Complaints gathers what went wrong along the way, and several tests end by requiring it to
 * be empty.
 */
using System.Numerics;
using Xunit;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Rooms;

public class RoomTests
{
    /// <summary>
    /// Seconds per beat at the 120 beats per minute that RoomLevel.Text writes; the two must agree.
    /// </summary>
    private const double Beat = 0.5;

    /// <summary>
    /// Heights are percentages, and 0 or less means that none was asked for. Such rooms share what
    /// the others leave: 70 and 0 give 0.7 and 0.3. Sums above 100 are scaled down, so 150 and 50
    /// become 0.75 and 0.25, while 150 alone leaves nothing for the other room. Heights of rooms
    /// that are not shown are ignored, so a single shown room fills the screen.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0, 1 }, new[] { 0f, 0, 0, 0 }, new[] { 0.5f, 0.5f, 0, 0 })]
    [InlineData(new[] { 0, 1 }, new[] { 70f, 0, 0, 0 }, new[] { 0.7f, 0.3f, 0, 0 })]
    [InlineData(new[] { 0, 1 }, new[] { 150f, 50, 0, 0 }, new[] { 0.75f, 0.25f, 0, 0 })]
    [InlineData(new[] { 0, 1 }, new[] { 150f, 0, 0, 0 }, new[] { 1f, 0, 0, 0 })]
    [InlineData(new[] { 1 }, new[] { 0f, 40, 0, 30 }, new[] { 0f, 1, 0, 0 })]
    [InlineData(new[] { 0, 1 }, new[] { 60f, -60, 0, 0 }, new[] { 0.6f, 0.4f, 0, 0 })]
    public void Rooms_that_are_shown_fill_the_screen(int[] shown, float[] wished, float[] heights) =>
        Assert.Equal(heights, LevelEvent_ShowRooms.ProcessHeights(shown, wished), (a, b) => MathF.Abs(a - b) < 1e-5f);

    [Fact]
    public void Rooms_are_stacked_moved_and_bent()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0, 0, 0, 1, 3],
                """ "bar": 1, "beat": 2, "type": "ShowRooms", "rooms": [0, 1, 2], "heights": [50, 0, 0, 0], "transitionTime": 1 """,
                """ "bar": 1, "beat": 4, "y": 1, "type": "MoveRoom", "roomPosition": [0, 100], "scale": [50, null], "angle": 90, "duration": 1, "ease": "Linear" """,
                """ "bar": 1, "beat": 4, "y": 0, "type": "SetRoomPerspective", "cornerPositions": [[25, null], [100, 0], [0, 100], [100, 100]], "duration": 0 """,
                """ "bar": 1, "beat": 4, "type": "ReorderRooms", "order": [3, 2, 1, 0] """,
                """ "bar": 1, "beat": 6, "type": "ShowRooms", "rooms": [0], "transitionTime": 0 """
            )
        ).Begin();
        var rooms = play.Scene.rooms;
        play.RunTo(0.5 * Beat);
        // The three rows of room 0 are spread 42 apart around 99, and a row alone in its room
        // stands at 99 itself.
        Assert.Equal([141f, 99, 57, 99, 99], play.Scene.rows.Where(static r => r.ent is not null).Select(static r => r.ent!.transform.y));
        Assert.Equal([true, false, false, false], rooms.Select(static r => r.camera.enabled));

        // The layout runs from 1 to 2 beats, so room 1 is caught while it grows towards a quarter
        // of the screen.
        play.RunTo(1.6 * Beat);
        Assert.True(rooms[1].quad.NormalizedRect() is { height: > 0 and < 0.25f, width: 1 });
        play.RunTo(2.6 * Beat);
        // Room 0 asked for 50, and the other two shown rooms split the rest into quarters. They
        // are stacked from the top down, and the room that is not shown has no height.
        Assert.Equal(
            [new Rect(0, 0.5f, 1, 0.5f), new Rect(0, 0.25f, 1, 0.25f), new Rect(0, 0, 1, 0.25f), new Rect(0, 0, 1, 0)],
            rooms.Select(static r => r.quad.NormalizedRect())
        );
        Assert.Equal([true, true, true, false], rooms.Select(static r => r.camera.enabled));

        play.RunTo(4.5 * Beat);
        // Position 0, 100 is the left end and the top of a screen of 352 by 198 centred on zero,
        // hence -176 and 99. The null in the scale keeps the 0.25 that the layout gave.
        Assert.Equal(
            (-176f, 99f, 0.5f, 0.25f, 90f),
            (
                rooms[1].quad.renderQuadPivot.x,
                rooms[1].quad.renderQuadPivot.y,
                rooms[1].quad.renderQuadPivot.localScale.X,
                rooms[1].quad.renderQuadPivot.localScale.Y,
                rooms[1].angle
            )
        );
        // Corners are percentages counted from the middle: 25 becomes 0.25 - 0.5 = -0.25, and null
        // leaves y at -0.5.
        Assert.Equal((-0.25f, -0.5f), (rooms[0].quad.currentVertexPositions[0].X, rooms[0].quad.currentVertexPositions[0].Y));
        // The order lists the front room first, so room 3 gets the highest sorting order.
        Assert.Equal([1, 2, 3, 4], rooms.Select(static r => r.quadRenderer!.sortingOrder));

        // A new layout leaves rooms alone that events have placed.
        play.RunTo(6 * Beat);
        Assert.Equal(
            (1f, 0.5f, 0f),
            (rooms[0].quad.NormalizedRect().height, rooms[1].quad.renderQuadPivot.localScale.X, rooms[2].quad.NormalizedRect().height)
        );
        Assert.Empty(play.Complaints);
    }

    /// <summary>
    /// MoveRoom strikes a quarter of the way through the layout. Its null values must end at the
    /// layout's goal and not at the halfway state: y is -49.5, the middle of the lower half, and
    /// the height is 0.5.
    /// </summary>
    [Fact]
    public void An_event_takes_a_room_out_of_a_layout_that_is_still_under_way()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0, 1],
                """ "bar": 1, "beat": 2, "type": "ShowRooms", "rooms": [0, 1], "transitionTime": 4 """,
                """ "bar": 1, "beat": 3, "y": 1, "type": "MoveRoom", "roomPosition": [0, null], "scale": [50, null], "pivot": [0, null], "duration": 0 """
            )
        ).Begin();
        play.RunTo(6 * Beat);
        var quad = play.Scene.rooms[1].quad;
        Assert.Equal(new Vector3(-176, -49.5f, quad.renderQuadPivot.z), quad.renderQuadPivot.localPosition);
        Assert.Equal(new Vector3(0.5f, 0.5f, 1), quad.renderQuadPivot.localScale);
        // A pivot of 0 puts the turning point on the left edge, so the picture itself is shifted
        // right by half of 352.
        Assert.Equal(new Vector3(176, 0, 0), quad.renderQuad!.transform.localPosition);
    }

    [Fact]
    public void Rooms_are_cut_out_by_pictures_rooms_and_colours()
    {
        using var level = new LevelFolder(
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 2, "y": 1, "type": "MaskRoom", "maskType": "Image", "image": ["a.png", "b.png"], "fps": 4 """,
                """ "bar": 1, "beat": 3, "y": 1, "type": "MaskRoom", "maskType": "Room", "sourceRoom": 2, "alphaMode": "Inverted" """,
                """ "bar": 1, "beat": 4, "y": 1, "type": "MaskRoom", "maskType": "Room", "sourceRoom": 7 """,
                """ "bar": 1, "beat": 5, "rooms": [1, 3], "y": 0, "type": "MaskRoom", "maskType": "Color", "keyColor": "ff0000", "colorCutoff": 20, "colorFeathering": 10 """,
                """ "bar": 1, "beat": 6, "y": 1, "type": "MaskRoom", "maskType": "Image", "image": "missing.png", "alphaMode": "Inverted" """
            )
        )
            .AddPicture("a.png", 8)
            .AddPicture("b.png", 8);
        using var play = new Play(level.Level).Begin();
        var rooms = play.Scene.rooms;
        var quad = rooms[1].quadMaterial!;
        // At 4 pictures a second each lasts 0.25 seconds. The mask starts at 0.5, so 0.6 falls on
        // the first picture and 0.85 on the second.
        play.RunTo(1.2 * Beat);
        // Mask returns whether a texture mask is used, whether a colour key is used, and whether
        // the mask is inverted.
        Assert.Equal(("a.png", (1, 0, 0)), (quad.GetTexture("_MaskTex")!.name, Mask()));
        play.RunTo(1.7 * Beat);
        Assert.Equal("b.png", quad.GetTexture("_MaskTex")!.name);
        // The second moment comes after the event that names room 7. There is no such room, so the
        // mask from room 2 stays, inverted as before.
        foreach (var beat in (double[])[2.5, 3.5])
        {
            play.RunTo(beat * Beat);
            Assert.Equal(((Texture?)rooms[2].renderTexture, (1, 0, 1)), (quad.GetTexture("_MaskTex"), Mask()));
        }
        play.RunTo(4.5 * Beat);
        // The colour key replaces the texture mask and also clears the inversion left by the
        // earlier event.
        Assert.Equal((0, 1, 0), Mask());
        // The feathering reaches the shader as the end of the soft range: a cutoff of 20 and a
        // feathering of 10 give 0.2 and 0.2 + 0.1 = 0.3.
        Assert.Equal(
            (Color.red, 0.2f, 0.3f),
            (quad.GetColor("_KeyColor"), quad.GetFloat("_ColorCutoff"), rooms[3].quadMaterial!.GetFloat("_ColorFeathering"))
        );
        play.RunTo(5.5 * Beat);
        // A picture that is not found leaves the room without a mask, and the inversion asked for
        // with it is not applied either.
        Assert.Equal((0, 0, 0), Mask());

        (int, int, int) Mask() => (quad.GetInt("_UsingMask"), quad.GetInt("_UsingChromaKey"), quad.GetInt("_InvertMaskAlpha"));
    }

    /// <summary>A band shows a part of its room, and only that part is drawn.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(ZVThemeFX.Bloom)]
    [InlineData(ZVThemeFX.Fisheye)]
    public void Bands_look_as_if_their_rooms_were_drawn_whole(ZVThemeFX? effect)
    {
        using var play = new Play(RoomLevel.Text([0, 1, 2, 3]), pictures: true).Begin();
        Persistence.SetRenderTextureScale(1);
        // With no duration the layout is complete at once, so each room is a band of a quarter
        // before pictures are compared.
        ZVBase.Vfx.roomsAnimationDuration = 0;
        ZVBase.Vfx.ShowRooms("0,1,2,3");
        foreach (var room in play.Scene.rooms)
        {
            room.ShowThemeBackgrounds(ZVTheme.InsomniacDay);
            if (effect is { } fx)
                room.AddThemeFX(fx, effectIntensity: 0.02f, extra: 0.3f);
        }
        play.Frame();
        play.Frame();
        var part = play.Picture;
        // Widening seenPart to the whole room and drawing again gives the reference. DrawFrame is
        // called directly here, not through play.Frame, so that the cameras draw with the value
        // just set.
        foreach (var room in play.Scene.rooms)
            room.camera.seenPart = new Rect(0, 0, 1, 1);
        GraphicsDevice.DrawFrame();
        // Bytes may differ by up to 2, which leaves space for rounding.
        var different = part.Zip(play.Picture, static (a, b) => Math.Abs(a - b)).Count(static d => d > 2);
        Assert.Equal(0, different);
        // Each texture keeps the full 352 by 198 although a quarter of the room is on show.
        Assert.Equal((352, 198), (play.Scene.rooms[0].renderTexture!.width, play.Scene.rooms[0].renderTexture!.height));
    }

    /// <summary>The first room lies over the second one, which is only drawn where something of it can be seen.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true, 0.5f)]
    [InlineData(true, 1, 0.4f)]
    [InlineData(true, 1, 1, 30)]
    [InlineData(true, 1, -1)]
    public void Only_a_room_that_another_one_covers_is_left_out(bool isSeen, float opacity = 1, float width = 1, float angle = 0)
    {
        // Without extra arguments room 0 is opaque, full size and upright, so room 1 is left out.
        // Half opacity, a width of 0.4 or a turn of 30 degrees each let something of room 1 show.
        using var play = new Play(RoomLevel.Text([0, 1]), pictures: true).Begin();
        ZVBase.Vfx.roomsAnimationDuration = 0;
        ZVBase.Vfx.ShowRooms("0,1");
        play.Frame();
        var rooms = play.Scene.rooms;
        foreach (var room in rooms[..2])
        {
            room.ShowThemeBackgrounds(room.index == 0 ? ZVTheme.InsomniacDay : ZVTheme.TrainDay);
            // Stops any layout movement first, so that it cannot write over the full-screen
            // rectangle set next.
            room.quad.KillAnimation();
            room.quad.SetNormalizedRectToQuad(new Rect(0, 0, 1, 1));
        }
        rooms[0].quadMaterial!.SetFloat("_Opacity", opacity);
        rooms[0].quad.renderQuadPivot.localScale = new Vector3(width, 1, 1);
        rooms[0].quad.renderQuadPivot.angle = angle;
        play.Frame();
        play.Frame();
        // Whoever is mirrored covers as much, but is rare, and nobody works out what.
        Assert.Equal(isSeen, rooms[1].camera.seenPart.width > 0);
        var shown = play.Picture;
        // Draws both rooms whole for comparison: leaving out the covered one must not change the
        // picture.
        foreach (var room in rooms)
            room.camera.seenPart = new Rect(0, 0, 1, 1);
        GraphicsDevice.DrawFrame();
        Assert.Equal(0, shown.Zip(play.Picture, static (a, b) => Math.Abs(a - b)).Count(static d => d > 2));
    }

    [Fact]
    public void A_row_that_waits_hidden_leaves_the_middle_to_the_others()
    {
        // Marks the second row as hidden by changing its JSON. The first row then stands at 99, as
        // a lone row does, and no place is kept free for the hidden one.
        using var play = new Play(RoomLevel.Text([0, 0]).Replace("\"row\": 1,", "\"row\": 1, \"hideAtStart\": true,")).Begin();
        play.RunTo(1);
        Assert.Equal(99, play.Scene.rows[0].ent!.transform.y);
    }

    [Fact]
    public void Rooms_become_other_places_and_scroll_as_far_as_these_go()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 3, "type": "SetTheme", "rooms": [1], "preset": "TrainDay", "enablePosition": true, "positionX": 2000 """
            )
        ).Begin();
        var rooms = play.Scene.rooms;
        play.RunTo(2.6 * Beat);
        // The wished 2000 is cut to 176, the furthest this scene scrolls here, and the backdrop
        // lies that far left of its home position.
        Assert.Equal(
            (ZVTheme.TrainDay, 176f, rooms[1].defaultPositions[ZVTheme.TrainDay] - 176),
            (rooms[1].currentTheme, rooms[1].scrolledPosition, rooms[1].activeBackground!.x)
        );
        rooms[1]
            .ShowThemeBackgrounds(
                ZVTheme.None,
                disableEffects: true,
                hideOtherBackgrounds: true,
                affectRowContainers: false,
                firstRowOnFloorHack: false,
                paintRows: false
            );
        Assert.Null(rooms[1].activeBackground);
        Assert.Equal(0, rooms[1].scrolledPosition);
    }

    [Fact]
    public void Every_place_has_the_doors_and_lights_that_levels_may_move()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        // Loads each theme in both variants first, so that the objects the calls below look for
        // exist.
        foreach (var theme in Enum.GetValues<ZVTheme>())
            for (var variant = 0; variant < 2; variant++)
                play.Scene.rooms[0].PreloadTheme(theme, variant);
        // ON is replaced by the value, so the samurai call becomes SamuraiDoor(true, false, true).
        // CafeLight has nothing to replace and runs the same way twice.
        foreach (var on in (string[])["true", "false"])
        foreach (
            var call in (string[])
                [
                    "CafeDoor(ON)",
                    "VuzuzDoor(ON)",
                    "AbandonedDoor(ON)",
                    "AbandonedElevator(ON)",
                    "StadiumLightning(ON)",
                    "SamuraiDoor(ON, false, ON)",
                    "CafeLight(-1)",
                ]
        )
            new CustomMethodCall("room1." + call.Replace("ON", on), play.Scene.currentLevel).Run();
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void Effects_start_at_nothing_and_leave_nothing_behind()
    {
        using var play = new Play(RoomLevel.Text([0])).Begin();
        var room = play.Scene.rooms[0];
        room.preloadedVFX.AddRange(Enum.GetValues<ZVThemeFX>().Where(static fx => fx != ZVThemeFX.CutsceneMode));
        room.PreloadFX();
        // Preloading prepares the effects but must not count as using them.
        Assert.Empty(room.usedThemeFX);
        // The list holds DisableAll as well, so effects are also cleared partway through; the call
        // after the loop makes sure that it comes last.
        foreach (var fx in room.preloadedVFX)
        {
            room.AddThemeFX(fx, 2, 2, 0.5f, duration: 0.1f);
            play.Frame();
        }
        room.AddThemeFX(ZVThemeFX.DisableAll);
        play.Frame();
        // An effect may stay enabled if it changes nothing. Wavy rows, vignette and overlay are
        // not among the camera's effects, so they are checked separately.
        Assert.All(room.camera.Effects, static effect => Assert.True(!effect.enabled || effect.changesNothing));
        Assert.Equal((false, false, 0f), (room.wavyRows, room.vignette.gameObject.activeSelf, room.overlay.sprite.color.a));
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void A_hidden_room_is_drawn_while_it_cuts_out_another_one()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 2, "y": 0, "type": "MaskRoom", "maskType": "Room", "sourceRoom": 1 """,
                """ "bar": 1, "beat": 4, "y": 0, "type": "MaskRoom", "maskType": "None" """
            )
        ).Begin();
        var hidden = play.Scene.rooms[1];
        // Room 1 is a mask for room 0 from 1 to 3 beats. Its camera must draw just in that time,
        // while its own quad stays invisible at all three moments.
        foreach (var (beat, isDrawn) in ((double, bool)[])[(0.5, false), (2, true), (4, false)])
        {
            play.RunTo(beat * Beat);
            Assert.Equal((beat, isDrawn, false), (beat, hidden.camera.enabled, hidden.quadRenderer!.visible));
        }
    }
}
