/*
 * Plays small levels and checks how rows, custom characters and decorations look at given moments.
 * A test that plays builds JSON with Row, adds characters with WriteCharacter where needed and
 * hands all of it to Play, which writes main.zvlevel and begins it. Pictures and characters have
 * to be in the folder before that, because the level refers to them by name. RunTo then moves the
 * game to a time in seconds, so beats are multiplied by Beat. xUnit makes a new instance for each
 * test case, so each has its own folder, which Dispose deletes.
 */
using System.Numerics;
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Characters;

public sealed class LevelCharactersTests : IDisposable
{
    private const string Song = """{ "bar": 1, "type": "PlaySong", "song": { "filename": "sndTutorial" }, "bpm": 100 }""";
    /// <summary>
    /// Seconds in a beat at 100 beats a minute. Events count bars and beats from 1, RunTo from 0:
    /// beat 2 of bar 1 is at 1 * Beat, beat 1 of bar 2 at 8 * Beat.
    /// </summary>
    private const double Beat = 0.6;

    private readonly string folder = Directory.CreateTempSubdirectory("level").FullName;

    public void Dispose() => Headless.DeleteFolder(folder);

    private static string Row(int row, string character) =>
        $$"""{ "rooms": [0], "row": {{row}}, "rowType": "Classic", "player": "P1", "character": "{{character}}", "pulseSound": "Shaker" }""";

    /// <summary>
    /// The song must come first in the list of events. The comma after it is left out when there
    /// are no others, which keeps the text valid JSON.
    /// </summary>
    private Play Play(string events, string rows, string decorations = "")
    {
        var level = Path.Combine(folder, "main.zvlevel");
        File.WriteAllText(level, LevelTexts.Write(67, $"{Song}{(events == "" ? "" : ",")} {events}", rows, decorations));
        return new Play(level).Begin();
    }

    /// <summary>
    /// Writes a blank sheet of 64 by 32 and a description with frames of 32 by 32, so clips can use
    /// the frames 0 and 1. The file name and the title inside can differ, and within names a folder
    /// below, or beside, that of the level.
    /// </summary>
    private void WriteCharacter(string name, string clips, string within = "", string title = "")
    {
        Directory.CreateDirectory(Path.Combine(folder, within));
        File.WriteAllBytes(Path.Combine(folder, within, name + ".png"), PictureFile.EncodePng(new byte[64 * 32 * 4], 64, 32));
        File.WriteAllText(
            Path.Combine(folder, within, name + ".json"),
            $$"""{ "name": "{{title}}", "size": [32, 32], "clips": [{{clips}}] }"""
        );
    }

    private static scrChar Patient(Play play, int row) => play.Scene.rows[row].ent!.character;

    [Fact]
    public void Faces_answer_the_press_and_calm_down_in_step_with_the_bar()
    {
        using var play = Play(
            string.Join(
                ",",
                Enumerable
                    .Range(2, 3)
                    .Select(static bar => $$"""{ "bar": {{bar}}, "beat": 1, "type": "AddClassicBeat", "row": 0, "tick": 1 }""")
            ),
            Row(0, "Samurai")
        );
        var patient = Patient(play, 0);
        // The seventh beats of three bars: in time, too early, not at all.
        play.PressAt(14 * Beat).PressAt(22 * Beat - 0.1);
        foreach (
            var (time, face) in ((double, string)[])[(14.1, "happy"), (15.6, "neutral"), (22, "barely"), (31, "missed"), (33, "neutral")]
        )
        {
            play.RunTo(time * Beat);
            // The time is compared with itself so that a failure tells at which moment the face
            // was wrong.
            Assert.Equal((time, face), (time, patient.customAnimation.currentClip!.name));
        }
        // Its two pictures change on the beat and between beats.
        play.RunTo(34.2 * Beat);
        // 34.2 and 34.7 lie in the first and second half of the same beat.
        Assert.Equal(0, patient.customAnimation.clipFrame);
        play.RunTo(34.7 * Beat);
        Assert.Equal(1, patient.customAnimation.clipFrame);
    }

