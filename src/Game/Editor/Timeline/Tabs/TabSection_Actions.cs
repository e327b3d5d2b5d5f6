/*
 * Builds the panel of the actions tab as a column of clickable rows: the first opens the filter in
 * the inspector, and each other one toggles the visibility of one event category. BuildPanel must
 * fill the row list before UpdateUI runs, because UpdateUI takes rows by position. The shown state
 * isn't stored here: clicks change model.filter, and UpdateUI reads it back into icons and
 * colours.
 */
using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Has events of all kinds, so the author can hide some of them.</summary>
public sealed class TabSection_Actions : TabSection
{
    private const int Left = 3;
    private const int Width = 85;

    /// <summary>The filter stands a little apart from the kinds below it.</summary>
    private const int GapAfterFilter = 2;

    /// <summary>
    /// The order here is the order on screen, and UpdateUI relies on it: category i belongs to
    /// rows[i + 1], since rows[0] is the filter.
    /// </summary>
    private static readonly EventCategory[] categories =
    [
        EventCategory.RowFX,
        EventCategory.CamFX,
        EventCategory.VisualFX,
        EventCategory.Text,
        EventCategory.Utility,
        EventCategory.Environment,
        EventCategory.Gameplay,
    ];

    private readonly List<Row> rows = [];

    private readonly record struct Row(Image Box, Image Paper, Image Icon, Text Words);

    public override Tab tab => Tab.Actions;

    protected override EditorChange shownChanges => EditorChange.Filter | EditorChange.Place;

    public override void UpdateUI()
    {
        Show(rows[0], "filter", isOn: true);
        for (var i = 0; i < categories.Length; i++)
        {
            var isOn = IsShown(categories[i]);
            Show(rows[i + 1], isOn ? "eye" : "eyeShut", isOn);
        }
        // Only whole lines are visible.
        for (var i = 0; i < rows.Count; i++)
            rows[i].Box.gameObject.SetActive((i + 1) * LineHeight <= model.grid.height);
    }

    protected override void BuildPanel()
    {
        Heading(tabPanel, "editor.shown");
        AddRow(ZVString.Get("editor.filter"), () => editor.inspectorPanelManager.ShowFilter());
        foreach (var category in categories)
            AddRow(ZVString.GetEnumValue(category), () => Switch(category));
    }

    /// <summary>
    /// One visible type is enough, so a partly hidden kind counts as shown, and the next click
    /// without Control hides all of it.
    /// </summary>
    private static bool IsShown(EventCategory category) =>
        Array.Exists(ZVEditorConstants.eventCategories[category], model.filter.ActionTypeIsVisible);

    /// <summary>Hides a kind of events or shows it again. With Control, only this kind is shown.</summary>
    private static void Switch(EventCategory category)
    {
        var types = ZVEditorConstants.eventCategories[category];
        LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditorInspectorPanel);
        if (ZVInput.controlIsPressed)
            model.filter.ShowOnly(types);
        else
            model.filter.ShowTypes(types, !IsShown(category));
    }

    private void AddRow(string text, Action run)
    {
        // The count is taken before the row is added, so it is the new row's index: the first lies
        // at RulerHeight, the third at RulerHeight + 2 * LineHeight + 2.
        var y = EditorLook.RulerHeight + rows.Count * LineHeight + (rows.Count > 0 ? GapAfterFilter : 0);
        var box = EditorLook.Block(tabPanel, text, Theme.Ink);
        box.rectTransform.Put(TextAnchor.UpperLeft, Left, -y, Width, LineHeight);
        var paper = EditorLook.Block(box.transform, "Paper", Theme.Paper);
        // The inset of 1 leaves the ink-coloured box visible as a thin frame.
        paper.rectTransform.Fill(1, 1, 1, 1);
        var icon = Image.Make(box.transform, "Icon");
        icon.rectTransform.Put(TextAnchor.MiddleLeft, 4, 0, 11, 11);
        var words = Text.Make(box.transform, "Text", text, TextAnchor.MiddleLeft, Theme.Ink);
        words.wrap = false;
        // Fonts of the player's system have higher lines than these.
        words.alignByGeometry = !words.font.Supports(text);
        words.rectTransform.Fill(19);
        // Only the box has the click handler, so what lies on top of it must let the pointer
        // through.
        paper.catchesPointer = icon.catchesPointer = words.catchesPointer = false;
        box.gameObject.AddComponent<ClickReport>().onClick = run;
        rows.Add(new Row(box, paper, icon, words));
    }

    private static void Show(Row row, string icon, bool isOn)
    {
        row.Icon.sprite = Resources.LoadSprite(isOn ? "UI/Tools" : "UI/ToolsDark", icon);
        row.Icon.SetNativeSize();
        row.Paper.color = isOn ? Theme.Paper : EditorLook.ShadeOf(Tab.Actions);
        row.Words.color = isOn ? Theme.Ink : Theme.Paper;
    }
}
