/*
 * Checks floating texts and flying words from the splitting of a line to the limits on how much
 * may be on screen. Levels are written as event lines for RoomLevel.Text, begun in a Play and run
 * to chosen times, after which the tests read allLyrics and scrollyTexts. The last test creates
 * labels itself and measures them in the available languages. Language and spoken lines are static
 * state, so tests restore the first and count the second from a starting point.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Rooms;

public class FloatingTextTests
{
    /// <summary>Letters that touch the edge of the picture look cut.</summary>
    private const float Margin = 2;

    /// <summary>
    /// A slash splits, also in its full-width form, but an escaped one becomes a plain slash and
    /// the one in a closing tag is left alone. A written \n turns into a line break within the
    /// piece. Real line breaks split only when useLinebreak is set.
    /// </summary>
    [Theory]
    [InlineData(@"a/b\/c</color>/d", false, new[] { "a", "b/c</color>", "d" })]
    [InlineData("a／b\\nc\nd", false, new[] { "a", "b\nc\nd" })]
    [InlineData("a\nb", true, new[] { "a", "b" })]
    public void Lines_come_in_the_pieces_that_their_writer_marked(string line, bool useLinebreak, string[] parts) =>
        Assert.Equal(parts, LyricsGame.SplitLyricsLines(line, useLinebreak));

    [Fact]
    public void A_text_shows_its_next_piece_in_all_its_rooms_and_goes_after_the_last()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 2, "type": "FloatingText", "rooms": [0, 2], "id": 3, "text": "one/ {1 + 1}\nend", "fadeOutRate": 1 """,
                """ "bar": 1, "beat": 4, "type": "AdvanceText", "id": 3 """,
                """ "bar": 1, "beat": 6, "type": "AdvanceText", "id": 3, "fadeOutDuration": 2 """
            )
        ).Begin();
        // The times count beats from zero, so the event on beat 2 runs at 1. The last advance runs
        // at 5 and fades for two beats, which is why "end" is still there at 6.5 and gone at 7.5.
        foreach (var (beat, text) in ((double, string?)[])[(1.5, "one"), (3.5, "one 2"), (6.5, "end"), (7.5, null)])
        {
            play.RunTo(beat / 2);
            var shown = ZVBase.Vfx.allLyrics;
            // The text in the second room gets key 0. Both keys outlive their texts, hence the
            // question below whether the object exists.
            Assert.Equal([0, 3], shown.Keys.Order());
            Assert.All(shown.Values, l => Assert.Equal((beat, text), (beat, l.Exists() ? l.textDisplay.text : null)));
        }
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void Syllables_are_spoken_as_one_word_and_lines_are_not()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0],
                """ "bar": 1, "beat": 2, "type": "FloatingText", "rooms": [0], "text": "Syl/la/bles\nof {1 + 1}\nwords" """
            ),
            settings: "narration=1"
        ).Begin();
        play.RunTo(2);
        // The slashes vanish without a gap, the line breaks stay and the expression is spoken as
        // its result.
        Assert.Contains(Speech.Spoken, static text => text.StartsWith("Syllables\nof 2\nwords", StringComparison.Ordinal));
    }

    [Fact]
    public void A_jump_leaves_out_the_words_that_flew_before_it()
    {
        using var play = new Play(
            RoomLevel.Text(
                [0],
                """ "bar": 3, "beat": 2, "type": "TextExplosion", "rooms": [0], "text": "Boom" """,
                """ "bar": 6, "beat": 2, "type": "TextExplosion", "rooms": [0], "text": "Boom" """
            )
        ).Begin();
        play.RunTo(1);
        play.Scene.StartRoutine(play.Clock.ScrubToBarNum(6));
        Assert.True(play.Until(() => play.Clock.barNumber >= 6 && !play.Clock.isScrubbing, 5));
        // The words of bar 6 fly on its second beat, so right after the jump the list is empty
        // unless those of bar 3 were made up for. One explosion has 20 words.
        Assert.Empty(ZVBase.Vfx.scrollyTexts);
        Assert.True(play.Until(static () => ZVBase.Vfx.scrollyTexts.Count == 20, 5));
    }

    [Fact]
    public void A_small_file_cannot_flood_the_game_with_words()
    {
        static string Explosion(int beat) => $""" "bar": 1, "beat": {beat}, "type": "TextExplosion", "rooms": [0, 1], "text": "Boom" """;
        using var play = new Play(
            RoomLevel.Text(
                [0],
                [
                    Explosion(1),
                    Explosion(4),
                    .. Enumerable.Repeat(Explosion(6), 25),
                    $""" "bar": 1, "beat": 6, "type": "FloatingText", "rooms": [0, 0, 0], "id": 3, "text": "{string.Concat(Enumerable.Repeat("a/", 20_000))}" """,
                ]
            )
        ).Begin();
        var words = ZVBase.Vfx.scrollyTexts;
        // One explosion in two rooms makes 40 words. The second one comes at 1.5 seconds and
        // reuses them, so the number stays.
        play.RunTo(2.4);
        // Those of the first have arrived and fly again.
        Assert.Equal(40, words.Count);
        var before = System.GC.GetAllocatedBytesForCurrentThread();
        // At 2.5 seconds 25 explosions in two rooms ask for 1000 words, and the list stops at 400.
        // The text names room 0 three times and gets one entry, and its 20,000 pieces must not
        // cost more than 50 million bytes.
        play.RunTo(2.6);
        Assert.InRange(System.GC.GetAllocatedBytesForCurrentThread() - before, 0, 50_000_000);
        Assert.Equal(("a", 1, 400), (ZVBase.Vfx.FindLyrics(3)?.textDisplay.text, ZVBase.Vfx.allLyrics.Count, words.Count));
    }

    [Fact]
    public void Long_texts_make_room_for_new_ones_and_come_back_with_their_tag()
    {
        static string Text(int id, double beat, int letters, string end, double fade, string more = "\"rooms\": [0]") =>
            $""" "bar": 1, "beat": {beat}, "type": "FloatingText", "id": {id}, "text": "{new string('a', letters)}{end}", "fadeOutRate": {fade}, {more} """;
        // Runs the events that carry the tag, here text 1 with its two rooms, on beat 1 and again
        // on beat 5.
        static string RunTag(int beat) => $""" "bar": 1, "beat": {beat}, "type": "TagAction", "Action": "Run", "Tag": "again" """;
        using var play = new Play(
            RoomLevel.Text(
                [0],
                Text(1, 1, 3000, "words", 0.1, """ "rooms": [0, 2], "tag": "again" """),
                RunTag(1),
                Text(2, 1, 4500, "/waits", 0.1),
                Text(3, 1, 4500, "", 100),
                Text(4, 3, 5500, "", 100),
                Text(5, 4, 5500, "", 100),
                """ "bar": 1, "beat": 4.2, "type": "AdvanceText", "id": 2 """,
                RunTag(5)
            ),
            settings: "narration=1"
        ).Begin();
        // The list of spoken lines is static, so what was said up to here is skipped at the end.
        var said = Speech.Spoken.Count;
        float[] depths = [];
        // The copy in the other room has the first free number.
        foreach (
            var (beat, kept, complaints) in ((double, int[], int)[])
                [(2.5, [0, 1, 2, 3], 0), (3.5, [2, 3, 4], 0), (4.5, [4, 5], 2), (5.02, [0, 1, 4, 5], 2)]
        )
        {
            play.RunTo((beat - 1) / 2);
            var texts = ZVBase.Vfx.allLyrics.Where(static t => t.Value.Exists()).OrderBy(static t => t.Key).ToArray();
            Assert.Equal((beat, string.Join(' ', kept)), (beat, string.Join(' ', texts.Select(static t => t.Key))));
            Assert.Equal((beat, complaints), (beat, play.Complaints.Count(static c => c.Contains("[FloatingText]"))));
            if (kept is not [0, 1, ..])
                continue;
            float[] now = [.. texts.Take(2).Select(static t => t.Value.transform.z)];
            // The first round has nothing to compare with and matches itself. When the pair
            // returns on beat 5, both texts must lie at the same depth as before.
            Assert.Equal(depths is [] ? now : depths, now);
            depths = now;
        }
        Assert.Equal(1f, ZVBase.Vfx.FindLyrics(0)?.canvasGroup.alpha);
        Assert.Single(Speech.Spoken.Skip(said), static line => line.Contains("words"));
    }

    [Fact]
    public void Texts_of_many_pieces_make_room_too()
    {
        // These pieces are empty, so a limit on visible letters alone would never stop them. The
        // pieces have to count as well.
        var pieces = new string('/', LevelBudget.MaxText);
        using var play = new Play(
            RoomLevel.Text(
                [0],
                [
                    .. Enumerable
                        .Range(0, 120)
                        .Select(id =>
                            $""" "bar": 1, "beat": 1, "type": "FloatingText", "rooms": [0], "id": {id}, "text": "{pieces}", "narrate": false """
                        ),
                ]
            )
        ).Begin();
        play.RunTo(1);
        Assert.InRange(ZVBase.Vfx.allLyrics.Count, 50, 100);
    }

    [Fact]
    public void A_text_that_repeats_one_of_the_games_own_texts_is_no_longer_than_others()
    {
        var keys = string.Concat(Enumerable.Repeat("[[level.Diduza.vuzuz]]", 100));
        using var play = new Play(
            RoomLevel.Text([0], $""" "bar": 1, "beat": 1, "type": "FloatingText", "rooms": [0], "text": "{keys}" """)
        );
        // The level's data is there without Begin. A hundred copies of the inserted text would be
        // too long, so the result is cut to exactly MaxText after the keys have been replaced.
        var text = Assert.Single(play.Scene.currentLevel.data!.levelEvents.OfType<LevelEvent_FloatingText>()).text!;
        Assert.Equal(LevelBudget.MaxText, text.Length);
        Assert.StartsWith(ZVString.Get("level.Diduza.vuzuz"), text);
    }

    /// <summary>A line may be twice as long in another language. Nothing breaks it, so it would leave the picture on both sides.</summary>
    [Fact]
    public void The_floating_texts_of_all_levels_stay_inside_the_picture_in_all_languages()
    {
        using var play = new Play(RoomLevel.Text([0]));
        var charts = Directory
            .EnumerateFiles(Path.Combine(BuiltContent.Folder, "InternalLevels"), "*.zvlevel", SearchOption.AllDirectories)
            .SelectMany(static path =>
                ZVLevelData
                    .Read(File.ReadAllText(path))
                    .levelEvents.OfType<LevelEvent_FloatingText>()
                    .Select(text => (Name: Path.GetFileNameWithoutExtension(path), Text: text))
            )
            .ToArray();
        // Collects the lines that are too wide instead of stopping at the first, so one run names
        // them together and in a fixed order.
        var cut = new SortedSet<string>(StringComparer.Ordinal);
        try
        {
            foreach (var language in ZVString.AvailableLanguages)
            {
                ZVString.ChangeLanguage(language, setLanguageForVoice: false);
                foreach (var (name, text) in charts)
                {
                    var covered = name.EndsWith(".2p", StringComparison.Ordinal) ? CoveredByHands(text) : 0;
                    // A negative sum is free space. With 54 units covered, an overhang of -60
                    // leaves 6 units and passes, while -55 leaves 1, which is less than the
                    // margin, and is reported.
                    if (Overhang(text) + covered is > -Margin and var units)
                        cut.Add($"{language}, {name}, bar {text.bar}: {text.text} reaches {units:0} units over the edge");
                }
            }
        }
        finally
        {
            // The language is shared by the whole process, so it goes back to English even if a
            // measurement throws.
            ZVString.ChangeLanguage(SystemLanguage.English, setLanguageForVoice: false);
        }
        // Without charts the next check would pass with nothing measured.
        Assert.NotEmpty(charts);
        Assert.True(cut.Count == 0, string.Join('\n', cut));
    }

    /// <summary>When two play, a hand and its button cover this much of each side near the lower edge.</summary>
    private static float CoveredByHands(LevelEvent_FloatingText text) =>
        text.textPosition switch
        {
            { x: 50, y: < 8 } => 66,
            { x: 50, y: < 16 } => 54,
            _ => 0,
        };

    /// <summary>How far a line, with its outline, reaches over the left or right edge of the picture.</summary>
    private static float Overhang(LevelEvent_FloatingText text)
    {
        var words = text.GetLocalizedText();
        // Uses the game's own label, so that font, size and outline are those the player sees.
        var lyrics = ZVBase.Vfx.MakeLyrics(
            words,
            text.font,
            default,
            text.size,
            text.angle,
            Color.white,
            0,
            text.id,
            1,
            suddenAppeareance: true,
            Color.black,
            (Engine.TextAnchor)text.anchor,
            followCam: false,
            hasTag: true
        );
        var shown = lyrics.textDisplay;
        var most = float.MinValue;
        foreach (var line in words.Split('\n'))
        {
            // Takes the marks out and joins the pieces again, because the line is at its widest
            // once the last piece has come.
            shown.text = string.Concat(LyricsGame.SplitLyricsLines(line, useLinebreak: false));
            // The pivot says which part of the width lies left of the position. In a picture 400
            // wide, a centred line of 300 at 50 percent runs from 50 to 350, which gives -50
            // before the outline is added.
            var left = text.textPosition.x / 100 * scrVfxControl.ZVWidth - shown.preferredWidth * shown.rectTransform.pivot.X;
            var right = left + shown.preferredWidth;
            most = Math.Max(most, Math.Max(-left, right - scrVfxControl.ZVWidth) + lyrics.outline.effectDistance.X);
        }
        // Labels are made for many texts in many languages, so each one goes as soon as it is
        // measured.
        lyrics.gameObject.Destroy();
        return most;
    }
}
