using System.Numerics;
using Xunit;
using Zomvara.Engine;

namespace Zomvara.Game.Tests;

/// <summary>Plays with every widget as a person does: by pointer, wheel and keys.</summary>
public class WidgetsTests : IDisposable
{
    private const int Scale = 2;

    private readonly Headless game = Headless.Empty(width: 352 * Scale, height: 198 * Scale);
    private readonly scnWidgets page = new(Scale);

    public void Dispose() => game.Dispose();

    private void Point(RectTransform at, float x = .5f, float y = .5f)
    {
        InputFeed.MouseMove(at.LocalToScreen(at.rect.position + at.rect.size * new Vector2(x, y)));
        game.Frame();
    }

    private void Click(Component at, int button = 0)
    {
        Point((RectTransform)at.transform);
        InputFeed.MouseDown(button);
        game.Frame();
        InputFeed.MouseUp(button);
        game.Frame();
    }

    private void Drag(RectTransform from, Vector2 start, RectTransform to, Vector2 end)
    {
        Point(from, start.X, start.Y);
        InputFeed.MouseDown(0);
        game.Frame();
        Point(to, (start.X + end.X) / 2, (start.Y + end.Y) / 2);
        Point(to, end.X, end.Y);
        InputFeed.MouseUp(0);
        game.Frame();
    }

    private void Press(Key key, params Key[] with)
    {
        foreach (var k in with) InputFeed.KeyDown(k);
        InputFeed.KeyDown(key);
        game.Frame();
        InputFeed.KeyUp(key);
        foreach (var k in with) InputFeed.KeyUp(k);
        game.Frame();
    }

    private void Type(string text)
    {
        InputFeed.Text(text);
        game.Frame();
    }

    [Fact]
    public void Buttons_are_clicked_unless_they_are_off()
    {
        var looks = new HashSet<string?>();
        var image = (Image)page.Done.targetGraphic!;
        looks.Add(image.sprite?.name);
        Point(page.Done.rectTransform);
        looks.Add(image.sprite?.name);
        InputFeed.MouseDown(0);
        game.Frame();
        looks.Add(image.sprite?.name);
        InputFeed.MouseUp(0);
        game.Frame();
        Assert.Equal(["done"], page.Happened);
        Assert.Equal(3, looks.Count);

        page.Off.onClick = () => page.Happened.Add("off");
        Click(page.Off);
        Click(page.Done, 1);
        page.Done.Click();
        Assert.Equal(["done", "done"], page.Happened);
        page.Canvas.gameObject.AddComponent<CanvasGroup>(g => g.interactable = false);
        Click(page.Done);
        Assert.Equal(2, page.Happened.Count);
    }

    [Fact]
    public void A_toggle_has_its_new_state_before_others_hear_of_the_click()
    {
        bool? seen = null;
        page.Metronome.gameObject.AddComponent<Listener>(l => l.Clicked = () => seen = page.Metronome.isOn);
        Click(page.Metronome);
        Assert.Equal((false, false), (page.Metronome.isOn, seen));
    }

    private sealed class Listener : Component, IPointerClick
    {
        public Action Clicked = null!;
        public void OnPointerClick(PointerEvent e) => Clicked();
    }

    [Fact]
    public void Of_a_group_one_is_on()
    {
        var heard = new List<string>();
        foreach (var t in page.Borders.toggles) t.onValueChanged = on => heard.Add($"{t.name} {on}");
        Click(page.Borders.Find("GLOW")!);
        Assert.Equal("None False, Glow True", string.Join(", ", heard));
        Click(page.Borders.Find("glow")!);
        Assert.Equal("Glow", page.Borders.ActiveToggle?.name);
        page.Borders.SetAllOff();
        Assert.Null(page.Borders.ActiveToggle);
        page.Borders.allowAllOff = true;
        Click(page.Borders.Find("none")!);
        Click(page.Borders.Find("none")!);
        Assert.Null(page.Borders.ActiveToggle);
    }