    [Fact]
    public void Characters_of_the_level_play_those_that_fail_are_samurai_and_nobody_reads_outside_the_folder()
    {
        var neutral = """{ "name": "neutral", "frames": [0, 1], "fps": 2, "loop": "onBeat" }""";
        WriteCharacter("Nurse", neutral, "Nurse");
        WriteCharacter("Flat", neutral);
        WriteCharacter("Broken", """{ "name": "neutral", "frames": [], "fps": 2, "loop": "yes" }""");
        // This character has no fault but its place. Its folder is named like the level's with an
        // x at the end, so a check that only compares how the two paths begin would let it in.
        WriteCharacter("Outside", neutral, "../" + Path.GetFileName(folder) + "x");
        try
        {
            using var play = Play(
                "",
                string.Join(
                    ",",
                    Row(0, "custom:Nurse"),
                    Row(1, "custom:Flat"),
                    Row(2, "custom:Broken"),
                    Row(3, "custom:../" + Path.GetFileName(folder) + "x/Outside"),
                    Row(4, "custom:Nobody")
                )
            );
            // The first two show that a character may lie in a folder of its own name or straight
            // beside the level. The others each fail in a different way, and the level still
            // plays.
            Assert.Equal(
                [Character.Custom, Character.Custom, Character.Samurai, Character.Samurai, Character.Samurai],
                Enumerable.Range(0, 5).Select(row => Patient(play, row).character)
            );
            Assert.Contains(play.Complaints, static line => line.Contains("Custom character Broken cannot be used: NoFramesKey"));
            Assert.Contains(
                play.Complaints,
                static line => line.Contains("Custom character Nobody has files missing: png exists = False, json exists = False")
            );
        }
        finally
        {
            // Lies beside the level's folder, where Dispose does not reach, and has to go even
            // when a check fails.
            Headless.DeleteFolder(folder + "x");
        }
    }

    [Fact]
    public void Clips_can_start_others_but_not_for_ever()
    {
        // The event on frame 0 plays the clip that it belongs to, which would start frame 0 again
        // without end. The level has to notice, complain and go on.
        WriteCharacter("Loop", """{ "name": "neutral", "frames": [0], "fps": 1, "loop": "yes", "events": { "0": "playClip: neutral" } }""");
        WriteCharacter(
            "Guest",
            """
            { "name": "neutral", "frames": [0], "fps": 1, "loop": "yes" },
            { "name": "away", "frames": [0], "fps": 60, "loop": "no", "endEvent": "changeCharacter: Zir" }
            """
        );
        using var play = Play(
            """{ "bar": 1, "beat": 2, "type": "PlayExpression", "row": 1, "expression": "away", "replace": false }""",
            Row(0, "custom:Loop") + "," + Row(1, "custom:Guest")
        );
        Assert.Contains(play.Complaints, static line => line.Contains("its clips start each other without end"));
        // The expression begins at 1 * Beat. Its single frame at 60 a second is over long before
        // the next beat, and its end event then changes the character.
        play.RunTo(2 * Beat);
        Assert.Equal(Character.Zir, Patient(play, 1).character);
    }

    [Fact]
    public void Characters_change_though_they_share_a_name_and_who_listens_hears_each_frame()
    {
        // Frame 0 appears twice in the clip, so the listener below can only collect 0, 1 and 2 if
        // it is told the place in the clip and not the number on the sheet.
        var neutral = """{ "name": "neutral", "frames": [0, 1, 0], "fps": 10, "loop": "yes" }""";
        WriteCharacter("Nurse", neutral, title: "Doctor");
        WriteCharacter("Doctor", neutral, title: "Doctor");
        using var play = Play(
            """{ "bar": 1, "beat": 2, "type": "ChangeCharacter", "row": 0, "character": "Custom", "customCharacter": "Doctor" }""",
            Row(0, "custom:Nurse")
        );
        var patient = Patient(play, 0);
        var frames = new HashSet<int>();
        patient.customAnimation.onClipFrameUpdate += (_, _, frame) => frames.Add(frame);
        play.RunTo(1.5 * Beat);
        // Both descriptions have the title Doctor, so the change must go by the name of the file,
        // or it would seem that the right character is already there.
        Assert.Same(play.Scene.currentLevel.customCharacterData["Doctor"], patient.customAnimation.data);
        // The listener was added before the change of character. At 10 frames a second the clip
        // takes 0.3 s, so it has gone round by 0.9 s.
        Assert.Equal([0, 1, 2], frames.Order());
    }

