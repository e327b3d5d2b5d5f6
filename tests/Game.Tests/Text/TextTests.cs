/*
 * Checks how texts reach the player: lookup by key through ZVString, texts and dialogues fetched
 * into a folder, the choice of language, the cleaning of strings and the reading of translators'
 * sheets. Tests that need files write them into the TestFolder first and start the game with
 * folder.Play() afterwards, so the game finds them when it starts. NoTextIsMissing goes the other
 * way and compares the strings compiled into the program with the loaded keys. ZVString keeps its
 * state in static members, which outlive a single game and are therefore shared between tests.
 */
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Text.RegularExpressions;
using Tabulo;
using Xunit;

namespace Zomvara.Game.Tests.Texts;

public sealed partial class TextTests : IDisposable
{
    /// <summary>
    /// Letters, then at least one dot followed by word characters: "mainMenu.quit" fits, while
    /// "1.5", "Hello." and texts with blanks don't.
    /// </summary>
    [GeneratedRegex(@"^[a-zA-Z]+(\.\w+)+$")]
    private static partial Regex KeyShape();

    private readonly TestFolder folder = new();

    public void Dispose()
    {
        // Other tests read texts without a game.
        ZVString.samuraiMode = false;
        folder.Dispose();
    }

    [Fact]
    public void AMissingKeyShowsItself()
    {
        using var game = folder.Play();
        Assert.Equal("Level editor", ZVString.Get("mainMenu.levelEditor"));
        Assert.Equal("no key: nothing.here", ZVString.Get("nothing.here"));
        Assert.Contains("Warning: no key: nothing.here", game.Lines);
        // The switch goes on last because it covers up the normal answers: even a missing key now
        // gives "Samurai." instead of its notice.
        ZVString.samuraiMode = true;
        Assert.Equal("Samurai.", ZVString.Get("nothing.here"));
    }

    [Fact]
    public void The_rank_screen_has_its_words_for_the_boss_of_each_act()
    {
        using var game = folder.Play();
        // Seven acts with four endings make 28 keys, from rankscreen.act1Complete to
        // rankscreen.act7Says.
        for (var act = 1; act <= 7; act++)
            foreach (var result in (string[])["Complete", "CompletePlus", "Perfect", "Says"])
            {
                var key = $"rankscreen.act{act}{result}";
                ZVString.GetWithCheck(key, out var exists);
                Assert.True(exists, key);
            }
    }

    /// <summary>Fetched texts replace the built-in ones for each section, but only if their timestamp is newer.</summary>
    [Theory]
    [InlineData("2099/01/01, (10:00)\n", "Plain", "On a pad")]
    [InlineData("2001/01/01, (10:00)\n", "no key: test.plain", "no key: test.plain")]
    [InlineData("yesterday", "no key: test.plain", "no key: test.plain")]
    public void FetchedTextsCountWhenTheyAreNewer(string stamp, string plain, string onPad)
    {
        Directory.CreateDirectory(Path.Combine(folder.Path, "Localization"));
        folder.Write("Localization/LastLocFetch.txt", stamp);
        folder.Write(
            "Localization/Spoiler.json",
            """
            {"test.plain":["Plain"],"test.plain.gamepad":["On a pad"],"test.empty":["ZVNull"],
             "test.colors":["[pal=3]one[/pal] and [pal=0]two[/pal], not [pal=x]"]}
            """
        );
        // This JSON stops in the middle of a string. Under the 2099 stamp the built-in "Quit" must
        // survive it, and Spoiler.json beside it must still count.
        folder.Write("Localization/Translations.json", "{\"mainMenu.quit\":[\"Cut sho");
        // The raw literal writes the escape itself into the file. It names half of a surrogate
        // pair, which is no character, so the built-in "Place" is expected to stay.
        folder.Write("Localization/LevelEditor.json", """{"editor.SetTheme":["Half a character: \ud800"]}""");
        using var game = folder.Play();
        Assert.Equal(("Quit", "Place"), (ZVString.Get("mainMenu.quit"), ZVString.Get("editor.SetTheme")));
        Assert.Equal(plain, ZVString.Get("test.plain"));
        // A button press makes the pad the device in use. After two frames the same key has to
        // give the text stored under "test.plain.gamepad".
        Engine.InputFeed.PadDown(Engine.InputFeed.ConnectPad("Pad"), Engine.PadButton.South);
        game.Frames(2);
        Assert.Equal(onPad, ZVString.Get("test.plain"));
        // Only the first row takes the fetched texts over, so the other rows have nothing more to
        // compare.
        if (plain != "Plain")
            return;
        // A fetched "ZVNull" marks an empty cell and is reported like a key that doesn't exist.
        Assert.Equal("no key: test.empty", ZVString.Get("test.empty"));
        var colors = ZVConstants.data.hexPalette;
        // A number picks its colour from the palette and the closing tag is translated with it.
        // [pal=x] has no number and stays as it was written.
        Assert.Equal($"<color={colors[3]}>one</color> and <color={colors[0]}>two</color>, not [pal=x]", ZVString.Get("test.colors"));
    }

