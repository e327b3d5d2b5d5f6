namespace Zomvara;

/// <summary>One line of a page: an entry, its name, and its value if it has one.</summary>
public sealed class PauseRow
{
    private const float LabelX = 8;
    private const float IconX = 6;
    private const float IconY = 6;
    private const float SpaceForArrow = 12;
    private const float LineMargin = 4;
    private static readonly Color lineColor = Color.Rgb(0xf3cfa8);

    public readonly PauseMenuContentData entry;
    public readonly RectTransform rect;
    public readonly Text? label;
    public readonly PauseModeContentArrows? arrows;
    private readonly Image? line;
    private readonly float width;
    private bool? isSelected;

    /// <summary>The row of tabs, which the page draws itself.</summary>
    public PauseRow(PauseMenuContentData entry, RectTransform tabs)
    {
        this.entry = entry;
        rect = tabs;
    }

    public PauseRow(PauseMenuMode page, PauseMenuContentData entry, Transform parent)
    {
        this.entry = entry;
        width = page.modeWidth;
        rect = RectTransform.Make(entry.name.ToString(), parent).Put(TextAnchor.UpperLeft, 0, 0, width, PauseMenuMode.ContentHeight);
        line = MenuStage.Picture(rect, "Line", null, LineMargin, PauseMenuMode.ContentHeight - 1);
        line.rectTransform.SetSize(width - 2 * LineMargin, PauseMenuMode.SeparatorHeight);
        line.color = lineColor;
        if (entry.icon is { } icon)
            MenuStage.Picture(rect, "Icon", icon, IconX, IconY);
        label = Text.Make(rect, "Label", "", TextAnchor.UpperLeft, Theme.Ink);
        if (entry.valueType == PauseContentValueType.ModeChanger)
        {
            var arrow = Text.Make(rect, "Arrow", "▶", TextAnchor.UpperRight, Theme.Red);
            arrow.rectTransform.Put(TextAnchor.UpperRight, -5, -4, 10, 13);
        }
        // The whole row can be clicked, so it needs something for the pointer to hit.
        var surface = rect.gameObject.AddComponent<Image>(i => i.color = Color.clear);
        rect.gameObject.AddComponent<Button>(b =>
        {
            b.targetGraphic = surface;
            b.canBeSelected = false;
            b.onClick = () => page.parentPauseMenu.Click(entry.name);
        });
        if (entry.valueType is not (PauseContentValueType.None or PauseContentValueType.ModeChanger))
            arrows = PauseModeContentArrows.Make(rect, width);
    }

    public bool isShown => rect.gameObject.activeSelf;

    public void Localize(bool selected)
    {
        if (label is null)
            return;
        label.text = ZVString.Get("pauseMenu." + entry.name);
        isSelected = null;
        ShowSelected(selected);
    }

    /// <summary>The selected row has bold letters, and shows in which directions its value can change.</summary>
    public void ShowSelected(bool selected)
    {
        if (label is null || isSelected == selected)
            return;
        isSelected = selected;
        var left = entry.icon is null ? LabelX : entry.iconSize + 6;
        var right = arrows is null ? width - SpaceForArrow : width - PauseModeContentArrows.Width;
        if (entry.valueType == PauseContentValueType.None)
            right = width;
        PauseWords.Put(label, left, right - left, selected);
        // A name in two lines leaves more space for the value than the same name in one line.
        var labelWidth = label.wrap ? MathF.Ceiling(label.layout.size.X) : label.preferredWidth;
        arrows?.ShowSelected(selected, left + MathF.Min(labelWidth, right - left));
    }

    public void ShowLine(bool show) => line?.gameObject.SetActive(show);
}