    [Fact]
    public void A_slider_follows_the_pointer_and_the_arrows()
    {
        var heard = new List<float>();
        page.Music.onValueChanged = heard.Add;
        var track = (RectTransform)page.Music.handle!.parent!;
        Drag(track, new Vector2(.5f, .5f), track, new Vector2(2, 5));
        Assert.Equal((100f, 50f), (page.Music.value, heard[0]));
        Press(Key.Left);
        Assert.Equal(99, page.Music.value);
        page.Music.SetSilently(1000);
        Assert.Equal((100f, 99f), (page.Music.value, heard[^1]));
    }

    [Fact]
    public void A_drop_down_list_opens_chooses_and_closes()
    {
        var heard = new List<int>();
        page.Difficulty.onValueChanged = heard.Add;
        Click(page.Difficulty);
        Assert.Equal(3, page.Difficulty.itemBackgrounds.Count);
        Click(page.Difficulty.itemBackgrounds[2]);
        Assert.Equal((false, "Racing"), (page.Difficulty.isOpen, page.Difficulty.captionText!.text));
        Click(page.Difficulty);
        Click(page.Difficulty.itemBackgrounds[2]);
        page.Difficulty.SetSilently(1);
        page.Difficulty.value = 0;
        Assert.Equal([2, 0], heard);
        Click(page.Difficulty);
        Click(page.Done);
        Assert.Equal((false, 0), (page.Difficulty.isOpen, page.Happened.Count));
    }

    [Fact]
    public void An_open_list_hangs_on_its_box_before_a_camera_too_and_stays_selected()
    {
        var camera = new GameObject("Camera").AddComponent<Camera>();
        camera.transform.localPosition = new Vector3(3176, 99, -200);
        (page.Canvas.mode, page.Canvas.camera) = (CanvasMode.Camera, camera);
        page.Difficulty.AddOptions(["Wild", "Mad"]);
        Click(page.Difficulty);
        var frame = (RectTransform)GameObject.Find("Difficulty list")!.transform.Find("List")!;
        var box = page.Difficulty.rectTransform;
        var way = frame.LocalToScreen(new Vector2(frame.rect.xMin, frame.rect.yMax)) - box.LocalToScreen(box.rect.position);
        Assert.Equal((0f, 0f, 65f), (MathF.Round(way.X), MathF.Round(way.Y), frame.height));
        // A press between its entries neither closes it nor takes the selection away.
        Point(frame, 0, .5f);
        InputFeed.MouseDown(0);
        game.Frame();
        Assert.Equal((true, page.Difficulty.gameObject), (page.Difficulty.isOpen, EventSystem.selected));
        page.Canvas.scaleFactor = 1;
        game.Frame();
        Assert.False(page.Difficulty.isOpen);
    }

    [Fact]
    public void Seventy_entries_are_scrolled_to_the_chosen_one()
    {
        page.Difficulty.ClearOptions();
        page.Difficulty.AddOptions(Enumerable.Range(0, 74).Select(i => $"Option {i}"));
        page.Difficulty.value = 60;
        Click(page.Difficulty);
        Click(page.Difficulty.itemBackgrounds[61]);
        Assert.Equal(61, page.Difficulty.value);
    }

    [Fact]
    public void A_text_field_edits_like_any_other()
    {
        var f = page.Name;
        Click(f);
        Assert.Equal((0, 6, true), (f.selectionAnchorPosition, f.selectionFocusPosition, EventSystem.isTyping));
        Type("head nurse");
        Press(Key.Left, Key.LeftControl);
        Type("the ");
        Press(Key.End);
        Press(Key.Backspace);
        Press(Key.Home, Key.LeftShift);
        Press(Key.X, Key.LeftControl);
        Assert.Equal(("", "head the nurs"), (f.text, Clipboard.text));
        Clipboard.text = "a\r\nb";
        Press(Key.V, Key.LeftControl);
        Press(Key.V, Key.LeftControl);
        Assert.Equal("abab", f.text);
        Press(Key.Left);
        Press(Key.Delete);
        Assert.Equal("aba", f.text);

        string? ended = null;
        f.onEndEdit = t => ended = $"{t} {f.caretPosition}";
        Press(Key.Return);
        Assert.Equal(("aba 3", false, true), (ended, f.isFocused, EventSystem.isTyping));
        Click(page.Done);
        Assert.False(EventSystem.isTyping);
        EventSystem.selected = f.gameObject;
        Type("by code");
        Assert.Equal("by code", f.text);
    }