    [Fact]
    public void The_face_of_the_count_goes_though_the_next_one_is_missing_or_somebody_else_lies_there()
    {
        var neutral = """{ "name": "neutral", "frames": [0], "fps": 2, "loop": "onBeat" }""";
        // Has a face for the first count only, and with fps 0 that face does not end by itself.
        WriteCharacter("Singer", neutral + """, { "name": "beep1", "frames": [1], "fps": 0, "loop": "no" }""");
        WriteCharacter("Plain", neutral);
        using var play = Play(
            """
            { "bar": 2, "beat": 1, "type": "SayReadyGetSetGo", "phraseToSay": "SayReaDyGetSetGoNew", "voiceSource": "Nurse", "tick": 1 },
            { "bar": 2, "beat": 3.5, "type": "ChangeCharacter", "row": 1, "character": "Custom", "customCharacter": "Plain" }
            """,
            $"{Row(0, "custom:Singer")},{Row(1, "Samurai")}".Replace("Classic", "Oneshot")
        );
        // Just before row 1 changes, which happens on beat 3.5 of bar 2, at 8 + 2.5 = 10.5 beats.
        // Here both rows still show the count.
        play.RunTo(10.3 * Beat);
        Assert.Equal(["beep1", "beep1"], Faces());
        play.RunTo(10.7 * Beat);
        // Plain has no beep1, so the new character has to be calm at once, while the other row
        // goes on counting.
        Assert.Equal(["beep1", "neutral"], Faces());
        play.RunTo(11.2 * Beat);
        // The count has moved on to a face that Singer lacks. The old one must still go.
        Assert.Equal(["neutral", "neutral"], Faces());
        // A flag left on would hold back later faces.
        Assert.DoesNotContain(play.Scene.rows.Take(2), static row => row.ent!.character.keepAnimation);

        string[] Faces() => [.. play.Scene.rows.Take(2).Select(static row => row.ent!.character.customAnimation.currentClip!.name)];
    }

    [Fact]
    public void A_replaced_expression_shows_at_once_only_where_the_old_one_shows()
    {
        using var play = Play(
            """
            { "bar": 1, "beat": 2, "type": "PlayExpression", "row": 0, "expression": "beep1", "replace": true, "target": "Happy" },
            { "bar": 1, "beat": 3, "type": "PlayExpression", "row": 0, "expression": "running", "replace": true, "target": "Neutral" }
            """,
            Row(0, "Samurai")
        );
        var patient = Patient(play, 0);
        play.RunTo(1.5 * Beat);
        // The happy face is exchanged while the calm one shows, so only the name changes and the
        // picture stays.
        Assert.Equal(("beep1", "neutral"), (patient.happyAnimName, patient.customAnimation.currentClip!.name));
        play.RunTo(2.5 * Beat);
        // Neutral is what shows at 2 * Beat, so its replacement is seen right away.
        Assert.Equal("running", patient.customAnimation.currentClip!.name);
    }

    [Fact]
    public void Rows_move_hide_and_take_colours()
    {
        using var play = Play(
            """
            { "bar": 1, "beat": 2, "type": "MoveRow", "row": 0, "target": "WholeRow", "customPosition": true, "rowPosition": [50, 25], "duration": 1, "ease": "Linear" },
            { "bar": 1, "beat": 2, "type": "HideRow", "row": 1, "show": "OnlyCharacter", "transition": "Instant" },
            { "bar": 1, "beat": 2, "type": "TintRows", "row": -1, "rooms": [4], "tint": true, "tintColor": "ff0000ff", "tintOpacity": 50, "opacity": 40 },
            { "bar": 1, "beat": 4, "type": "MoveRow", "row": 0, "target": "WholeRow", "customPosition": false }
            """,
            Row(0, "Samurai") + "," + Row(1, "Zir")
        );
        var (first, second) = (play.Scene.rows[0].ent!, play.Scene.rows[1].ent!);
        // The move runs from beat 1 to beat 2 of the clock, and the way back starts at 3, so at
        // 2.5 the row stands still at its goal.
        play.RunTo(2.5 * Beat);
        // Positions are percentages of a canvas of 352 by 198: 50 gives 176 and 25 gives 49.5.
        Assert.Equal(new Vector2(176, 49.5f), new Vector2(first.x, first.y));
        Assert.Equal((RowVisibilityMode.OnlyCharacter, true, false), (second.appearance, second.character.visible, second.heart.visible));
        // The tint names row -1, which is no single row, and still has to reach the second one.
        // Opacities come in percent, so 50 and 40 become 0.5 and 0.4.
        Assert.Equal((new Color(1, 0, 0, 0.5f), 0.4f), (second.shaderData.overlayColor, second.shaderData.opacity));
        play.RunTo(5 * Beat);
        Assert.Equal(GC.RowPositionX, first.x);
    }

