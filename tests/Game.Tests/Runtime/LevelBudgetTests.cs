/*
 * Checks that a level asking for too much is cut down, limited or refused, and that ordinary ones
 * still play. Levels are written as text by Write, with a LevelFolder around them where pictures,
 * sounds or packages are needed. They are then either read with ZVLevelData, where Read keeps what
 * ReadToPlay cuts, or run in a Play whose Complaints, timed actions and caches are examined. Start
 * also begins the level, so that RunTo can go on to a bar, while AssertRefused expects that no
 * game scene comes up and that a dialog gives the reason.
 */
using System.IO.Compression;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Runtime;

/// <summary>Levels of a few hundred bytes that ask for gigabytes, or for a frame without end.</summary>
public sealed class LevelBudgetTests
{
    /// <summary>The event runs in every frame of the next thousand beats.</summary>
    private const string Always = "\"if\": \"1d1000\"";
    /// <summary>
    /// Write puts this condition into each level it makes, and an "if" names it by its id, 1. It
    /// holds while i0 is below 5, and no event here changes i0.
    /// </summary>
    private const string Condition = "\"conditionals\": [{ \"type\": \"Custom\", \"name\": \"a\", \"id\": 1, \"expression\": \"i0 < 5\" }]";
    private const string Row = "{ \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\" }";

    [Fact]
    public void Events_that_run_each_other_in_every_frame_stay_few_and_say_once_that_they_fail()
    {
        // The first event runs whatever carries the tag "a", and both of those events are
        // themselves repeated and bound to fail: one names room 9, the other divides by zero.
        using var play = Start(
            $$"""
            { "bar": 1, "beat": 2, "type": "TagAction", "Action": "Run", "Tag": "a", {{Always}} },
            { "bar": 1, "beat": 2, "type": "InvertColors", "tag": "a", "rooms": [9], {{Always}} },
            { "bar": 1, "beat": 2, "type": "CallCustomMethod", "tag": "a", "methodName": "i1 = i1 / 0", {{Always}} }
            """
        );
        play.RunTo(5);
        // Three events may leave at most one timed action each. If every Run added new ones, the
        // count would grow with each frame up to bar 5. The lower bound shows that something is
        // still being repeated.
        Assert.InRange(play.Scene.timedActions.Count, 1, 3);
        Assert.InRange(play.Complaints.Distinct().Count(), 0, 2);
    }

    [Fact]
    public void Actions_that_wait_for_their_beat_have_a_limit()
    {
        const string pulses = """{ "bar": 1, "beat": 2, "type": "PulseCamera", "rooms": [0, 1, 2, 3], "count": 1024, "frequency": 1000 }""";
        // Six events ask for 6 × 1024 = 6144 pulses, each event in four rooms.
        using var play = Start(string.Join(", ", Enumerable.Repeat(pulses, 6)));
        play.RunTo(5);
        // At least 1000 must be waiting, or the test would pass without any pulses having been
        // queued. However many actions go over the limit, the complaint comes once.
        Assert.InRange(play.Clock.executes.Count, 1000, LevelBudget.MaxPendingActions);
        Assert.Single(play.Complaints, static line => line.Contains("over its budget"));
    }

    [Fact]
    public void Texts_that_no_honest_level_has_are_cut_while_it_plays_and_kept_in_the_editor()
    {
        // One character over the limit. As all of them are alike, the comparison below fixes the
        // length that remains, not the end at which the text is cut.
        var tag = new string('[', LevelBudget.MaxText + 1);
        var text = Write($$"""{ "bar": 1, "beat": 1, "type": "Flash", "rooms": [0], "tag": "{{tag}}" }""");
        Assert.Equal(tag, ZVLevelData.Read(text).levelEvents[^1].tag);
        Assert.Equal(tag[1..], ZVLevelData.ReadToPlay(text).levelEvents[^1].tag);
    }

    [Fact]
    public void Lists_that_no_honest_event_has_are_cut_while_the_level_plays_and_kept_in_the_editor()
    {
        var names = string.Join(',', Enumerable.Repeat("\"a.png\"", LevelBudget.MaxList + 1));
        // Replacing each name by 0 gives a list of rooms with the same length, so one event goes
        // over the limit by one in two lists, and each must be cut by itself.
        var text = Write(
            $$"""{ "bar": 1, "beat": 1, "type": "SetForeground", "rooms": [{{names.Replace("\"a.png\"", "0")}}], "image": [{{names}}] }"""
        );
        Assert.Equal((LevelBudget.MaxList + 1, LevelBudget.MaxList + 1), Lengths(ZVLevelData.Read(text)));
        Assert.Equal((LevelBudget.MaxList, LevelBudget.MaxList), Lengths(ZVLevelData.ReadToPlay(text)));

        static (int Rooms, int Pictures) Lengths(ZVLevelData level)
        {
            var shown = level.levelEvents.OfType<LevelEvent_SetForeground>().Single();
            return (shown.rooms.Length, shown.image.Length);
        }
    }

