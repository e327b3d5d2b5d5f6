/*
 * Builds the page that WidgetsPlay operates, all in the constructor. Factories of UI make the
 * widgets, and Place, At, Label and Field put them at fixed spots in canvas units. Widgets that
 * tests need are kept in properties, and what the buttons do is written to Happened. Start values,
 * sizes and names are part of what the tests expect, so changing one here can break assertions
 * there.
 */
namespace Zomvara.Game.Tests;

/// <summary>One of each widget on a canvas of 352 x 198 units.</summary>
internal sealed class scnWidgets
{
    public Canvas Canvas { get; }
    public Slider Music { get; }
    public Toggle BigBeats { get; }
    public Toggle Metronome { get; }
    public Dropdown Difficulty { get; }
    public InputField Name { get; }
    public InputField Number { get; }
    public InputField Password { get; }
    public InputField Notes { get; }
    public ScrollView List { get; }
    public ToggleGroup Tabs { get; }
    public ToggleGroup Borders { get; }
    public ToggleGroup Tools { get; }
    public Button Done { get; }
    public Button Off { get; }
    public DraggableList Rooms { get; }
    public Popup Popup { get; }
    /// <summary>
    /// Filled in the order in which actions run. Tests compare the whole list, so an entry too many
    /// fails as well as a missing one.
    /// </summary>
    public List<string> Happened { get; } = [];