    [Fact]
    public void Each_move_of_a_row_ends_the_one_before_it()
    {
        using var play = Play(
            """
            { "bar": 1, "beat": 1, "type": "MoveRow", "row": 0, "scale": [3, 3], "pivot": 0.5, "duration": 8 },
            { "bar": 1, "beat": 3, "type": "MoveRow", "row": 0, "customPosition": false },
            { "bar": 2, "beat": 4, "type": "HideRow", "row": 1, "transition": "Instant" },
            { "bar": 2, "beat": 4, "type": "MoveRow", "row": 0, "scale": [2, 2], "duration": 0 }
            """,
            Row(0, "Samurai") + "," + Row(1, "Zir")
        );
        var row = play.Scene.rows[0].ent!;
        play.RunTo(10 * Beat);
        // The first move would reach a scale of 3 at 8 beats. The second one starts at 2, and
        // though it says nothing about scale or pivot, it has to stop the first and bring both
        // back.
        Assert.Equal((Vector3.One, 0), (row.transform.localScale, row.pivot));
        play.RunTo(13 * Beat);
        // This move comes at 8 + 3 = 11 beats and takes no time. The z scale stays 1.
        Assert.Equal(new Vector3(2, 2, 1), row.transform.localScale);
    }

    [Fact]
    public void A_glow_that_was_taken_back_stays_away_after_a_held_beat()
    {
        using var play = Play(
            """
            { "bar": 1, "beat": 1, "type": "TintRows", "row": 0, "border": "Glow", "borderColor": "ff0000ff", "duration": 4 },
            { "bar": 1, "beat": 3, "type": "TintRows", "row": 0, "border": "None", "duration": 6 }
            """,
            Row(0, "Samurai")
        );
        play.RunTo(2 * Beat);
        // The glow has been growing for half of its 4 beats, so it is neither absent nor full. The
        // second event takes over from here and ends at 8.
        Assert.InRange(play.Scene.rows[0].playerBox!.lastGlowColor.a, 0.3f, 0.9f);
        play.RunTo(9 * Beat);
        // Must be fully clear, since this is the colour the box remembers for its glow.
        Assert.Equal(Color.clear, play.Scene.rows[0].playerBox!.lastGlowColor);
    }

    /// <summary>
    /// The first two numbers are the times of speeding up and slowing down within a duration of 4.
    /// With 1 and 1 the speed rises to 1, stays and falls, a way of 0.5 + 2 + 0.5 = 3. At time
    /// 0.25, one unit in, 0.5 / 3 = 1/6 is done. Times of 3 and 3 do not fit in 4 and become 2 and
    /// 2: after one unit 0.5 of 4 is done, which is 0.125.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0.125, 1 / 24.0)]
    [InlineData(1, 1, 0.25, 1 / 6.0)]
    [InlineData(1, 1, 0.75, 5 / 6.0)]
    [InlineData(3, 3, 0.25, 0.125)]
    [InlineData(3, 3, 0.75, 0.875)]
    public void Rows_speed_up_and_slow_down(float acceleration, float deceleration, float time, double way) =>
        Assert.Equal(way, ZVLevelEditor.LevelEvent_MoveRow.VelocityBasedEase(acceleration, deceleration, 4)(time), 4);

