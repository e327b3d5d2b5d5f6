/*
 * Drives the input fields of a test page with simulated mouse, keyboard, clipboard and
 * input-method events, and checks text, caret, selection and callbacks. The inherited helpers
 * Click, Press, Type and Point do the common steps, and tests that depend on the exact frame call
 * InputFeed and game.Frame themselves. A first click into the one-line Name or Number field
 * selects its whole text, so what is typed next replaces it. Carets and selections are counted in
 * UTF-16 units, as string indexes are.
 */
using Xunit;

namespace Zomvara.Game.Tests;

public class TextFieldTests : WidgetsPlay
{
    [Fact]
    public void A_text_field_edits_like_any_other()
    {
        var f = page.Name;
        Click(f);
        Assert.Equal((0, 6, true), (f.selectionAnchorPosition, f.selectionFocusPosition, EventSystem.isTyping));
        // The text becomes "head nurse", then "head the nurse" by a step of one word to the left,
        // then "head the nurs" by Backspace, and is cut as a whole.
        Type("head nurse");
        Press(Key.Left, Key.LeftControl);
        Type("the ");
        Press(Key.End);
        Press(Key.Backspace);
        Press(Key.Home, Key.LeftShift);
        Press(Key.X, Key.LeftControl);
        Assert.Equal(("", "head the nurs"), (f.text, Clipboard.text));
        // In a field of one line, the inner line break becomes a blank and the last one is
        // dropped, so each paste adds "a b".
        Clipboard.text = "a\r\nb\r\n";
        Press(Key.V, Key.LeftControl);
        Press(Key.V, Key.LeftControl);
        Assert.Equal("a ba b", f.text);
        Press(Key.Left);
        Press(Key.Delete);
        Assert.Equal("a ba ", f.text);

        string? ended = null;
        f.onEndEdit = t => ended = $"{t} {f.caretPosition}";
        Press(Key.Return);
        // The text ends in a blank, hence two blanks before the caret's 5. Return takes the focus,
        // but isTyping holds until something else is clicked.
        Assert.Equal(("a ba  5", false, true), (ended, f.isFocused, EventSystem.isTyping));
        Click(page.Done);
        Assert.False(EventSystem.isTyping);
        // Selecting the field by code works like the first click: typing replaces the old text.
        EventSystem.selected = f.gameObject;
        Type("by code");
        Assert.Equal("by code", f.text);
    }

    /// <summary>
    /// Two clicks count as a double click only near the same place, however quick they are.
    /// </summary>
    [Fact]
    public void Two_quick_clicks_at_different_places_select_no_word()
    {
        page.Name.text = "one two three four five six";
        Click(page.Name);
        foreach (var x in (float[])[.9f, .3f])
        {
            Point(page.Name.rectTransform, x);
            InputFeed.MouseDown(0);
            game.Frame();
            InputFeed.MouseUp(0);
            game.Frame();
        }
        Assert.False(page.Name.hasSelection);
    }

    /// <summary>
    /// A paragraph ends at a line break: "three" begins at index 8, behind the break, and ends at
    /// 13.
    /// </summary>
    [Fact]
    public void Three_clicks_select_a_paragraph()
    {
        page.Name.lineType = LineType.MultiLineNewline;
        page.Name.text = "one two\nthree";
        Click(page.Name);
        Point(page.Name.rectTransform, .1f);
        for (var i = 0; i < 3; i++)
        {
            InputFeed.MouseDown(0);
            game.Frame();
            InputFeed.MouseUp(0);
            game.Frame();
        }
        Assert.Equal((8, 13), (page.Name.selectionAnchorPosition, page.Name.selectionFocusPosition));
    }