    /// <summary>
    /// scale is the number of pixels per unit. The window must be 352 x 198 times as large for the
    /// canvas to have its size.
    /// </summary>
    public scnWidgets(int scale)
    {
        Canvas = Canvas.Make("Canvas", null, 0, scale);
        var ground = Image.Make(Canvas.transform, "Ground");
        ground.rectTransform.Fill();
        ground.color = Color.Rgb(0x35BDB2);

        var panel = UI.Panel(Canvas.transform);
        panel.rectTransform.Put(TextAnchor.UpperLeft, 6, -18, 210, 122);
        Tabs = Canvas.gameObject.AddComponent<ToggleGroup>();
        var x = 10f;
        foreach (var name in new[] { "Sound", "Picture", "Keys" })
        {
            var tab = UI.Tab(Canvas.transform, name, Tabs, name == "Sound").rectTransform;
            // Keeps the width that the tab was made with and sets only its height. The next tab
            // then starts 2 units after its end.
            tab.Put(TextAnchor.UpperLeft, x, -4, tab.width, 16);
            x += tab.width + 2;
        }

        Label("Music", 10, 8);
        // 75 differs from the 50 that a press at the middle gives, so the test hears a change.
        Music = At(UI.Slider(panel.transform, "Music", 0, 100, 75), 50, 5, 130, 15);
        // Rounds the dragged value, so that tests can compare it with exact numbers.
        Music.wholeNumbers = true;
        Label("Voices", 10, 24);
        At(UI.Slider(panel.transform, "Voices", 0, 1, .3f, "blue"), 50, 21, 130, 15);
        Label("Big beats", 10, 43);
        BigBeats = At(UI.Switch(panel.transform, "Big beats", isOn: true), 60, 40, 34, 17);
        Label("Shaking", 10, 63);
        At(UI.Switch(panel.transform, "Shaking"), 60, 60, 34, 17);
        // Starts at index 1, "Steady", so that choosing index 2 is a change.
        Difficulty = At(UI.Dropdown(panel.transform, "Difficulty", ["Easy", "Steady", "Racing"], 1), 106, 42, 80, 15);
        Metronome = At(UI.CheckBox(panel.transform, "Metronome", isOn: true), 106, 61, 80, 15);
        // This group sits on the panel, while those of the tabs and tools share the object of the
        // canvas. The toggles get their group passed in, so the place of the component doesn't
        // decide what belongs together.
        Borders = panel.gameObject.AddComponent<ToggleGroup>();
        At(UI.Radio(panel.transform, "None", Borders, isOn: true), 10, 82, 40, 15);
        At(UI.Radio(panel.transform, "Outline", Borders), 55, 82, 55, 15);
        At(UI.Radio(panel.transform, "Glow", Borders), 115, 82, 45, 15);
        Tools = Canvas.gameObject.AddComponent<ToggleGroup>();
        // The places are 19 apart: 17 for the button and a gap of 2.
        foreach (var (icon, at) in new[] { ("play", 160), ("pause", 179) })
            At(UI.ToolToggle(panel.transform, icon, Resources.LoadSprite("UI/Tools", icon), Tools), at, 80, 17, 18);

        Done = Place(UI.Button(Canvas.transform, "Done", () => Happened.Add("done")), TextAnchor.LowerLeft, 8, 6, 64, 23);
        // Has no action of its own; a test assigns one to show that it isn't run.
        Off = Place(UI.Button(Canvas.transform, "Disabled"), TextAnchor.LowerLeft, 78, 6, 64, 23);
        Off.interactable = false;
        Name = Field("Name", "Dr. Zo", 222, 6, 15);
        Number = Field("Number", "1.5", 222, 24, 15);
        Number.contentType = ContentType.Decimal;
        Password = Field("Password", "secret", 222, 42, 15);
        Password.contentType = ContentType.Password;
        Notes = Field("Notes", "", 222, 60, 36, LineType.MultiLineNewline, "Write what you saw");

        var well = UI.Panel(Canvas.transform, "Well", "well");
        well.rectTransform.Put(TextAnchor.UpperLeft, 222, -100, 124, 62);
        List = UI.ScrollView(well.transform, "List");
        ((RectTransform)List.transform).Fill(3, 3, 3, 3);
        // The layout stacks the labels, and the fitter makes the content as high as they are. The
        // scroll range thus follows when a test adds or hides rows.
        List.content.gameObject.AddComponent<VerticalLayoutGroup>(g =>
        {
            g.spacing = 1;
            g.padding = (2, 1, 0, 1);
        });
        List.content.gameObject.AddComponent<SizeFitter>();
        // Thirty rows are far more than the view of 62 units can show. Each fifth one, such as
        // Ward 5, has coloured text, the others a bold number.
        for (var i = 1; i <= 30; i++)
            UI.Label(List.content, i % 5 == 0 ? $"Ward {i} <color=#ee3350>full</color>" : $"Ward <b>{i}</b>");

        var rooms = RectTransform.Make("Rooms", Canvas.transform).Put(TextAnchor.LowerLeft, 150, 6, 60, 48);
        Rooms = rooms.gameObject.AddComponent<DraggableList>();
        for (var i = 1; i <= 4; i++)
        {
            var bar = UI.Panel(rooms, $"Room {i}", "block_Rooms");
            // All four are put at the top, and the list they are added to gives them their places.
            // With 12 units each they fill its height of 48.
            bar.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, 60, 12);
            var label = Text.Make(bar.transform, "Text", $"Room {i}", TextAnchor.MiddleCenter, Theme.Paper);
            label.rectTransform.Fill();
            Rooms.Add(bar.rectTransform);
        }
        Popup = UI.Popup(Canvas.transform, "Popup", 150, 70);
        var words = Text.Make(Popup.panel, "Text", "Are you <b>sure</b>?", TextAnchor.UpperCenter, Theme.Ink);
        words.rectTransform.Fill(8, 8, 13, 12);
        // "yes" is written by the callback of Hide, not by the click itself, so it shows that
        // hiding called back.
        Place(UI.Button(Popup.panel, "Yes", () => Popup.Hide(() => Happened.Add("yes"))), TextAnchor.LowerCenter, -3, 18, 50, 23);

        // top counts downwards from the upper edge of the panel and is negated, since y grows
        // upwards: 8 becomes -8.
        Text Label(string text, float left, float top)
        {
            var label = UI.Label(panel.transform, text);
            label.rectTransform.Put(TextAnchor.UpperLeft, left, -top, 60, 13);
            return label;
        }

        // Fields lie on the canvas and not on the panel, so their left and top count from the
        // corner of the page. From 222 and 124 wide, they end 6 units before its right edge.
        InputField Field(
            string name,
            string text,
            float left,
            float top,
            float height,
            LineType lines = LineType.SingleLine,
            string hint = ""
        ) => At(UI.Field(Canvas.transform, name, text, hint, lines), left, top, 124, height);
    }

    private static T At<T>(T widget, float left, float top, float width, float height)
        where T : Selectable => Place(widget, TextAnchor.UpperLeft, left, -top, width, height);

    /// <summary>
    /// Returns the widget, so that making, placing and storing it fit into one expression.
    /// </summary>
    private static T Place<T>(T widget, TextAnchor corner, float x, float y, float width, float height)
        where T : Selectable
    {
        widget.rectTransform.Put(corner, x, y, width, height);
        return widget;
    }
}