    [Fact]
    public void The_press_that_opens_a_field_is_not_typed_into_it()
    {
        InputFeed.KeyDown(Key.S);
        InputFeed.Text("s");
        var opener = page.Canvas.gameObject.AddComponent<Opener>(o => o.Field = page.Name);
        game.Frame();
        Assert.Equal((true, "Dr. Zo"), (page.Name.isFocused, page.Name.text));
        Type("x");
        Assert.Equal("x", page.Name.text);
        opener.Destroy();
    }

    private sealed class Opener : Component
    {
        public InputField Field = null!;

        protected override void OnFrame()
        {
            base.OnFrame();
            if (Input.GetKeyDown(Key.S)) Field.ActivateInputField();
        }
    }

    [Theory]
    [InlineData(ContentType.Integer, 0, "-1a2.5", "-125")]
    [InlineData(ContentType.Decimal, 0, "1.2.3-4", "1.234")]
    [InlineData(ContentType.Any, 3, "abcdef", "abc")]
    [InlineData(ContentType.Integer, 0, "abc", "1.5")] // what is refused does not erase the selection
    public void A_field_takes_only_what_it_may(ContentType type, int limit, string typed, string text)
    {
        (page.Number.contentType, page.Number.characterLimit) = (type, limit);
        Click(page.Number);
        Type(typed);
        Assert.Equal(text, page.Number.text);
    }

    [Fact]
    public void A_filter_sees_every_character_and_code_is_cut_too()
    {
        page.Name.onValidateInput = (_, index, c) => c == 'x' ? '\0' : index == 0 ? char.ToUpperInvariant(c) : c;
        Click(page.Name);
        Clipboard.text = "axbx";
        Press(Key.V, Key.LeftControl);
        Assert.Equal("Ab", page.Name.text);
        var heard = "";
        page.Name.onValueChanged = t => heard += t + " ";
        page.Name.characterLimit = 6;
        page.Name.text = "112233FF";
        Assert.Equal("112233 ", heard);
        Press(Key.Escape);
        Assert.Equal("Dr. Zo", page.Name.text);
    }

    [Fact]
    public void A_field_for_numbers_may_take_expressions_by_its_filter()
    {
        var field = page.Number;
        field.onValidateInput = (text, index, c) => c == '{' || text.StartsWith('{') || field.Fits(text, index, c) ? c : '\0';
        Click(field);
        Type("a1.2.3");
        Assert.Equal("1.23", field.text);
        field.SelectAll();
        Type("{a+1}");
        Assert.Equal("{a+1}", field.text);
    }

    [Fact]
    public void Return_breaks_lines_and_control_return_confirms()
    {
        Click(page.Notes);
        Type("one");
        Press(Key.Return);
        Type("two");
        Press(Key.Up);
        Type("!");
        Assert.Equal(("one!\ntwo", true), (page.Notes.text, page.Notes.isFocused));
        Press(Key.Return, Key.LeftControl);
        Assert.False(page.Notes.isFocused);
    }

