/*
 * Checks whole level files: their exact layout, what reading them repairs, drops or refuses, and
 * the snapshots that bring back an earlier state. Texts built with LevelTexts are read, and the
 * resulting ZVLevelData is looked at or encoded once more. Damage is handled in two ways: a text
 * that is no level throws a FormatException, while a bad entry or bad settings leave a level with
 * an errorName. Reading also touches shared state, ZVLevelData.current and the static Log.Written,
 * so what one read leaves behind matters to the next.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

public class LevelDocumentTests
{
    [Fact]
    public void The_file_has_its_exact_layout()
    {
        var level = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        level.rows.Add(new LevelEvent_MakeRow());
        level.levelEvents.Add(new LevelEvent_Flash { bar = 2, beat = 1.5f });
        // Bar 1 is added after bar 2 and is expected in that place: Encode keeps the list's order
        // and does not sort.
        level.levelEvents.Add(new LevelEvent_FinishLevel());
        level.bookmarks.Add(new BookmarkData(new BarAndBeat(3, 1), 0));

        var lines = level.Encode().Split(Environment.NewLine);

        Assert.Equal(["{", "\t\"settings\":", "\t{", "\t\t\"version\": 67, ", "\t\t\"artist\": \"\", "], lines[..5]);
        var rows = Array.IndexOf(lines, "\t\"rows\":");
        Assert.Equal(["\t\t]", "\t},"], lines[(rows - 2)..rows]);
        // Lists have no comma after their last entry, but a bookmark has one after its last
        // member.
        Assert.Equal(
            [
                "\t\"rows\":",
                "\t[",
                "\t\t{ \"rooms\": [0], \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }",
                "\t],",
                "\t\"decorations\":",
                "\t[",
                "\t],",
                "\t\"events\":",
                "\t[",
                "\t\t{ \"bar\": 2, \"beat\": 1.5, \"y\": 0, \"type\": \"Flash\", \"rooms\": [0], \"duration\": \"Short\" },",
                "\t\t{ \"bar\": 1, \"beat\": 1, \"y\": 0, \"type\": \"FinishLevel\" }",
                "\t],",
                "\t\"conditionals\":",
                "\t[",
                "\t],",
                "\t\"bookmarks\":",
                "\t[",
                "\t\t{ \"bar\": 3, \"beat\": 1, \"color\": 0, }",
                "\t],",
                "\t\"colorPalette\":",
                "\t[",
                "\t\t\"000000ff\",",
            ],
            lines[rows..(rows + 22)]
        );
        Assert.Equal(["\t\t\"00000000\"", "\t]", "}", ""], lines[^4..]);
    }

    [Fact]
    public void What_was_read_and_written_once_stays_the_same()
    {
        // The events are out of order and partly in old forms, such as a PlaySong with a bare
        // filename, so the first read has to sort and upgrade them.
        const string events = """
            { "bar": 4, "beat": 2.5, "y": 1, "type": "Tint", "target": "a", "border": "Glow", "borderColor": "pal3", "if": "f&1&~3d0.5", "tag": "x\"y\\z" },
            { "bar": 2, "type": "PlaySong", "filename": "song.ogg", "volume": 80 },
            { "bar": 2, "beat": 1, "type": "ShowDialogue", "text": "A\r\nB", "localized": true, "textEnglish": "Hi" },
            { "bar": 1, "beat": 3, "type": "Comment", "tab": "Sprites", "target": "a", "text": "" }
            """;
        const string more = """
            "conditionals": [{ "type": "Custom", "id": 1, "name": "n", "expression": "i0 > 3", }],
            "bookmarks": [{ "bar": 1, "beat": 1.5, "color": 2, }], "colorPalette": ["pal3", "FF0000", "nonsense"]
            """;
        var once = LevelTexts
            .Read(40, events, "{ \"row\": 0, \"character\": \"custom:Ann\" }", "{ \"row\": 0, \"id\": \"a\" }", more)
            .Encode();
        var twice = ZVLevelData.Read(once).Encode();

        // Palette entries that were never filled become white; all else is as it was.
        Assert.Equal(once.Replace("\t\t\"\"", "\t\t\"ffffffff\""), twice);
        Assert.Equal(twice, ZVLevelData.Read(twice).Encode());
    }

    /// <summary>
    /// The words depend on the version and on tagged events: at 61 a tag brings
    /// runTaggedEventsWhileScrubbing, at 48 the blank tag counts as none and does not. At 67 and 90
    /// nothing is added.
    /// </summary>
    [Theory]
    [InlineData(40, true, "booleansDefaultToTrue,classicHitParticles,legacyTaggedEvents,runTaggedEventsWhileScrubbing")]
    [InlineData(48, false, "classicHitParticles")]
    [InlineData(61, true, "runTaggedEventsWhileScrubbing")]
    [InlineData(67, true, "")]
    [InlineData(90, true, "")]
    public void Old_levels_get_the_words_that_keep_them_as_they_were(int version, bool tagged, string mods)
    {
        var level = LevelTexts.Read(version, $"{{ \"type\": \"Flash\", \"tag\": \"{(tagged ? "t" : " ")}\" }}");

        Assert.Equal(mods, string.Join(',', level.settings.mods!));
        // The words must also survive being written and read, without being added twice.
        Assert.Equal(mods, string.Join(',', ZVLevelData.Read(level.Encode()).settings.mods ?? []));
    }

    [Theory]
    [InlineData(67, false)]
    [InlineData(68, true)]
    public void A_level_of_a_later_version_can_have_more_than_was_read(int version, bool hasMore) =>
        Assert.Equal(hasMore, LevelTexts.Read(version).somethingLeftOut);

    [Fact]
    public void Events_of_one_beat_keep_their_order()
    {
        var level = LevelTexts.Read(
            67,
            """
            { "type": "Flash", "bar": 2, "tag": "a" }, { "type": "Flash", "bar": 1, "beat": 2, "tag": "b" },
            { "type": "Flash", "bar": 2, "tag": "c" }, { "type": "SetTheme", "bar": 2, "tag": "d" }
            """,
            "{ \"row\": 0, \"character\": \"Boy\" }"
        );

        // SetTheme comes before the Flashes of the same beat although it was written last, while a
        // and c keep their order. The untagged first event is not among the four given.
        Assert.Equal([null, "b", "d", "a", "c"], level.levelEvents.Select(levelEvent => levelEvent.tag));
    }

    /// <summary>
    /// The lists hold bad entries beside good ones: a bar with a point, a bare number, a missing,
    /// unknown or base type, a colour beyond the palette and a null.
    /// </summary>
    [Fact]
    public void A_broken_entry_costs_itself_alone()
    {
        var lines = new List<string>();
        Log.Written += Listen;
        var level = LevelTexts.Read(
            50,
            """
            { "type": "Flash", "bar": 1.5 }, 7, { "bar": 3 }, { "type": "Nothing" }, { "type": "Base" },
            { "type": "CustomFlash", "startColor": "pal99" }, { "type": "Flash", "bar": 4, "tag": "good" }
            """,
            "{ \"character\": \"Boy\" }, { \"row\": 1, \"character\": \"Girl\" }",
            more: """
            "conditionals": [{ "type": "No" }, { "type": "LastHit", "id": 2, "name": "x" }],
            "bookmarks": [{ "bar": 3.0, "beat": 1, "color": 0 }, { "bar": 5, "beat": 1, "color": 1 }],
            "colorPalette": [null, "ff0000"]
            """
        );
        Log.Written -= Listen;

        // A row without its number is replaced by a default row, not removed, so Girl keeps index
        // 1.
        Assert.Equal([Character.Samurai, Character.Girl], level.rows.Select(row => row.character));
        Assert.Equal("good", Assert.Single(level.levelEvents.OfType<LevelEvent_Flash>()).tag);
        Assert.Equal(2, Assert.Single(level.conditionals).id);
        Assert.Equal(5, Assert.Single(level.bookmarks).barAndBeat.bar);
        // The null entry keeps its place too, so the red stays at index 1, with full alpha added.
        Assert.Equal("ff0000ff", level.colorPalette[1]);
        Assert.Equal(LevelErrorName.LevelDataNull, level.errorName);
        Assert.True(level.somethingLeftOut);
        Assert.Contains("runTaggedEventsWhileScrubbing", level.settings.mods!);
        Assert.Contains(lines, line => line.StartsWith("The Flash at position 0 of \"events\" cannot be read"));
        Assert.Contains("Error instancing LevelEvent class: ZVLevelEditor.LevelEvent_Base", lines);

        void Listen(LogKind kind, string text, string stack) => lines.Add(text);
    }

    /// <summary>
    /// No result is compared; it is enough that no call throws. pal0 in place 0 points at itself,
    /// so looking it up must come to an end.
    /// </summary>
    [Theory]
    [InlineData("  ff00")]
    [InlineData("pal 12")]
    [InlineData("pal0")]
    public void Whatever_stands_in_the_palette_can_be_shown(string written)
    {
        var palette = LevelTexts.Read(67, more: $"\"colorPalette\": [\"{written}\"]").colorPalette;
        _ = ColorOrPalette.FromString(palette[0]!).ToColor(palette);
        _ = new ColorOrPalette(0).ToColor(palette);
    }

    [Fact]
    public void A_decoration_always_has_an_id_of_its_own()
    {
        var level = LevelTexts.Read(
            67,
            decorations: "{ \"row\": 0, \"id\": null, \"filename\": null }, { \"row\": 1 }, { \"row\": 2, \"id\": \"a\" }"
        );
        // OfType drops nulls, so a count of 3 means that each id exists and differs from the
        // others.
        Assert.Equal(3, level.sprites.Select(s => s.spriteId).OfType<string>().Distinct().Count());
        Assert.Equal("", level.sprites[0].filename);
    }

    [Fact]
    public void Settings_that_cannot_be_read_are_told()
    {
        // The version alone is not enough for settings, but the level is still returned with an
        // error instead of an exception.
        var level = ZVLevelData.Read("{ \"settings\": { \"version\": 67 }, \"rows\": [], \"events\": [] }");

        Assert.Equal(LevelErrorName.LevelSettingsNull, level.errorName);
    }

    /// <summary>
    /// Names are matched without regard to case; a bare 2 and the text 99 both give Easy.
    /// </summary>
    [Theory]
    [InlineData("\"tough\"", LevelDifficulty.Tough)]
    [InlineData("2", LevelDifficulty.Easy)]
    [InlineData("\"99\"", LevelDifficulty.Easy)]
    public void The_difficulty_is_always_one_that_exists(string written, LevelDifficulty read) =>
        Assert.Equal(
            read,
            ZVLevelData
                .Read(LevelTexts.Write(67).Replace("\"songNameHue\"", $"\"difficulty\": {written}, \"songNameHue\""))
                .settings.difficulty
        );

    /// <summary>
    /// The level must be an object with both rows and events, and events must be a list; otherwise
    /// reading throws.
    /// </summary>
    [Theory]
    [InlineData("[]")]
    [InlineData("{ \"events\": [] }")]
    [InlineData("{ \"rows\": [], \"events\": 5 }")]
    [InlineData("no level")]
    public void What_is_no_level_is_refused(string text) => Assert.Throws<FormatException>(() => ZVLevelData.Read(text));

    [Fact]
    public void The_list_of_levels_reads_no_further_than_the_first_song()
    {
        var text = LevelTexts.Write(
            67,
            """
            { "type": "PlaySong", "active": false, "song": { "filename": "off" } }, { "type": "Flash" },
            { "type": "PlaySong", "song": { "filename": "a.ogg", "offset": 90 }, "bpm": 120 }, { "type": "Flash" }
            """
        );
        var level = ZVLevelData.Read(text, onlyActiveEvents: true, onlySettings: true);

        // Of four events the inactive song is skipped, Flash and a.ogg are kept, and the Flash
        // behind the song is not reached.
        Assert.Equal(2, level.levelEvents.Count);
        Assert.Equal(("a.ogg", 90f, 120f), (level.GetFirstSongFileName(), level.GetFirstSongOffset(), level.GetSongBPM("other")));
    }

    [Fact]
    public void The_settings_of_another_level_and_a_broken_text_leave_the_one_that_plays_alone()
    {
        var played = LevelTexts.Read(67);
        ZVLevelData.Read(LevelTexts.Write(40), onlySettings: true);
        Assert.Throws<FormatException>(() => ZVLevelData.Read("[]"));
        Assert.Same(played, ZVLevelData.current);
        // The read of version 40 must not leave its version behind for later parsing.
        Assert.Equal(67, JsonValue.Parse("{ }").LevelVersion);
    }

    [Fact]
    public void Windows_are_counted_but_not_without_end()
    {
        // The count is the highest y of an active event plus one: 2 gives 3 windows, and the
        // inactive y of 3 is ignored. The 5000 below is held at 4.
        Assert.Equal(
            3,
            LevelTexts
                .Read(67, "{ \"type\": \"HideWindow\", \"y\": 2 }, { \"type\": \"HideWindow\", \"y\": 3, \"active\": false }")
                .windowCount
        );
        Assert.Equal(4, LevelTexts.Read(67, "{ \"type\": \"RenameWindow\", \"y\": 5000 }").windowCount);
    }

    [Fact]
    public void A_snapshot_brings_the_same_events_back()
    {
        var level = LevelTexts.Read(67, "{ \"type\": \"Flash\" }, { \"type\": \"Stutter\" }", "{ \"row\": 0, \"character\": \"Boy\" }");
        var snapshots = new LevelSnapshots(level);
        var before = snapshots.Take();
        var flash = level.levelEvents.OfType<LevelEvent_Flash>().Single();
        flash.simpleDuration = SimpleDuration.Long;
        // Called after the edit and before the next Take, which must hold the new duration while
        // the earlier snapshot keeps Short.
        LevelSnapshots.Changed(flash);

        Assert.Equal(SimpleDuration.Long, snapshots.Take().Read().levelEvents.OfType<LevelEvent_Flash>().Single().simpleDuration);
        Assert.Equal(SimpleDuration.Short, before.Read().levelEvents.OfType<LevelEvent_Flash>().Single().simpleDuration);
        Assert.Equal(
            level.levelEvents.Select(levelEvent => levelEvent.uid),
            before.Read().levelEvents.Select(levelEvent => levelEvent.uid)
        );
        // The ids come back through the snapshots and must not get into a level file.
        Assert.DoesNotContain("uid", level.Encode());
    }
}