    /// <summary>
    /// One click drags by letters, two by whole words and three by the paragraph, whichever way the
    /// mouse goes. With shift, the clicks extend the selection from the caret at 4.
    /// </summary>
    [Theory]
    [InlineData(1, 0.02f, 0.24f, false, "one t")]
    [InlineData(2, 0.02f, 0.24f, false, "one two")]
    [InlineData(2, 0.24f, 0.02f, false, "one two")]
    [InlineData(3, 0.02f, 0.24f, false, "one two three")]
    [InlineData(2, 0.02f, 0.24f, true, "two")] // the caret stands at the start of "two"
    public void A_drag_goes_on_by_what_its_clicks_have_selected(int clicks, float from, float to, bool shift, string selected)
    {
        var notes = page.Notes;
        notes.text = "one two three\nfour";
        Click(notes);
        if (shift)
        {
            notes.caretPosition = 4;
            InputFeed.KeyDown(Key.LeftShift);
        }
        Point(notes.rectTransform, shift ? to : from, 0.9f);
        // The last press is not released here, so the button is down when the mouse moves on.
        for (var i = 0; i < clicks; i++)
        {
            if (i > 0)
                InputFeed.MouseUp(0);
            game.Frame();
            InputFeed.MouseDown(0);
            game.Frame();
        }
        // The move and the release arrive in the same frame, and the drag has to take in that last
        // move.
        Point(notes.rectTransform, to, 0.9f);
        InputFeed.MouseUp(0);
        game.Frame();
        Press(Key.C, Key.LeftControl);
        Assert.Equal(selected, Clipboard.text);
    }

    /// <summary>
    /// The button stays down while "four" replaces the selection. If the drag went on afterwards,
    /// the mouse moves would select some of the new letters and " five" would overwrite them.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the first click has selected the whole text
    public void Typing_ends_a_drag(bool isFirstClick)
    {
        page.Name.text = "one two three";
        if (!isFirstClick)
            Click(page.Name);
        Point(page.Name.rectTransform, 0.9f);
        InputFeed.MouseDown(0);
        game.Frame();
        if (!isFirstClick)
            Point(page.Name.rectTransform, 0.01f);
        Type("four");
        Point(page.Name.rectTransform, 0.02f);
        Type(" five");
        Point(page.Name.rectTransform, 0.2f);
        InputFeed.MouseUp(0);
        game.Frame();
        Assert.Equal("four five", page.Name.text);
    }

    /// <summary>
    /// Where a line wraps without a blank, one index is both the end of that line and the start of
    /// the next. The caret has to remember which one is meant.
    /// </summary>
    [Fact]
    public void At_the_end_of_a_full_line_without_blanks_letters_come_behind_its_last_one()
    {
        page.Notes.text = new string('w', 100);
        // The start of the second line is also the number of letters in a full line.
        var line = page.Notes.textComponent.layout.lines[1].startCharIndex;
        Click(page.Notes);
        page.Notes.caretPosition = 2;
        Press(Key.End);
        // A second End stays where it is; read as the start of the next line, the caret would jump
        // to that line's end.
        Press(Key.End);
        Assert.Equal(line, page.Notes.caretPosition);
        Press(Key.Home, Key.LeftShift);
        Assert.Equal((line, 0), (page.Notes.selectionAnchorPosition, page.Notes.selectionFocusPosition));
        Point(page.Notes.rectTransform, 0.99f, 0.9f);
        InputFeed.MouseDown(0);
        game.Frame();
        InputFeed.MouseUp(0);
        game.Frame();
        Press(Key.Down);
        // From the end of the first line, Down leads to the end of the second, which is twice the
        // length of a line.
        Assert.Equal(2 * line, page.Notes.caretPosition);
    }