    [Fact]
    public void What_cannot_be_read_is_read_once_for_all_who_name_it()
    {
        string[] names = ["0.png", "Broken"];
        // Even numbers name 0.png and odd ones Broken, so each is asked for ten times; the sound
        // is asked for five times.
        var decorations = Enumerable
            .Range(0, 20)
            .Select(i =>
                $$"""{ "id": "{{i}}", "row": {{i}}, "rooms": [0], "filename": "{{names[i % 2]}}", "depth": 0, "visible": true }"""
            );
        const string sound = """{ "bar": 1, "beat": 1, "type": "PlaySound", "sound": { "filename": "0.wav" } },""";
        using var folder = new LevelFolder(
            LevelTexts.Write(67, string.Concat(Enumerable.Repeat(sound, 5)).TrimEnd(','), decorations: string.Join(',', decorations))
        ).AddPicture("Broken.png", 8);
        // The files exist but hold an empty JSON object, so it is reading them that fails, not
        // finding them. Broken has a proper picture, and just its description is of no use.
        foreach (var file in (string[])["0.png", "0.wav", "Broken.json"])
            File.WriteAllText(Path.Combine(folder.Folder, file), "{}");
        using var play = new Play(folder.Level);
        foreach (var line in (string[])["picture 0.png cannot be read", "\"0.wav\" can't be played", "Broken cannot be used"])
            Assert.Single(play.Complaints, said => said.Contains(line));
    }

    [Fact]
    public void An_event_with_more_conditions_than_any_honest_one_is_left_out_while_the_level_plays_and_kept_in_the_editor()
    {
        // The limit itself is still allowed; one more condition drops the whole event when
        // playing, while the editor keeps it.
        Assert.Equal((1, 1), Events(LevelBudget.MaxConditions));
        Assert.Equal((1, 0), Events(LevelBudget.MaxConditions + 1));

        static (int Edited, int Played) Events(int conditions)
        {
            // Three conditions would give "1&1&1d0": the same condition named again counts each
            // time.
            var references = string.Join('&', Enumerable.Repeat(1, conditions));
            var text = Write($$"""{ "bar": 1, "beat": 1, "type": "Flash", "rooms": [0], "if": "{{references}}d0" }""");
            return (Count(ZVLevelData.Read(text)), Count(ZVLevelData.ReadToPlay(text)));
        }

        static int Count(ZVLevelData level) => level.levelEvents.OfType<LevelEvent_Flash>().Count();
    }

    [Fact]
    public void A_jump_over_many_bars_runs_only_so_many_actions_whose_conditions_are_checked_again()
    {
        using var play = Start("");
        var runs = 0;
        var call = new LevelEvent_CallCustomMethod();
        for (var i = 0; i < 1000; i++)
            play.Scene.timedActions.Add(new TimedAction(() => runs++, [], float.MaxValue, call));
        // No frame passes between these calls. 100 moves over 1000 actions could make 100,000
        // runs, so the exact total shows that the limit holds for all the moves together and not
        // for each one.
        for (var bar = 0; bar < 100; bar++)
            play.Scene.MoveBackTimedActions(1);
        Assert.Equal(TimedActionRunner.MaxWorkOfJumps, runs);
    }

    [Fact]
    public void Rows_with_the_same_number_count_too()
    {
        using var play = new Play(LevelTexts.Write(67, rows: string.Join(',', Enumerable.Repeat(Row, 1000))));
        // 1000 - 984 = 16 rows stay. All of them carry the number 0, so entries are counted, not
        // different numbers.
        Assert.Contains("984 more are left out", Assert.Single(play.Complaints));
    }

    [Fact]
    public void A_level_with_too_many_pixels_is_refused_before_they_are_decoded()
    {
        var level = Write("""{ "bar": 1, "beat": 1, "type": "SetForeground", "rooms": [0], "image": ["a.png", "b.png", "c.png"] }""");
        using var folder = new LevelFolder(level);
        // AddPicture returns the folder, so all three pictures are in place before the level is
        // opened.
        AssertRefused(folder.AddPicture("a.png", 8192).AddPicture("b.png", 8192).AddPicture("c.png", 8192), "pictures");
    }

