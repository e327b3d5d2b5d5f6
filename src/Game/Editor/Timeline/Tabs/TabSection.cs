using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>A tab of the timeline: its button, and the panel beside the lines that says what they are.</summary>
public abstract class TabSection : ZVEditorBase
{
    protected const int LineHeight = TimelineGrid.DefaultCellSize;
    private const int ButtonHeight = 30;
    private const int Sunk = 3;
    private const int ToolsX = 25;
    private const int ToolDistance = 12;
    private const float MoveSeconds = 0.1f;

    private RectTransform tabRT = null!;
    private Image ground = null!;
    private EditorChange pending = EditorChange.Everything;
    private (int Cell, float Scrolled, int Height) shownLines;

    /// <summary>Holds what stands beside the lines.</summary>
    protected RectTransform lines = null!;

    /// <summary>The panel beside the timeline.</summary>
    public RectTransform tabPanel = null!;

    public abstract Tab tab { get; }

    public RectTransform button => tabRT;
    public int pageIndex => model.place.PageOf(tab);
    public Color color => EditorLook.ColorOf(tab);
    public string DefaultControlName => BlockKinds.DefaultControlName(tab);

    /// <summary>What changes the panel beside the timeline.</summary>
    protected virtual EditorChange shownChanges => EditorChange.None;

    public static T Make<T>(RectTransform strip, RectTransform panels)
        where T : TabSection, new() =>
        GameObject.Assemble(() =>
        {
            var panel = RectTransform.Make(typeof(T).Name, panels).Fill();
            return panel.gameObject.AddComponent<T>(section => section.Build(strip, panel));
        });

    public void Show(bool animated) => SetVisible(true, animated);

    public void Hide(bool animated) => SetVisible(false, animated);

    public void SetVisible(bool visible, bool animated)
    {
        tabPanel.gameObject.SetActive(visible);
        Tweens.Kill(tabRT);
        var y = visible ? 0 : -Sunk;
        if (animated)
            tabRT.TweenAnchoredY(y, MoveSeconds, new() { unscaled = true, id = GC.NoKillOnReload });
        else
            tabRT.anchoredY = y;
        ground.color = visible ? color : EditorLook.ShadeOf(tab);
        if (visible)
            UpdateUI();
    }

    public void ShowButton(bool on) => tabRT.gameObject.SetActive(on);

    /// <summary>Shows another page and selects its first line. It is an undo step.</summary>
    public void ChangePage(int index)
    {
        if (index == pageIndex && model.place.tab == tab)
            return;
        model.ShowPage(tab, index);
        UpdateUI();
        SelectFirst();
    }

    /// <summary>Draws the panel beside the timeline again.</summary>
    public virtual void UpdateUI() { }

    /// <summary>Selects what the first line of the page stands for.</summary>
    protected virtual void SelectFirst() { }

    /// <summary>Shows live pictures beside the lines. Runs in each frame while the tab is open.</summary>
    protected virtual void ShowPictures() { }

    /// <summary>Adds what the panel has besides its ground.</summary>
    protected virtual void BuildPanel() { }

    protected static Text Heading(Transform parent, string key)
    {
        var words = ZVString.Get(key);
        var capitals = words.ToUpperInvariant();
        // The small letters have no accents.
        var needsAccents = !Fonts.Small.Supports(capitals) && Fonts.Plain.Supports(words);
        var heading = Text.Make(parent, "Heading", needsAccents ? words : capitals, TextAnchor.MiddleLeft, Theme.Paper);
        heading.font = needsAccents ? Fonts.Plain : Fonts.Small;
        heading.alignByGeometry = !heading.font.Supports(heading.text);
        // Letters of some languages are higher.
        heading.rectTransform.Put(TextAnchor.UpperLeft, 3, -1, EditorLook.SidePanelWidth - 6, EditorLook.RulerHeight);
        return heading;
    }

    /// <summary>Buttons that move and delete what is selected among the lines, beside the heading. What is selected on another page stays.</summary>
    protected void MakeLineTools(Action<VerticalDirection, bool> move, Action delete)
    {
        Make(0, "up", button => move(VerticalDirection.Up, button == 1));
        Make(1, "down", button => move(VerticalDirection.Down, button == 1));
        Make(2, "delete", _ => delete());

        void Make(int place, string icon, Action<int> run)
        {
            var image = Image.Make(tabPanel, icon, Resources.LoadSprite("UI/ToolsDark", icon));
            image.rectTransform.Put(TextAnchor.UpperLeft, ToolsX + place * ToolDistance, -1, image.sprite!.width, image.sprite.height);
            image.gameObject.AddComponent<ClickReport>().onAnyClick = button =>
            {
                if (Timeline.selectedLine >= 0)
                    run(button);
            };
        }
    }

    /// <summary>The buttons for the four rooms, of which the tab shows one.</summary>
    protected void MakePageButtons()
    {
        var group = tabPanel.gameObject.AddComponent<ToggleGroup>();
        for (var i = 0; i < ZVEditorConstants.RoomCount; i++)
        {
            var page = i;
            var button = UI.ToolToggle(tabPanel, $"{i + 1}", group);
            button.SetSilently(i == 0);
            button.rectTransform.Put(TextAnchor.UpperLeft, 1, -EditorLook.RulerHeight - i * LineHeight, 18, LineHeight);
            InspectorPanel.RegisterToggle(button, (_, _, _) => ChangePage(page), null, "");
        }
    }

    protected void ShowPageButton() => tabPanel.GetComponent<ToggleGroup>()!.toggles[pageIndex].SetSilently(true);

    /// <summary>After the timeline, which may have scrolled.</summary>
    protected override int FrameEndOrder => 51;

    protected override void OnStart()
    {
        base.OnStart();
        model.document.changed += change => pending |= change;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (model.place.tab != tab)
            return;
        var grid = model.grid;
        var lines = (grid.cellHeight, grid.scrollY, grid.height);
        if (lines != shownLines || (pending & (shownChanges | EditorChange.Level)) != 0)
            UpdateUI();
        shownLines = lines;
        pending = EditorChange.None;
        ShowPictures();
    }

    private void Build(RectTransform strip, RectTransform panel)
    {
        tabPanel = panel;
        EditorLook.Block(panel, "Ground", color).rectTransform.Fill();
        panel.gameObject.AddComponent<SpritesListScroll>();
        lines = RectTransform.Make("Lines", panel).Fill(top: EditorLook.RulerHeight);
        lines.gameObject.AddComponent<ClipRect>();
        BuildPanel();
        var outline = EditorLook.Block(strip, "Tab_" + tab, Theme.Ink);
        tabRT = outline.rectTransform;
        tabRT.Put(TextAnchor.UpperLeft, 1 + (int)tab * EditorLook.TabWidth, -Sunk, EditorLook.TabWidth, ButtonHeight);
        ground = EditorLook.Block(tabRT, "Ground", color);
        ground.rectTransform.Fill(1, 0, 1, 1);
        ground.catchesPointer = false;
        var icon = Image.Make(tabRT, "Icon", Resources.FindSprite("UI/Tabs/" + tab));
        icon.catchesPointer = false;
        icon.rectTransform.Put(TextAnchor.UpperCenter, 0, -4, icon.sprite!.width, icon.sprite.height);
        var report = outline.gameObject.AddComponent<ClickReport>();
        report.onClick = () => editor.ShowTabSection(tab, playSound: true);
        // The first click on a tab shows its panel. A second one would fold it away.
        report.secondsUntilNextClick = EventSystem.DoubleClickSeconds;
        ToolHint.Add(outline.gameObject, "tab" + tab, $"{(int)tab + 1}");
    }
}