    /// <summary>
    /// What is seen as one letter can be several units: the family takes 5, so the caret behind it
    /// is at 6. Backspace takes the family whole but the Hebrew point alone, and Delete takes the e
    /// with its accent. The x typed at the end shows where the caret has landed.
    /// </summary>
    [Theory]
    [InlineData("a👩‍👧", 6, Key.Backspace, Key.None, "ax")]
    [InlineData("aש\u05C1", 3, Key.Backspace, Key.None, "aשx")] // the point was typed by itself
    [InlineData("e\u0301a", 0, Key.Delete, Key.None, "xa")]
    [InlineData("e\u0301a", 0, Key.Right, Key.None, "e\u0301xa")]
    [InlineData("a re\u0301ve", 7, Key.Backspace, Key.LeftControl, "a x")]
    public void Keys_leave_no_half_letters(string text, int caret, Key key, Key modifier, string changed)
    {
        page.Name.text = text;
        Click(page.Name);
        page.Name.caretPosition = caret;
        Press(key, modifier);
        Type("x");
        Assert.Equal(changed, page.Name.text);
    }

    /// <summary>
    /// Home goes to index 0 and Left on to 1, behind the first letter. After the x the caret is at
    /// 2, and two steps to the right lead back to 0, where the y goes.
    /// </summary>
    [Fact]
    public void In_Hebrew_the_left_arrow_goes_on_in_the_text()
    {
        Click(page.Name);
        Type("אב 12");
        Press(Key.Home);
        Press(Key.Left);
        Type("x");
        Press(Key.Right);
        Press(Key.Right);
        Type("y");
        Assert.Equal("yאxב 12", page.Name.text);
    }

    [Fact]
    public void The_press_that_opens_a_field_is_not_typed_into_it()
    {
        // The key and its letter come in the same frame in which Opener gives the field its focus,
        // so the letter is there when the field begins to listen.
        InputFeed.KeyDown(Key.S);
        InputFeed.Text("s");
        var opener = page.Canvas.gameObject.AddComponent<Opener>(o => o.Field = page.Name);
        game.Frame();
        Assert.Equal((true, "Dr. Zo"), (page.Name.isFocused, page.Name.text));
        Type("x");
        // The old text was selected on opening, so the x replaces it.
        Assert.Equal("x", page.Name.text);
        opener.Destroy();
    }

    private sealed class Opener : Component
    {
        public InputField Field = null!;

        protected override void OnFrame()
        {
            base.OnFrame();
            if (Input.GetKeyDown(Key.S))
                Field.ActivateInputField();
        }
    }

    /// <summary>
    /// Each character is judged by itself: what doesn't fit is left out and the rest goes on, so
    /// "1.2.3-4" loses its second point and its late minus. Full-width signs are turned into plain
    /// ones. A limit of 0 means none.
    /// </summary>
    [Theory]
    [InlineData(ContentType.Integer, 0, "-1a2.5", "-125")]
    [InlineData(ContentType.Decimal, 0, "1.2.3-4", "1.234")]
    [InlineData(ContentType.Decimal, 0, "ー１。５", "-1.5")]
    [InlineData(ContentType.Any, 3, "abcdef", "abc")]
    [InlineData(ContentType.Integer, 0, "abc", "1.5")] // what is refused does not erase the selection
    public void A_field_takes_only_what_it_may(ContentType type, int limit, string typed, string text)
    {
        page.Number.contentType = type;
        page.Number.characterLimit = limit;
        Click(page.Number);
        Type(typed);
        Assert.Equal(text, page.Number.text);
    }

    [Fact]
    public void A_filter_sees_every_character_and_code_is_cut_too()
    {
        // The filter gets pasted text character by character and refuses one by returning '\0'.
        // From "axbx" it makes "A" at index 0, drops both x and keeps the b.
        page.Name.onValidateInput = (_, index, c) =>
        {
            if (c == 'x')
                return '\0';
            return index == 0 ? char.ToUpperInvariant(c) : c;
        };
        Click(page.Name);
        Clipboard.text = "axbx";
        Press(Key.V, Key.LeftControl);
        Assert.Equal("Ab", page.Name.text);
        var heard = "";
        page.Name.onValueChanged = t => heard += t + " ";
        page.Name.characterLimit = 6;
        page.Name.text = "112233FF";
        // The listener hears once, with the text already cut from 8 characters to 6.
        Assert.Equal("112233 ", heard);
        Press(Key.Escape);
        // Escape goes back to the text from before the click, past the paste and the text set by
        // code.
        Assert.Equal("Dr. Zo", page.Name.text);
    }