    [Fact]
    public void What_an_input_method_puts_together_shows_at_the_caret()
    {
        Click(page.Name);
        Press(Key.Home);
        InputFeed.Composition("にほ", 2);
        game.Frame();
        Assert.Equal(("にほDr. Zo", "Dr. Zo"), (page.Name.textComponent.text, page.Name.text));
        InputFeed.Composition("", 0);
        Type("日本");
        Assert.Equal("日本Dr. Zo", page.Name.text);

        // The key that ends a composition is no key for the field.
        InputFeed.Composition("に", 1);
        game.Frame();
        InputFeed.Composition("", 0);
        InputFeed.Text("二");
        Press(Key.Return);
        Assert.Equal(("日本二Dr. Zo", true), (page.Name.text, page.Name.isFocused));
    }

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
        float Caret() => words.localPosition.X + page.Name.textComponent.layout.CaretX(page.Name.caretPosition);
        Click(page.Name);
        Type(new string('w', 60));
        Assert.Equal(area.xMax, Caret(), 1f);
        // The caret is a unit wide and stands at the left of its place.
        Press(Key.Home);
        Assert.InRange(Caret(), area.xMin + 1, area.xMin + 2);
        for (var i = 0; i < 57; i++) Press(Key.Delete);
        Assert.Equal(("www", start), (page.Name.text, words.anchoredX));
    }

    [Theory]
    [InlineData(ContentType.Integer, false, "007", "7")]
    [InlineData(ContentType.Integer, false, "-", "5")]
    [InlineData(ContentType.Integer, false, "99999999999", "5")]
    [InlineData(ContentType.Decimal, false, "1.50", "1.5")]
    [InlineData(ContentType.Decimal, false, "", "5")]
    [InlineData(ContentType.Decimal, true, "", "")]
    public void What_is_no_number_gives_way_to_the_last_one_before_anybody_hears(ContentType type, bool nullable, string typed, string heard)
    {
        var field = UI.Field<ZVInputField>(page.Canvas.transform, "Number", "5");
        (field.contentType, field.isNullableField) = (type, nullable);
        string? told = null;
        field.onEndEdit = t => told = t;
        Click(field);
        Press(Key.Delete);
        Type(typed);
        Assert.True(EventSystem.isTyping);
        Click(page.Done);
        Assert.Equal((heard, heard), (told, field.text));
    }

    [Fact]
    public void A_list_scrolls_by_wheel_bar_and_code()
    {
        Point((RectTransform)page.List.transform, .3f);
        InputFeed.Wheel(new Vector2(0, -2));
        game.Frame();
        Assert.Equal(48, page.List.Offset.Y);
        var bar = page.List.verticalBar!.rectTransform;
        Drag(bar, new Vector2(.5f, .8f), bar, new Vector2(.5f, -3));
        Assert.Equal(0, page.List.verticalNormalizedPosition);
        page.List.verticalNormalizedPosition = 1;
        Assert.Equal((0f, 1f), (page.List.Offset.Y, page.List.verticalBar.value));
        page.List.ScrollTo((RectTransform)page.List.content.GetChild(29));
        game.Frame();
        Assert.True(page.List.verticalNormalizedPosition < .01f);
        for (var i = 3; i < 30; i++) page.List.content.GetChild(i).gameObject.SetActive(false);
        game.Frames(2);
        Assert.Equal((0f, false), (page.List.Offset.Y, bar.gameObject.activeSelf));
        // What was put in just now counts already.
        for (var i = 0; i < 30; i++) UI.Label(page.List.content, "new");
        page.List.verticalNormalizedPosition = 0;
        game.Frames(2);
        Assert.Equal(0, page.List.verticalNormalizedPosition);
    }

    [Fact]
    public void A_list_is_thrown_only_by_a_hand_that_moves()
    {
        float Throw(int rest)
        {
            page.List.verticalNormalizedPosition = 1;
            Point((RectTransform)page.List.transform, .3f, .1f);
            InputFeed.MouseDown(0);
            game.Frame();
            for (var i = 2; i < 8; i++) Point((RectTransform)page.List.transform, .3f, i * .1f);
            game.Frames(rest);
            var at = page.List.Offset.Y;
            InputFeed.MouseUp(0);
            game.Frames(30);
            return page.List.Offset.Y - at;
        }
        Assert.True(Throw(0) > 20);
        Assert.Equal(0, Throw(30));
    }

    /// <summary>A timeline's inner view: the wheel moves the time, with shift the lines.</summary>
    private sealed class LinesView : ScrollView
    {
        public ScrollView TimeView = null!;

        public override void OnWheel(PointerEvent e)
        {
            if (Input.GetKey(Key.LeftShift)) base.OnWheel(e);
            else TimeView.OnWheel(e);
        }
    }

    [Fact]
    public void Two_views_share_a_wheel()
    {
        var time = UI.ScrollView(page.Canvas.transform, "Time", false);
        (time.horizontal, time.vertical) = (true, false);
        ((RectTransform)time.transform).Put(TextAnchor.MiddleCenter, 0, 0, 100, 50);
        time.content.SetSize(1000, 50);
        var lines = UI.ScrollView<LinesView>(time.content, "Lines", false);
        ((RectTransform)lines.transform).Fill();
        lines.content.SetSize(height: 200);
        lines.TimeView = time;
        Point((RectTransform)time.transform);
        InputFeed.Wheel(new Vector2(0, -1));
        game.Frame();
        Assert.Equal((24f, 0f), (time.Offset.X, lines.Offset.Y));
        InputFeed.KeyDown(Key.LeftShift);
        InputFeed.Wheel(new Vector2(0, -1));
        game.Frame();
        Assert.Equal((24f, 24f), (time.Offset.X, lines.Offset.Y));

        // A bar may come later, and others may listen to it.
        var heard = 0f;
        time.horizontalBar = UI.Scrollbar(page.Canvas.transform, "Bar", vertical: false);
        time.horizontalBar.onValueChanged = v => heard = v;
        time.horizontalBar.value = .5f;
        Assert.Equal((450f, .5f), (time.Offset.X, heard));
        var before = time.horizontalBar;
        time.horizontalBar = null;
        before.value = 0;
        Assert.Equal(450, time.Offset.X);
    }

    [Fact]
    public void Lines_are_put_in_order_by_dragging()
    {
        var told = 0;
        page.Rooms.onReordered = () => told++;
        var (first, third) = (page.Rooms.items[0], page.Rooms.items[2]);
        Drag(first, new Vector2(.5f, .5f), third, new Vector2(.5f, .5f));
        game.Frames(10);
        Assert.Equal("Room 2, Room 3, Room 1, Room 4", string.Join(", ", page.Rooms.items.Select(r => r.name)));
        Assert.Equal((1, -24f, 0f), (told, first.anchoredY, page.Rooms.items[0].anchoredY));

        // One that goes while it is dragged leaves no gap; a list that is hidden meanwhile is as it was.
        void Grab(int index)
        {
            Point(page.Rooms.items[index]);
            InputFeed.MouseDown(0);
            game.Frame();
            Point(page.Rooms.items[index], .5f, -1);
        }
        var gone = page.Rooms.items[0];
        Grab(0);
        gone.gameObject.Destroy();
        InputFeed.MouseUp(0);
        game.Frames(10);
        Grab(1);
        page.Rooms.gameObject.SetActive(false);
        Assert.Equal("Room 3 -0, Room 1 -12, Room 4 -24", string.Join(", ", page.Rooms.items.Select(r => $"{r.name} {r.anchoredY}")));
    }

    [Fact]
    public void A_popup_covers_all_and_closes_by_its_shade()
    {
        page.Popup.Show();
        game.Frames(30);
        Click(page.Done);
        Assert.Equal((false, 0), (page.Popup.isOpen, page.Happened.Count));
        game.Frames(30);
        page.Popup.Show();
        page.Popup.shadeAction = () => page.Happened.Add("shade");
        Click(page.Done);
        game.Frames(30);
        Click(page.Popup.panel!.Find("Yes")!);
        game.Frames(30);
        Assert.Equal(["shade", "yes"], page.Happened);
        Assert.False(page.Popup.gameObject.activeSelf);
    }
}