    [Fact]
    public void Characters_with_endless_clips_count_like_pictures()
    {
        var names = Enumerable.Range(0, 9).Select(static i => $"{i}").ToArray();
        var decorations = names.Select(static name =>
            $$"""{ "id": "{{name}}", "row": {{name}}, "rooms": [0], "filename": "{{name}}", "depth": 0, "visible": true }"""
        );
        using var folder = new LevelFolder(LevelTexts.Write(67, "", decorations: string.Join(',', decorations)));
        // Nine characters with 490,000 frames each make 4,410,000 frames, while their pictures are
        // tiny. The refusal must therefore come from the frames.
        var frames = string.Concat(Enumerable.Repeat("0,", 490_000));
        foreach (var name in names)
        {
            folder.AddPicture(name + ".png", 8);
            File.WriteAllText(
                Path.Combine(folder.Folder, name + ".json"),
                $$"""{ "size": [8, 8], "clips": [{ "name": "neutral", "frames": [{{frames}}], "fps": 1, "loop": "yes" }] }"""
            );
        }
        AssertRefused(folder, "pictures");
    }

    [Fact]
    public void The_pictures_of_a_level_stay_for_the_next_try_and_leave_the_memory_with_the_next_level()
    {
        var level = Write("""{ "bar": 1, "beat": 1, "type": "SetForeground", "rooms": [0], "image": ["a.png"] }""");
        using var first = new LevelFolder(level).AddPicture("a.png", 8);
        // The same level and picture name in another folder: the cache key begins with the folder,
        // which tells the two pictures apart.
        using var second = new LevelFolder(level).AddPicture("a.png", 8);
        using var play = new Play(first.Level);
        var picture = Assert.Single(scrVfxControl.textureCache);
        Go(first);
        Assert.Equal(picture, Assert.Single(scrVfxControl.textureCache));
        Go(second);
        Assert.StartsWith(second.Folder, Assert.Single(scrVfxControl.textureCache).Key);

        void Go(LevelFolder next)
        {
            var before = play.Scene;
            scnBase.GoToLevelWithExternalPath(next.Level);
            // The old scene may already count as loaded, so the wait also asks for a different
            // one; otherwise it could end before the change.
            Assert.True(play.Until(() => play.Scene is { levelFinishedLoading: true } scene && scene != before, 20));
        }
    }

    /// <summary>
    /// Ten sounds of 590 seconds make 5900 and are refused, while three of 3000 make 9000 and pass.
    /// The sum alone therefore doesn't decide.
    /// </summary>
    [Theory]
    [InlineData(10, 590, true)]
    [InlineData(3, 3000, false)]
    public void A_level_with_hours_of_sound_is_refused_unless_they_are_long_songs(int sounds, int seconds, bool isRefused)
    {
        var names = Enumerable.Range(0, sounds).Select(static i => $"{i}.wav").ToArray();
        var events = names.Select(static name =>
            $$"""{ "bar": 9, "beat": 1, "type": "PlaySound", "sound": { "filename": "{{name}}", "volume": 100 } }"""
        );
        using var folder = new LevelFolder(Write(string.Join(",", events)));
        foreach (var name in names)
            folder.AddSilence(name, seconds);
        if (isRefused)
        {
            AssertRefused(folder, "sounds");
            return;
        }
        using var play = new Play(folder.Level);
        Assert.Empty(play.Complaints);
        Assert.Equal(sounds, play.Scene.currentLevel.preparedAudioClips.Count);
    }

    [Theory]
    [InlineData("")]
    [InlineData("]")]
    public void A_text_of_many_brackets_takes_no_longer_than_any_other(string end)
    {
        var text = new string('{', 1_000_000) + end;
        using var play = Start($$"""{ "bar": 1, "beat": 2, "type": "ShowStatusSign", "text": "{{text}}", "duration": 4 }""");
        // With the square of its length, this text would take minutes.
        play.RunTo(2);
        // Shows that the event really ran, and that the text was not merely passed over.
        Assert.Equal(1, play.Scene.currentLevel.levelEvents.OfType<LevelEvent_ShowStatusSign>().Single().timesRun);
    }

    [Fact]
    public void What_a_level_has_delayed_ends_with_it()
    {
        using var play = Start("");
        var ran = 0;
        Timer.Add(() => ran++, 1);
        Scenes.Load("scnSplash");
        // The wait ends early if the delayed action runs, and the next line then fails; otherwise
        // it lasts well beyond the delay of 1.
        play.Game.Until(() => ran > 0, 3);
        Assert.Equal(0, ran);
    }