    [Fact]
    public void Decorations_show_what_the_level_says()
    {
        File.WriteAllBytes(Path.Combine(folder, "tile.png"), PictureFile.EncodePng(new byte[16 * 8 * 4], 16, 8));
        using var play = Play(
            """
            { "bar": 1, "beat": 2, "type": "Move", "target": "tile", "position": [0, 100], "pivot": [0, 0], "angle": 90, "duration": 1 },
            { "bar": 1, "beat": 2, "type": "Tint", "target": "tile", "border": "Outline", "borderColor": "ff0000ff", "opacity": 50 },
            { "bar": 1, "beat": 2, "type": "Tile", "target": "tile", "tiling": [3, 1], "speed": [8, 4], "tilingType": "Pulse", "interval": 1, "duration": 0 },
            { "bar": 1, "beat": 2, "type": "PlayAnimation", "target": "beans", "expression": "nothing" },
            { "bar": 1, "beat": 2, "type": "ReorderSprite", "target": "beans", "newRoom": 2, "depth": 3, "sortingLayerName": "Foreground" },
            { "bar": 1, "beat": 3, "type": "Move", "target": "beans", "position": ["{1 / 0}", "{i0 + 100}"], "duration": 0 },
            { "bar": 1, "beat": 2, "type": "SetVisible", "target": "missing", "visible": true }
            """,
            Row(0, "Samurai"),
            """
            { "rooms": [0], "row": 0, "visible": true, "id": "tile", "filename": "tile.png", "depth": 5, "filter": "Bilinear" },
            { "rooms": [0], "row": 1, "visible": false, "id": "beans", "character": "Beans", "depth": 1 },
            { "rooms": [0], "row": 2, "visible": true, "id": "beans", "character": "Zir", "depth": 1 },
            { "rooms": [0], "row": 3, "visible": true, "id": "missing", "filename": "../secret.png", "depth": 1 }
            """
        );
        var sprites = play.Scene.currentLevel.sprites;
        // The third decoration points outside the folder and is not made. Of the two that share
        // the id beans one remains.
        Assert.Equal(["beans", "tile"], sprites.Keys.Order());
        var (tile, beans) = (sprites["tile"], sprites["beans"]);
        // Taken before beat 2, so this is the state from the list of decorations: in the middle of
        // the canvas, with the depth of 5 turned to an order of -5. That beans is hidden shows
        // that the first of the two with this id was kept.
        Assert.Equal(
            (new Vector3(176, 99, 0), -5, "neutral", false),
            (tile.transform.localPosition, tile.renderer.sortingOrder, beans.customAnimation.currentClip!.name, beans.gameObject.activeSelf)
        );

        play.RunTo(3.5 * Beat);
        Assert.Equal(
            (new Vector3(0, 198, 0), 90f, 0f, 0.5f),
            (tile.transform.localPosition, MathF.Round(tile.angle), tile.customAnimation.pivotX, tile.look.opacity)
        );
        // Three steps of half a picture.
        Assert.Equal((new Vector2(3, 1), new Vector2(-1.5f, -1.5f)), (tile.renderer.shift!.tiles, tile.renderer.shift.offset));
        // Dividing by zero gives no usable place, so x stays at 176, while y becomes 100 percent
        // of 198. The depth of 3 is used as the order as it is, not turned to a minus as at the
        // start.
        Assert.Equal(
            (play.Scene.rooms[2].spriteContainer, SortingLayer.Foreground, 3, new Vector3(176, 198, 0)),
            (beans.transform.parent, beans.renderer.sortingLayer, beans.renderer.sortingOrder, beans.transform.localPosition)
        );
        Assert.Contains(play.Complaints, static line => line.Contains("SetVisible - didn't found matching id missing"));
    }

