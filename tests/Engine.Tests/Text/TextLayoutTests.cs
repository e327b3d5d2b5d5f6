using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class TextLayoutTests
{
    [Theory]
    [InlineData("one two", 1000, "0")]
    [InlineData("one two", 38, "0")] // 7 letters and a blank, the last gap does not count: 3 * 6 + 3 + 3 * 6 - 1
    [InlineData("one two", 37, "0 4")]
    [InlineData("one two ", 38, "0")] // a blank at the end needs no room
    [InlineData("abcdefgh", 17, "0 3 6")] // too long for a line: broken anywhere
    [InlineData("a bcdefgh", 17, "0 2 5 8")]
    [InlineData("a\nb\n", 1000, "0 2 4")]
    [InlineData("", 10, "0")]
    [InlineData("well-known", 30, "0 5")]
    [InlineData("well -3", 30, "0 5")] // a minus stays with its number
    [InlineData("かなか。な", 17, "0 2")] // a full stop never begins a line
    [InlineData("かなか·な", 17, "0 2")] // nor does the dot in a name
    [InlineData("aa bb !", 29, "0 3")] // French puts a blank before it
    [InlineData("<b>one</b> two", 20, "0 11")]
    public void Breaks_lines(string text, float width, string starts)
    {
        var layout = TestFont.Lay(text, width);
        Assert.Equal(starts, string.Join(" ", layout.lines.Select(l => l.startCharIndex)));
    }

    [Theory]
    [InlineData("aa bb cc dd", 41, "0 6")]
    [InlineData("abcdefg hi", 42, "0 8")] // no word is cut for it
    [InlineData("aa bb\ncc dd ee", 41, "0 6")] // nor is a line added
    [InlineData("aa. bb cc dd", 41, "0 4")] // a line ends with a sentence
    [InlineData("aa bb \u201ccc?\u201d dd", 61, "0 12")]
    [InlineData("a. bb cc dd ee ff gg", 90, "0 12")] // but not with a very short one
    [InlineData("aaaaaaa\naa bb cc dd", 41, "0 8 14")] // a full line leaves the next ones even
    [InlineData("aa. <b>bb</b> cc dd", 41, "0 4")] // tags don't hide the sentence
    [InlineData("<b>a.</b> bb cc dd ee ff gg", 90, "0 19")] // nor do they make it longer
    [InlineData("aa bb cc dd. ee ff gg hh ii", 65, "0 13 22")] // so does one of many
    [InlineData("aa bb cc Dr. dd", 71, "0 9")] // a title ends no sentence
    [InlineData("aaaa b cccc d", 65, "0 5")] // a word of one letter goes with the next one
    [InlineData("aaaa B cccc d", 65, "0 7")] // but not the letter of a name: "vitamin C"
    [InlineData("\u200baaaaaaaa", 41, "0 1 8")] // a line may begin with a place to break that has no width
    public void Even_lines_leave_no_single_word_for_the_last_one(string text, float width, string starts)
    {
        var layout = TestFont.Lay(text, width, static s => s with { evenLines = true });
        Assert.Equal(starts, string.Join(" ", layout.lines.Select(l => l.startCharIndex)));
    }

    [Theory]
    [InlineData("このレベルはサングラスで", 8, "このレベルは/サングラスで")]
    [InlineData("このゲームは光り、揺れ、鳴ります。サングラス", 18, "このゲームは光り、揺れ、鳴ります。/サングラス")]
    [InlineData("もう起きてるね。手間がはぶけた。", 12, "もう起きてるね。/手間がはぶけた。")]
    [InlineData("見張りは十九時間眠りました。", 12, "見張りは/十九時間眠りました。")]
    [InlineData("声がメニューを読み上げて伝えます", 9, "声がメニューを/読み上げて伝えます")]
    [InlineData("まず手を洗って、はさみはもどす", 9, "まず手を洗って、/はさみはもどす")]
    [InlineData("わたしじゃなく、ボタンをね。", 12, "わたしじゃなく、/ボタンをね。")]
    [InlineData("9時15分、カウンター外出。カップ90個と。", 13, "9時15分、カウンター/外出。カップ90個と。")]
    [InlineData("あいうえをかきくけこさしすせそ", 8, "あいうえをかきく/けこさしすせそ")] // a phrase would cost a line
    [InlineData("這個遊戲會閃爍,會搖晃", 9, "這個遊戲會閃爍,會/搖晃")] // Chinese fills its lines
    public void Japanese_lines_end_with_phrases(string text, int letters, string lines)
    {
        var layout = TestFont.Lay(text, letters * 6, s => s with { font = TestFont.Make(text) });
        var starts = layout.lines.Select(l => l.startCharIndex).Append(text.Length).ToList();
        Assert.Equal(lines, string.Join("/", starts.Zip(starts.Skip(1), (from, to) => text[from..to])));
    }

    [Theory]
    [InlineData("ディスクを見ているあいだは静かに。", 15, "ディスクを見て/いるあいだは静かに。")]
    [InlineData("声がメニューを読み、起きていることを伝えます。", 19, "声がメニューを読み、/起きていることを伝えます。")]
    [InlineData("嵐が来ます。相手が中に立って見ています。", 18, "嵐が来ます。/相手が中に立って見ています。")]
    [InlineData("玩家关卡里的每段文字，不管它们要不要。", 18, "玩家关卡里的每段文字，/不管它们要不要。")]
    [InlineData("开<b>灯</b>。关灯", 2, "开/灯。/关灯")] // behind a tag, too, a full stop begins no line
    public void Even_lines_without_blanks_end_with_phrases(string text, int letters, string lines)
    {
        var layout = TestFont.Lay(text, letters * 6, s => s with { font = TestFont.Make(text), evenLines = true });
        var starts = layout.lines.Select(l => l.startCharIndex).Append(text.Length).ToList();
        var shown = string.Join("/", starts.Zip(starts.Skip(1), (from, to) => text[from..to]));
        Assert.Equal(lines, shown.Replace("<b>", "").Replace("</b>", ""));
    }

    [Fact]
    public void Typed_texts_grow_by_letters_and_take_their_tags_along()
    {
        using var game = Headless.Empty();
        var text = Text.Make(Canvas.Make("Canvas").transform, "Text", "before");
        var steps = new List<string>();
        text.TweenText("a<b>b😀</b>", .3f, new() { onUpdate = () => steps.Add(text.text) });
        game.Frames(10, .05);
        Assert.Equal(["", "a", "a<b>b", "a<b>b😀</b>"], steps.Distinct());
    }

    [Theory]
    [InlineData("one two", "one two")]
    [InlineData("one two", "one t…")]
    [InlineData("one two", "one…")]
    [InlineData("one <b>two</b>", "one <b>t…")]
    [InlineData("a😀😀", "a…")]
    [InlineData("one two", "…")]
    [InlineData("", "")]
    public void Lines_that_are_too_long_end_in_dots(string text, string shown)
    {
        using var game = Headless.Empty();
        var canvas = Canvas.Make("Canvas").transform;
        var width = Text.Make(canvas, "Shown", shown).preferredWidth;
        var line = Text.Make(canvas, "Text", text);
        (line.wrap, line.shorten) = (false, true);
        line.rectTransform.SetSize(width, 10);
        Assert.Equal((shown != text, text), (line.isShortened, line.text));
        Assert.Equal(shown.Length, line.layout.characters.Count - 1);
    }

    [Fact]
    public void Half_a_pair_of_code_units_is_an_unknown_letter_and_no_field_makes_one()
    {
        using var game = Headless.Empty();
        var canvas = Canvas.Make("Canvas");
        var text = Text.Make(canvas.transform, "Text", "a\ud83d b\udc00");
        Assert.True(text.preferredWidth > 0);
        var field = UI.Field(canvas.transform, "Field");
        field.characterLimit = 2;
        field.text = "a😀";
        Assert.Equal("a", field.text);
        field.ActivateInputField();
        field.caretPosition = 1;
        game.Frame();
        InputFeed.Text("😀");
        game.Frame();
        Assert.Equal("a", field.text);
    }

    [Fact]
    public void Every_character_owns_six_vertices_tags_and_breaks_included()
    {
        const string text = "a <color=#FF000080>b</color>\nc";
        var layout = TestFont.Lay(text);
        Assert.Equal(text.Length * 6, layout.vertices.Count);
        for (var c = 0; c < text.Length; c++)
        {
            var isLetter = c is 0 or 19 || c == text.Length - 1;
            Assert.Equal(isLetter, layout.vertices[c * 6].color != 0);
        }
        Assert.Equal(0x800000FFu, layout.vertices[19 * 6].color);
        Assert.Equal(9, layout.vertices[19 * 6].position.X);
    }

    [Theory]
    [InlineData("<b>a", 1)] // never closed: holds to the end
    [InlineData("a</b>", 5)] // never opened: plain text
    [InlineData("a<c>", 4)]
    [InlineData("1<2 and 3>2", 9)]
    [InlineData("<size=x>a", 9)]
    [InlineData("<color=#12>a", 12)]
    [InlineData("<color=red><i>a</color></i>b", 6)] // closing the outer closes the inner: its own end is then text
    public void Only_true_tags_are_hidden(string text, int shown)
    {
        var layout = TestFont.Lay(text);
        Assert.Equal(shown, Enumerable.Range(0, text.Length).Count(c => !char.IsWhiteSpace(text[c]) && layout.characters[c].width > 0));
    }

    [Theory]
    [InlineData(TextAnchor.UpperLeft, 0, 100)]
    [InlineData(TextAnchor.MiddleCenter, 42, 56)]
    [InlineData(TextAnchor.LowerRight, 83, 13)]
    public void Stands_where_the_alignment_says(TextAnchor anchor, float x, float top)
    {
        // The text is 17 units wide and 13 high, in a square of 100.
        var layout = TestFont.Lay("abc", 100, s => s with { alignment = anchor });
        Assert.Equal((x, top), (layout.characters[0].cursorX, layout.lines[0].topY));
    }

    [Theory]
    [InlineData(TextAnchor.UpperLeft, 0, 100)]
    [InlineData(TextAnchor.MiddleCenter, 41, 53)]
    [InlineData(TextAnchor.LowerRight, 83, 7)]
    public void Or_places_the_ink(TextAnchor anchor, float left, float top)
    {
        var layout = TestFont.Lay("abc", 100, s => s with { alignment = anchor, alignByGeometry = true });
        Assert.Equal((left, top), (layout.vertices.Min(v => v.position.X), layout.vertices.Max(v => v.position.Y)));
    }

    [Theory]
    [InlineData(100, 100, 16)]
    [InlineData(30, 20, 8)]
    [InlineData(34, 100, 16)]
    [InlineData(33, 100, 8)]
    public void Best_fit_takes_the_largest_size_that_fits(float width, float height, int size)
    {
        var layout = TestFont.Lay(
            "abc",
            width,
            s => s with { bestFit = true, minSize = 8, maxSize = 16, wrap = false, rect = new Rect(0, 0, width, height) }
        );
        Assert.Equal(size == 16, layout.size.X == 34);
    }

    [Fact]
    public void Lines_that_do_not_fit_are_left_out()
    {
        var layout = TestFont.Lay("a\nb\nc", 100, s => s with { truncate = true, rect = new Rect(0, 0, 100, 30) });
        Assert.Equal(2, layout.lines.Count);
        Assert.Equal(4, layout.characterCountVisible);
        Assert.Equal(4 * 6, layout.vertices.Count);
    }

    [Fact]
    public void Endless_texts_and_giant_letters_from_files_do_no_harm()
    {
        Assert.Equal(TextLayout.MaxCharacters * 6, TestFont.Lay(new string('a', 1_000_000)).vertices.Count);
        var giant = TestFont.Lay("<size=2000000000>W</size>", change: s => s with { font = VectorFont.System(), pixelsPerUnit = 20 });
        Assert.InRange(giant.vertices.Max(v => v.position.X), 300, 600);
    }

    [Theory]
    [InlineData("a אב12 ג b", "a ג 12בא b")] // Hebrew runs to the left, the number in it to the right
    [InlineData("a (אב) 12", "a (בא) 12")]
    [InlineData("אב 3.5, 100% ג.", ".ג 100% ,3.5 בא")] // a number keeps its point and its sign
    [InlineData("א (ab) [12]", "]12[ )ab( א")] // these brackets are shown as their counterparts
    public void Words_of_both_directions_share_a_line(string text, string shown)
    {
        var layout = TestFont.Lay(text, change: s => s with { font = TestFont.Make(text) });
        var order = Enumerable.Range(0, text.Length).OrderBy(c => layout.characters[c].cursorX).Select(c => text[c]);
        Assert.Equal(shown, string.Concat(order));
    }

    [Fact]
    public void Brackets_open_towards_their_words_in_both_directions()
    {
        var table = "# above capitals 4\n0028 0 0 1 7 0 1\n0029 0 0 1 7 0 2\n0061 0 0 1 7 0 3\n05D0 0 0 1 7 0 3\n";
        var font = new PixelFont("test", new uint[7], 1, table);
        string Widths(string text) =>
            string.Concat(TestFont.Lay(text, change: s => s with { font = font }).characters.SkipLast(1).Select(c => c.width));
        Assert.Equal(("132", "231"), (Widths("(a)"), Widths("(א)")));
    }

    /// <summary>The letters of the other font are 9 wide instead of 6.</summary>
    [Theory]
    [InlineData("a日3 b3", "6993" + "66")]
    [InlineData("3.5日b 3日 3", "9699" + "63" + "99" + "39")]
    [InlineData("日3.5年(35)", "99699" + "6666")]
    [InlineData("♪3", "96")] // a symbol is no word
    [InlineData("日\n3", "906")]
    public void Numbers_between_words_of_another_font_look_like_the_words(string text, string widths)
    {
        using var game = Headless.Empty();
        Fonts.PreferForMissingLetters(TestFont.Make("日年♪35", advance: 9));
        var layout = TestFont.Lay(text, change: s => s with { font = TestFont.Make("ab35.()") });
        Assert.Equal(widths, string.Concat(layout.characters.SkipLast(1).Select(c => c.width)));
    }

    [Fact]
    public void A_letter_that_no_font_has_hides_no_other()
    {
        using var game = Headless.Empty();
        const string text = "\uE0F1\uE0F2";
        Assert.Equal(0, TestFont.Lay(text).vertices.Count(v => v.color != 0));
        Fonts.PreferForMissingLetters(TestFont.Make("\uE0F2"));
        Assert.Equal(6, TestFont.Lay(text).vertices.Count(v => v.color != 0));
    }

    [Fact]
    public void Pairs_stand_closer_and_sizes_go_in_whole_steps()
    {
        Assert.Equal(5, TestFont.Lay("To").characters[1].cursorX);
        Assert.Equal(6, TestFont.Lay("Ta").characters[1].cursorX);
        Assert.Equal(6, TestFont.Lay("aa", change: s => s with { fontSize = 11 }).characters[1].cursorX);
        Assert.Equal(12, TestFont.Lay("aa", change: s => s with { fontSize = 16 }).characters[1].cursorX);
    }

    [Fact]
    public void A_click_finds_the_nearest_gap_between_letters()
    {
        var layout = TestFont.Lay("ab\ncd", 100);
        Assert.Equal(0, layout.CaretAt(new Vector2(2, 95)));
        Assert.Equal(1, layout.CaretAt(new Vector2(4, 95)));
        Assert.Equal(2, layout.CaretAt(new Vector2(50, 95)));
        Assert.Equal(5, layout.CaretAt(new Vector2(50, 0)));
        // A word that is too long breaks without a blank. The same place in it is the end of a line and the start of the next.
        var broken = TestFont.Lay("aaaa", 13);
        Assert.Equal(
            (2, 2),
            (broken.CaretAt(new Vector2(50, 95), out var endsLine), broken.CaretAt(new Vector2(0, 80), out var endsSecond))
        );
        Assert.Equal((true, false), (endsLine, endsSecond));
        Assert.Equal(
            (0, 12, 0, 1),
            (broken.CaretX(2), broken.CaretX(2, endsLine: true), broken.LineOf(2, endsLine: true), broken.LineOf(2))
        );
        // A caret is never inside of a letter with several characters.
        foreach (var letter in (string[])["\U0001F600", "e\u0301"])
        {
            var pair = TestFont.Lay(letter + "a");
            Assert.Equal(2, pair.CaretAt(new Vector2(pair.characters[2].cursorX, 95)));
        }
        // Hebrew runs to the left, so the first letter is at the right.
        var hebrew = TestFont.Lay("אבג");
        Assert.Equal((18, 12, 0), (hebrew.CaretX(0), hebrew.CaretX(1), hebrew.CaretX(3)));
        Assert.Equal(3, hebrew.CaretAt(new Vector2(-5, 95)));
        // So does whoever goes to the end of a full line.
        Assert.Equal((0, 18), (TestFont.Lay("אבג דהו", 20).CaretX(3), TestFont.Lay("abc אבג דהו", 20).CaretX(7)));
        // A click beside a line means its start or end, not the Latin word or the number there.
        var mixed = TestFont.Lay("אבג abc");
        Assert.Equal((7, 0), (mixed.CaretAt(new Vector2(-5, 95)), mixed.CaretAt(new Vector2(90, 95))));
        Assert.Equal(7, TestFont.Lay("abc אבג").CaretAt(new Vector2(90, 95)));
        // Whoever goes on writing sees the caret behind the last character: at the left, and after a number on its right side.
        Assert.Equal(0, TestFont.Lay("אבג ").CaretX(4));
        Assert.Equal(12, TestFont.Lay("אבג 12").CaretX(6));
        Assert.Equal(0, TestFont.Lay("אבג \na").CaretX(4));
    }

    [Fact]
    public void Control_characters_take_no_room() => Assert.Equal(TestFont.Lay("ab").size, TestFont.Lay("a\u001b\u0085b\u0000").size);

    [Fact]
    public void Letters_stay_right_while_the_atlas_grows_and_starts_anew()
    {
        using var game = Headless.Empty();
        var first = GlyphAtlas.Shared.Emptied;
        var font = VectorFont.System();
        var settings = new TextSettings { font = font, rect = new Rect(0, 0, 10000, 500) };
        var layout = new TextLayout();
        for (var size = 20; size < 300; size += 3)
        {
            game.Frame();
            layout.Lay("Hamburgefons 0123456789", settings with { fontSize = size });
            layout.Build(Color.white);
            var atlas = GlyphAtlas.Shared;
            var v = layout.vertices;
            // The image of the H has opaque pixels in its left stem, wherever it is in the texture.
            var (u0, v0, u1, v1) = (v[0].uv.X * atlas.Width, v[0].uv.Y * atlas.Height, v[2].uv.X * atlas.Width, v[2].uv.Y * atlas.Height);
            Assert.Equal(v[2].position.X - v[0].position.X, u1 - u0, .1f);
            var row = atlas.Row((int)u0, (int)((v0 + v1) / 2), (int)(u1 - u0)).ToArray();
            Assert.Contains(row, p => p >> 24 == 255);
        }
        Assert.NotEqual(first, GlyphAtlas.Shared.Emptied);
    }

    [Fact]
    public void Texts_with_more_letters_than_the_atlas_holds_leave_some_out_and_leave_menus_theirs()
    {
        using var game = Headless.Empty();
        var font = VectorFont.System();
        var canvases = new[] { Canvas.Make("Level", order: 0), Canvas.Make("Menu", order: 1) };
        canvases[1].lettersFirst = true;
        for (var size = 100; size < 290; size += 4)
        {
            var words = Text.Make(canvases[0].transform, "Words", "Hamburgefonstiv 0123456789 ABCDEFGHIJKLMNOP");
            (words.font, words.fontSize, words.wrap) = (font, size, false);
        }
        var menu = Text.Make(canvases[1].transform, "Words", "Continue");
        // The level has letters of this size, too, which no longer fit.
        (menu.font, menu.fontSize, menu.wrap) = (font, 288, false);

        var emptied = new HashSet<int>();
        for (var frame = 0; frame < 400; frame++)
        {
            game.Frame();
            foreach (var canvas in canvases)
                canvas.Refresh();
            emptied.Add(GlyphAtlas.Shared.Emptied);
            Assert.Equal(
                8,
                menu.layout.vertices.Where(static (_, i) => i % TextLayout.VerticesPerCharacter == 0).Count(static v => v.color != 0)
            );
        }
        Assert.InRange(emptied.Count, 2, 15);

        // The small letters of other menus still find room.
        var letters = string.Concat(Enumerable.Range('一', 4800).Select(static i => (char)i));
        var hint = Text.Make(canvases[0].transform, "Hint", letters);
        hint.font = TestFont.Make(letters);
        game.Frame();
        canvases[0].Refresh();
        Assert.Contains(GlyphAtlas.Shared.Emptied, emptied);
    }

    [Fact]
    public void Texts_with_too_many_new_letters_are_completed_in_the_next_frames()
    {
        using var game = Headless.Empty();
        var letters = string.Concat(Enumerable.Range('!', 94).Select(static i => (char)i));
        var settings = new TextSettings { font = VectorFont.System(), rect = new Rect(0, 0, 100000, 500) };
        Assert.Equal(94, Shown(220));
        Assert.InRange(Shown(225), 0, 93);
        var old = GlyphAtlas.Shared.Version;
        game.Frame();
        Assert.NotEqual(old, GlyphAtlas.Shared.Version);
        Assert.Equal(94, Shown(225));

        int Shown(int size)
        {
            var layout = new TextLayout();
            layout.Lay(letters, settings with { fontSize = size });
            layout.Build(Color.white);
            return layout.vertices.Where(static (_, i) => i % TextLayout.VerticesPerCharacter == 0).Count(static v => v.color != 0);
        }
    }
}