    [Theory]
    [InlineData("2099/01/01, (10:00)\n", true)]
    [InlineData("2001/01/01, (10:00)\n", false)]
    public void FetchedDialoguesCountWhenTheyAreNewer(string stamp, bool areSpoken)
    {
        Directory.CreateDirectory(Path.Combine(folder.Path, "Dialogues"));
        folder.Write("Dialogues/LastInkFetch.txt", stamp);
        folder.Write("Dialogues/diaWarning_English.ink", "=== Fetched ===\nHello\n-> END");
        using var game = folder.Play();
        // The path "Fetched" exists only in the file written above, so it tells which dialogue was
        // loaded. With the old stamp Load must still return one, or this line would throw.
        Assert.Equal(areSpoken, DialogueFiles.Load("diaWarning")!.HasPath("Fetched"));
    }

    [Theory]
    [InlineData("German", SystemLanguage.German, SystemLanguage.English)]
    [InlineData("Russian", SystemLanguage.English, SystemLanguage.English)]
    [InlineData("Chinese", SystemLanguage.ChineseSimplified, SystemLanguage.Chinese)]
    public void LanguagesThatAreNotOfferedFallBack(string stored, SystemLanguage text, SystemLanguage voice)
    {
        // Doubled braces give single ones in an interpolated string. Text and voice fall back
        // separately: German keeps its text but speaks English, Russian gets English for both, and
        // "Chinese" becomes simplified text with a Chinese voice.
        folder.Write("settings.zvsave", $"{{\"version\":42,\"language\":\"{stored}\"}}");
        using var game = folder.Play();
        Assert.Equal((text, voice), (ZVString.language, ZVString.voiceLanguage));
    }

    /// <summary>Every text exists that the code requests by a full key. The keys are found in the program's own table of strings.</summary>
    [Fact]
    public unsafe void NoTextIsMissing()
    {
        using var game = folder.Play();
        ZVString.Get("mainMenu.quit");
        var texts = Localization.GetFullSectionLocalization();
        // The part before the first dot, such as "mainMenu". It keeps out strings that merely look
        // like keys, because their first part is no known section.
        var families = texts.Keys.Select(k => k.Split('.')[0]).ToHashSet();
        // The metadata is read in place through a pointer into the loaded assembly, which is why
        // the method is unsafe.
        Assert.True(typeof(GameStart).Assembly.TryGetRawMetadata(out var start, out var length));
        var program = new MetadataReader(start, length);
        var missing = new List<string>();
        // Offset 0 of this heap holds the empty entry, so the walk begins at 1 and ends at a nil
        // handle. The heap has the literals of the code, including the fixed pieces of
        // interpolated strings; a key put together at run time doesn't appear whole.
        for (var at = MetadataTokens.UserStringHandle(1); !at.IsNil; at = program.GetNextHandle(at))
        {
            var key = program.GetUserString(at);
            // A text of the program can also be the beginning of a key, or the name of a file.
            if (
                KeyShape().IsMatch(key)
                && families.Contains(key.Split('.')[0])
                && !key.EndsWith(GC.LevelFileExtension)
                && !texts.Keys.Any(k => k.StartsWith(key))
            )
                missing.Add(key);
        }
        Assert.True(missing.Count == 0, "Texts that the code names and nobody has written: " + string.Join(", ", missing));
    }