    [Fact]
    public void A_field_for_numbers_may_take_expressions_by_its_filter()
    {
        var field = page.Number;
        // This filter decides alone, so it asks Fits for the usual rule. An opening brace passes,
        // and so does anything once the text starts with one.
        field.onValidateInput = (text, index, c) => c == '{' || text.StartsWith('{') || field.Fits(text, index, c) ? c : '\0';
        Click(field);
        Type("a1.2.3");
        Assert.Equal("1.23", field.text);
        field.SelectAll();
        Type("{a+1}");
        Assert.Equal("{a+1}", field.text);
    }

    /// <summary>
    /// Escape drops what was typed into a number, but in the field for long texts it keeps the text
    /// and hands it to onEndEdit.
    /// </summary>
    [Fact]
    public void Escape_restores_a_number_and_keeps_a_text()
    {
        var before = page.Number.text;
        Click(page.Number);
        Type("7");
        Press(Key.Escape);
        Assert.Equal((before, false), (page.Number.text, page.Number.isFocused));
        var stored = "";
        page.Notes.onEndEdit = text => stored = text;
        Click(page.Notes);
        Type("Half an hour of work");
        Press(Key.Escape);
        Assert.Equal((page.Notes.text, "Half an hour of work", false), (stored, page.Notes.text, page.Notes.isFocused));
    }

    [Fact]
    public void Return_breaks_lines_and_control_return_confirms()
    {
        Click(page.Notes);
        Type("one");
        Press(Key.Return);
        Type("two");
        // Up goes from the end of "two" to the end of "one", as both have three letters.
        Press(Key.Up);
        Type("!");
        Assert.Equal(("one!\ntwo", true), (page.Notes.text, page.Notes.isFocused));
        Press(Key.Return, Key.LeftControl);
        Assert.False(page.Notes.isFocused);
    }

    /// <summary>
    /// This field does not select its whole text on the first click, so the mark lands at index 0,
    /// the upper left corner, and nothing is replaced.
    /// </summary>
    [Fact]
    public void The_first_click_into_a_long_text_sets_the_caret_where_it_points()
    {
        page.Notes.text = "one\ntwo";
        var place = page.Notes.rectTransform;
        Point(place, 0.02f, 0.9f);
        InputFeed.MouseDown(0);
        game.Frame();
        InputFeed.MouseUp(0);
        game.Frame();
        Type("!");
        Assert.Equal("!one\ntwo", page.Notes.text);
    }

    [Fact]
    public void What_an_input_method_puts_together_shows_at_the_caret()
    {
        Click(page.Name);
        Press(Key.Home);
        InputFeed.Composition("にほ", 2);
        game.Frame();
        // The unfinished composition is only drawn; the field's own text changes when the letters
        // are typed.
        Assert.Equal(("にほDr. Zo", "Dr. Zo"), (page.Name.textComponent.text, page.Name.text));
        InputFeed.Composition("", 0);
        Type("日本");
        Assert.Equal("日本Dr. Zo", page.Name.text);

        // The field ignores the key that ends a composition.
        InputFeed.Composition("に", 1);
        game.Frame();
        InputFeed.Composition("", 0);
        InputFeed.Text("二");
        // Return arrives in the same frame as the finished letter. If the field acted on it, it
        // would lose its focus.
        Press(Key.Return);
        Assert.Equal(("日本二Dr. Zo", true), (page.Name.text, page.Name.isFocused));
    }