    [Fact]
    public void A_delay_waits_while_the_level_is_paused_and_nothing_moves_meanwhile()
    {
        using var play = Start("");
        var ran = 0;
        Timer.Add(() => ran++, 1);
        // A condition that never holds just lets the time pass.
        play.Until(static () => false, 0.5);
        play.Scene.TogglePauseGame();
        // Changing the speed during the pause must not set time going again: the scale stays 0 and
        // takes the new 0.5 when play resumes.
        play.Scene.SetVisualSpeed(0.5f);
        play.Until(static () => false, 2);
        Assert.Equal((0, 0f), (ran, Time.timeScale));
        play.Scene.TogglePauseGame();
        Assert.Equal(0.5f, Time.timeScale);
        play.Until(static () => false, 0.4);
        Assert.Equal(0, ran);
        // Without the pause, 0.5 + 0.4 = 0.9 have passed, so the delay of 1 ends within the next
        // 0.3. It doesn't follow the visual speed: at half speed just 0.5 + 0.2 + 0.15 = 0.85
        // would have passed by then.
        Assert.True(play.Until(() => ran == 1, 0.3));
    }

    /// <summary>
    /// The nearest numbers on either side of rooms 0 to 3. The row stays where it was, and nothing
    /// is reported.
    /// </summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(4)]
    public void A_row_never_moves_to_a_room_that_does_not_exist(int room)
    {
        using var play = Start($$"""{ "bar": 1, "beat": 2, "type": "ReorderRow", "row": 0, "newRoom": {{room}}, "order": 1 }""");
        play.RunTo(2);
        Assert.Equal(0, play.Scene.rows[0].room);
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void Events_for_rooms_and_rows_that_do_not_exist_are_left_out_and_named_once()
    {
        using var play = Start(
            """
            { "bar": 1, "beat": 2, "type": "SetForeground", "rooms": [9], "image": [], "color": "ffffff" },
            { "bar": 1, "beat": 2, "type": "Stutter", "rooms": [0, 4], "action": "Add" },
            { "bar": 1, "beat": 2, "type": "SetCountingSound", "row": 17 },
            { "bar": 1, "beat": 2, "type": "InvertColors", "rooms": [4, 0] },
            { "bar": 1, "beat": 2, "type": "InvertColors", "rooms": [0, 4] }
            """
        );
        play.RunTo(3);
        // The order counts: SetCountingSound is reported first although it is written third.
        // InvertColors must not appear, since it accepts room 4.
        string[] expected = ["SetCountingSound", "SetForeground", "Stutter"];
        Assert.Equal(
            expected,
            play.Game.Lines.Where(static line => line.Contains("which doesn't exist")).Select(static line => line.Split(' ')[2])
        );
        Assert.DoesNotContain(play.Complaints, static line => line.StartsWith("Exception"));
        var events = play.Scene.currentLevel.levelEvents;
        // Stutter loses just room 4 and keeps room 0. InvertColors ends with the top camera alone,
        // whichever of its two rooms is written first.
        Assert.Equal([0], events.OfType<LevelEvent_Stutter>().Single().rooms);
        Assert.All(events.OfType<LevelEvent_InvertColors>(), static e => Assert.Equal([scrVfxControl.TopCameraIndex], e.rooms));
    }

    [Fact]
    public void A_package_that_would_fill_the_disk_is_refused()
    {
        using var folder = new LevelFolder(Write(""));
        var package = Path.Combine(folder.Folder, "big.zvzip");
        // The entry and then the archive are closed at the end of this block, which completes the
        // package before it is opened. Its 100 × 1,048,576 zero bytes compress to very little, so
        // the limit has to look at the unpacked size.
        using (var archive = ZipFile.Open(package, ZipArchiveMode.Create))
        using (var entry = archive.CreateEntry("big.png").Open())
            for (var megabyte = 0; megabyte < 100; megabyte++)
                entry.Write(new byte[1 << 20]);
        AssertRefused(package, "Too large");
    }

    private static void AssertRefused(LevelFolder folder, string what) => AssertRefused(folder.Level, what);

    private static void AssertRefused(string file, string what)
    {
        using var play = new Play(file);
        // "too l" fits both "too large" and "too long", in any case.
        Assert.Single(play.Complaints, line => line.Contains("too l", StringComparison.OrdinalIgnoreCase) && line.Contains(what));
        Assert.Null(scnGame.instance);
        // The dialog may take some frames to appear, so Dialog gives null until one of the active
        // scene's roots holds it.
        Assert.True(play.Until(() => Dialog() is not null, 10));
        Assert.Contains(what, Dialog()!.message.text);

        static ZVDialog? Dialog() =>
            Scenes.Active.Roots.Select(static root => root.GetComponentInChildren<ZVDialog>()).FirstOrDefault(static d => d is not null);
    }

    private static Play Start(string events) => new Play(Write(events)).Begin();

    private static string Write(string events) => LevelTexts.Write(67, events, Row, more: Condition);
}