    /// <summary>Every language has the texts of menus, gameplay and narration.</summary>
    [Fact]
    public void EveryLanguageOnOfferIsSpoken()
    {
        using var game = folder.Play();
        // Collects one phrase per language. Add returns false for a phrase it already has, so a
        // language that merely repeats another one's words fails the test.
        var quit = new HashSet<string>();
        foreach (var language in ZVString.AvailableLanguages)
        {
            ZVString.ChangeLanguage(language, setLanguageForVoice: true);
            Assert.Equal(ZVString.Get("pauseMenu.myLanguage"), ZVString.GetNativeLanguageName(language));
            Assert.True(quit.Add(ZVString.Get("status.hitOnSeventhBeat")), $"{language} has no words of its own");
            // Narration fills in [name] at run time. If a translation had lost the placeholder,
            // "Lofi" would not turn up here.
            Assert.Contains("Lofi", ZVString.Get("narration.Button").Replace("[name]", "Lofi"));
        }
        Assert.Equal("Deutsch", ZVString.GetNativeLanguageName(SystemLanguage.German));
        // Compares names and order, so a language added to one list must be added at the same
        // place in the other.
        Assert.Equal(Enum.GetNames<Tabulo.LangCode>(), GameLanguage.All.Select(static entry => entry.name));
    }

    [Fact]
    public void TextsWithoutBlanksGetPlacesToBreak()
    {
        Assert.Equal("一 二 三 四", ZVString.AddSpacesToChineseString("一二三四"));
        Assert.Equal("go", "go[loop]".ExcludeSquareBracketed());
        Assert.Equal("a[]", "a[]".ExcludeSquareBracketed());
    }

    /// <summary>
    /// The rows fix the limits of a tag: case doesn't matter, blanks around it stay, a line break
    /// inside it keeps it from being a tag, an unfinished opening goes together with the tag that
    /// follows, and "&lt;colour" is ordinary text.
    /// </summary>
    [Theory]
    [InlineData("<COLOR=red>word</Color>", "word")]
    [InlineData("a <color=#fff> b </color> c", "a  b  c")]
    [InlineData("<color=red\n>kept", "<color=red\n>kept")]
    [InlineData("<color<color=red>x", "x")]
    [InlineData("1 < 2 <colour", "1 < 2 <colour")]
    public void ColourTagsAreTakenAway(string text, string plain) => Assert.Equal(plain, text.RemoveRichTextColorTags());

    [Fact]
    public void NoTextTakesLongToClean()
    {
        // 1.2 million characters with 200,000 openings and no end. A search that ran to the end of
        // the text from each opening would need over a hundred billion steps, so a slow pattern
        // shows as a test that hangs.
        var hostile = string.Concat(Enumerable.Repeat("<color", 200_000));
        Assert.Equal(hostile, hostile.RemoveRichTextColorTags());
    }

    /// <summary>An answer of the translators' sheets in its original form.</summary>
    [Fact]
    public void ASheetBecomesASection()
    {
        var sheet = new SpreadsheetData();
        // The answer is JSON inside a JavaScript call. Its line breaks are removed, so it arrives
        // as one line whatever line endings the source has.
        var answer = """
            google.visualization.Query.setResponse({"table":{"cols":[{"label":"key"},{"label":"English"},{"label":"Spanish"}],"rows":[
            {"c":[{"v":"menu.play "},{"v":"Let\u2019s play"},{"v":"Jugar"}]},{"c":[{"v":"menu.quit"},{"v":"Quit"},null]},
            {"c":[{"v":"// a note"},{"v":"x"},{"v":"y"}]},{"c":[{"v":""},{"v":"x"}]},
            {"c":[{"v":"menu.count"},{"v":"Seven"},{"v":7},{"v":"일곱"}]},{"c":[{"v":"menu.empty"},{"v":null},{"v":null}]}]}});
            """.ReplaceLineEndings("");
        Assert.True(Reader.FillSpreadsheetWithData(sheet, 7, answer, includeFirstRow: true));
        var texts = SectionWriter.Texts(sheet, 7);
        // Four of six rows remain, in the order of the sheet: the blank after "menu.play" is
        // trimmed, and the note and the row with an empty key are dropped.
        Assert.Equal(["menu.play", "menu.quit", "menu.count", "menu.empty"], texts.Keys);
        Assert.Equal(["Let's play", "Jugar"], texts["menu.play"]);
        Assert.Equal(["Quit", "Quit"], texts["menu.quit"]);
        // The number 7 isn't text, so the English word takes its place, as it does for the null in
        // "menu.quit". The fourth cell is kept although the sheet names only three columns.
        Assert.Equal(["Seven", "Seven", "일곱"], texts["menu.count"]);
        Assert.Equal(["ZVNull", "ZVNull"], texts["menu.empty"]);
        // A login page is no sheet: the call returns false and the four texts read before stay as
        // they were.
        Assert.False(Reader.FillSpreadsheetWithData(sheet, 7, "<html>Log in</html>", includeFirstRow: true));
        Assert.Equal(4, SectionWriter.Texts(sheet, 7).Count);
    }
}