    /// <summary>
    /// The composition takes the place of the selected text. A click elsewhere makes it part of the
    /// field's text, and the field clicked next doesn't inherit it.
    /// </summary>
    [Fact]
    public void What_an_input_method_puts_together_replaces_the_selection_and_stays_after_a_click_elsewhere()
    {
        Click(page.Name);
        InputFeed.Composition("にほ", 2);
        game.Frame();
        Assert.Equal("にほ", page.Name.textComponent.text);
        Click(page.Notes);
        Assert.Equal(("にほ", ""), (page.Name.text, page.Notes.composition));
        Click(page.Done);
        Assert.Equal("にほ", page.Name.text);
    }

    /// <summary>
    /// Control with A alone would select everything, and the b would replace the letter. With the
    /// right Alt key down too, the letter stays.
    /// </summary>
    [Fact]
    public void Letters_that_need_control_and_alt_are_no_commands()
    {
        Click(page.Name);
        InputFeed.Text("ą");
        Press(Key.A, Key.LeftControl, Key.RightAlt);
        Type("b");
        Assert.Equal("ąb", page.Name.text);
    }

    [Theory]
    [InlineData(TextAnchor.MiddleLeft)]
    [InlineData(TextAnchor.MiddleCenter)]
    [InlineData(TextAnchor.MiddleRight)]
    public void A_long_text_moves_with_the_caret_and_comes_back_when_it_becomes_short(TextAnchor alignment)
    {
        page.Name.textComponent.alignment = alignment;
        var (words, area) = (page.Name.textComponent.rectTransform, page.Name.textArea.rect);
        var start = words.anchoredX;
        // The place of the caret in the text area: the offset of the moving text plus the caret's
        // place within it.
        float Caret() => words.localPosition.X + page.Name.textComponent.layout.CaretX(page.Name.caretPosition);
        Click(page.Name);
        Type(new string('w', 60));
        // 60 letters are wider than the area, so the text has moved until the caret is at the
        // right edge.
        Assert.Equal(area.xMax, Caret(), 1f);
        // The caret is one unit wide and lies to the left of its position.
        Press(Key.Home);
        Assert.InRange(Caret(), area.xMin + 1, area.xMin + 2);
        for (var i = 0; i < 57; i++)
            Press(Key.Delete);
        // 60 - 57 = 3 letters are left. They fit, so the text is back where its alignment first
        // put it.
        Assert.Equal(("www", start), (page.Name.text, words.anchoredX));
    }

    /// <summary>
    /// The entry is checked and rewritten when the field ends. "9,6" is read with a decimal comma
    /// and rounded to 10; "-" and a number too large for an int fall back to the last value, 5. An
    /// empty entry stays empty only in a nullable field.
    /// </summary>
    [Theory]
    [InlineData(ContentType.Integer, false, "007", "7")]
    [InlineData(ContentType.Integer, false, "9,6", "10")]
    [InlineData(ContentType.Integer, false, "-", "5")]
    [InlineData(ContentType.Integer, false, "99999999999", "5")]
    [InlineData(ContentType.Decimal, false, "1.50", "1.5")]
    [InlineData(ContentType.Decimal, false, "", "5")]
    [InlineData(ContentType.Decimal, true, "", "")]
    public void What_is_no_number_gives_way_to_the_last_one_before_anybody_hears(
        ContentType type,
        bool nullable,
        string typed,
        string heard
    )
    {
        var field = UI.Field<ZVInputField>(page.Canvas.transform, "Number", "5");
        field.contentType = type;
        field.isNullableField = nullable;
        string? told = null;
        field.onEndEdit = t => told = t;
        Click(field);
        // The click has selected the 5, so Delete empties the field, and the rows with nothing to
        // type end with an empty text.
        Press(Key.Delete);
        Type(typed);
        Assert.True(EventSystem.isTyping);
        Click(page.Done);
        // The callback hears the corrected text, the same one that the field shows.
        Assert.Equal((heard, heard), (told, field.text));
    }
}