    [Fact]
    public void A_character_with_a_dot_in_its_name_can_be_a_decoration()
    {
        WriteCharacter("Dr. Mop", """{ "name": "neutral", "frames": [0], "fps": 1, "loop": "yes" }""");
        // The dot must not make the end of the name look like a file extension, or a character
        // would be taken for a picture.
        using var play = Play("", Row(0, "Samurai"), """{ "rooms": [0], "row": 0, "visible": true, "id": "mop", "filename": "Dr. Mop" }""");
        Assert.True(play.Scene.currentLevel.sprites.ContainsKey("mop"));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(8)]
    public void Pictures_that_move_in_steps_begin_when_their_tag_is_run(int ownBeat)
    {
        File.WriteAllBytes(Path.Combine(folder, "tile.png"), PictureFile.EncodePng(new byte[16 * 8 * 4], 16, 8));
        // Both events stand in bar 20, far beyond what is played, so only the tag can start them.
        // Their own beat, 1 or 8, must not shift the steps.
        var steps = $"\"bar\": 20, \"beat\": {ownBeat}, \"tag\": \"later\", \"tilingType\": \"Pulse\", \"interval\": 1, \"duration\": 0";
        using var play = Play(
            $$"""
            { {{steps}}, "type": "Tile", "target": "tile", "speed": [4, 0] },
            { {{steps}}, "type": "SetBackgroundColor", "backgroundType": "Image", "image": ["tile.png"], "contentMode": "Tiled", "scrollX": 4 },
            { "bar": 2, "beat": 5, "type": "TagAction", "Action": "Run", "Tag": "later" }
            """,
            Row(0, "Samurai"),
            """{ "rooms": [0], "row": 0, "visible": true, "id": "tile", "filename": "tile.png", "depth": 5 }"""
        );
        var layer = play.Scene.rooms[0].GetTextureLayer(ZVSortingLayer.Background)!;
        for (var step = 1; step < 4; step++)
        {
            // The tag runs on beat 5 of bar 2, at 8 + 4 = 12 beats, and the first step comes with
            // it. The checks fall half a beat after each step: 12.5, 13.5 and 14.5.
            play.RunTo((11.5 + step) * Beat);
            // Each one is a quarter of the picture.
            Assert.Equal(-step / 4f, play.Scene.currentLevel.sprites["tile"].renderer.shift!.offset.X);
            Assert.Equal(-step / 4f, layer.GetComponent<MeshRenderer>()!.material!.GetVector("_MainTex_ST").Z);
        }
    }

    /// <param name="late">By how many seconds the press is late.</param>
    [Theory]
    [InlineData(-0.05)]
    [InlineData(0.05)]
    public void Pictures_that_move_in_steps_after_a_hit_stay_on_the_beat(double late)
    {
        File.WriteAllBytes(Path.Combine(folder, "tile.png"), PictureFile.EncodePng(new byte[16 * 8 * 4], 16, 8));
        using var play = Play(
            """
            { "bar": 1, "beat": 3, "row": 0, "type": "AddOneshotBeat", "tick": 2 },
            { "bar": 20, "tag": "[onHit]", "type": "Tile", "target": "tile", "speed": [4, 0], "tilingType": "Pulse", "duration": 0 }
            """,
            Row(0, "Samurai").Replace("Classic", "Oneshot"),
            """{ "rooms": [0], "row": 0, "visible": true, "id": "tile", "filename": "tile.png", "depth": 5 }"""
        );
        // The hit has to come from the press below, at its own time, and not from automatic play.
        DebugSettings.instance.Auto = false;
        // The beat starts at 2 beats with a tick of 2, so the hit is due at 4. The steps belong at
        // 4, 5 and 6 beats, wherever the press falls.
        play.PressAt(4 * Beat + late);
        play.RunTo(6 * Beat - 0.02);
        // Steps counted from a press 0.05 s early would have taken the third one by now.
        Assert.Equal(-2 / 4f, play.Scene.currentLevel.sprites["tile"].renderer.shift!.offset.X);
        play.RunTo(6 * Beat + 0.03);
        // Steps counted from a press 0.05 s late would not have taken the third one yet.
        Assert.Equal(-3 / 4f, play.Scene.currentLevel.sprites["tile"].renderer.shift!.offset.X);
    }

    [Fact]
    public void The_sign_of_who_plays_a_row_fades_with_it()
    {
        using var play = Play(
            """{ "bar": 1, "beat": 2, "type": "TintRows", "row": 0, "opacity": 40 }""",
            Row(0, "Samurai").Replace("\"P1\"", "\"CPU\"")
        );
        play.RunTo(6 * Beat);
        Assert.Equal(0.4f, play.Scene.rows[0].ent!.characterMarker.color.a, 0.01f);
    }

    [Fact]
    public void A_patient_who_stays_calm_before_a_hit_moves_on()
    {
        using var play = Play(
            """
            { "bar": 1, "beat": 1, "type": "PlayExpression", "row": 0, "expression": "neutral", "replace": true, "target": "Prehit" },
            { "bar": 1, "beat": 3, "type": "AddOneshotBeat", "row": 0, "tick": 4 }
            """,
            Row(0, "Samurai").Replace("Classic", "Oneshot")
        );
        // The hit is due at 2 + 4 = 6 beats, so the patient is still waiting. In the second half
        // of a beat the calm clip shows its second picture, which it would not reach if it were
        // held or started over.
        play.RunTo(4.7 * Beat);
        Assert.Equal(1, Patient(play, 0).customAnimation.clipFrame);
    }
}
