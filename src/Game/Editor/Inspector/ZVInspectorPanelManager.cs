using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>The inspector: it shows the panel of the selected event, and makes each panel when it is first needed.</summary>
public sealed class ZVInspectorPanelManager : ZVEditorBase
{
    private const string ClassPrefix = "InspectorPanel_";
    private const int IconSize = 16;
    private const int ToolWidth = 17;

    /// <summary>Types whose panels have a class of their own.</summary>
    private static readonly Dictionary<LevelEventType, Func<GameObject, LevelEventInfo, InspectorPanel>> ownPanels = new()
    {
        [LevelEventType.AddOneshotBeat] = Own<InspectorPanel_AddOneshotBeat>(),
        [LevelEventType.AdvanceText] = Own<InspectorPanel_AdvanceText>(),
        [LevelEventType.CallCustomMethod] = Own<InspectorPanel_CallCustomMethod>(),
        [LevelEventType.ChangePlayersRows] = Own<InspectorPanel_ChangePlayersRows>(),
        [LevelEventType.Comment] = Own<InspectorPanel_Comment>(),
        [LevelEventType.FloatingText] = Own<InspectorPanel_FloatingText>(),
        [LevelEventType.MakeRow] = Own<InspectorPanel_MakeRow>(),
        [LevelEventType.MakeSprite] = Own<InspectorPanel_MakeSprite>(),
    };

    private readonly List<InspectorPanel> inspectorPanels = [];
    private readonly Dictionary<LevelEventType, InspectorPanel> panelOf = [];
    private readonly Dictionary<Tab, SelectLevelEventPanel> eventListPanels = [];
    private readonly PlayReadout readout = new();
    private EditorChange pending = EditorChange.Everything;
    private string emptyPanelText = "";
    private Image titleGround = null!;
    private Image titleIcon = null!;
    private Text title = null!;
    private Text emptyInspectorLabel = null!;
    private Image expand = null!;
    private Image delete = null!;

    /// <summary>A panel that is shown in place of the selected event's.</summary>
    private InspectorPanel? page;

    public ScrollView scrollRect = null!;

    public RectTransform content => scrollRect.content;

    protected override int FrameEndOrder => 40;

    private static bool isTextUnfinished => EventSystem.selected?.GetComponent<InputField>() is { hasNews: true };
    private static bool isSliderUnfinished => EventSystem.selected?.GetComponent<SliderReport>() is { isAhead: true };

    public static ZVInspectorPanelManager Make(RectTransform parent) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Inspector", parent).Fill(top: EditorLook.FileStripHeight);
            return root.gameObject.AddComponent<ZVInspectorPanelManager>(m =>
            {
                m.titleGround = EditorLook.Block(root, "Title", Theme.Plum);
                m.titleGround.rectTransform.PutAcross(1, 0, EditorLook.TitleHeight);
                m.titleIcon = Image.Make(m.titleGround.transform, "Icon");
                m.titleIcon.rectTransform.Put(TextAnchor.MiddleLeft, 4, 0, IconSize, IconSize);
                m.title = Text.Make(m.titleGround.transform, "Text", "", TextAnchor.MiddleLeft, Theme.Paper);
                m.title.font = Fonts.Bold;
                m.title.wrap = false;
                m.title.shorten = true;
                m.expand = m.MakeTool("Expand", "down", 0, m.ToggleHeight);
                m.delete = m.MakeTool("Delete", "delete", 1, static () => model.events.DeleteEventClick());
                // A deletion selects the next event. Authors who delete several click fast, so the next click counts soon.
                m.delete.GetComponentInParent<ClickReport>()!.secondsUntilNextClick = AnswerDelay.SecondsUntilNext;
                m.scrollRect = UI.ScrollView(root, "Panels");
                ((RectTransform)m.scrollRect.transform).Fill(0, 2, 2, EditorLook.TitleHeight + 4);
                m.content.gameObject.AddComponent<VerticalLayoutGroup>(static list => list.padding = (3, 4, 0, 0));
                m.content.gameObject.AddComponent<SizeFitter>();
                m.emptyInspectorLabel = Text.Make(m.content, "Empty", "", TextAnchor.UpperLeft, Theme.Plum);
                m.emptyInspectorLabel.rectTransform.SetSize(Property.propertySize, 80);
            });
        });

    /// <summary>The panel for a type of events.</summary>
    public InspectorPanel Get(LevelEventType type)
    {
        if (panelOf.TryGetValue(type, out var panel))
            return panel;
        var info = LevelEventInfo.Of(type)!;
        panel = Make(
            info.name,
            root =>
                ownPanels.TryGetValue(type, out var make)
                    ? make(root, info)
                    : root.AddComponent<InspectorPanel>(p => p.levelEventInfo = info)
        );
        return panelOf[type] = panel;
    }

    /// <summary>The panel of a class of its own.</summary>
    public T Get<T>()
        where T : InspectorPanel, new()
    {
        if (inspectorPanels.Find(static panel => panel is T) is T known)
            return known;
        var name = typeof(T).Name.Replace(ClassPrefix, "");
        // Some types only name a panel: there are no events of them.
        return Enum.TryParse<LevelEventType>(name, out var type) && LevelEventInfo.Of(type) is not null
            ? (T)Get(type)
            : Make(name, static root => root.AddComponent<T>());
    }

    /// <summary>The panel that is shown, or null.</summary>
    public InspectorPanel? GetCurrent() => inspectorPanels.Find(static panel => panel.gameObject.activeSelf);

    public void HideAll()
    {
        foreach (var panel in inspectorPanels)
            panel.gameObject.SetActive(false);
        foreach (var list in eventListPanels.Values)
            list.gameObject.SetActive(false);
        emptyInspectorLabel.gameObject.SetActive(false);
    }

    /// <summary>Shows what fits the selection: the event's panel, the choice of a type, what several events share, or a text.</summary>
    public void UpdateUI()
    {
        var selection = model.selection;
        if (selection.selectedControls.Count == 0)
            ShowBlankPanel(ZVString.Get("editor.noEventSelected"));
        else if (selection.selectedControl is not { } block)
            ShowBulkPanel();
        else if (block.isBase)
            ShowEventList(block.tab);
        else
            ShowEvent(block);
    }

    /// <summary>Shows a text, below it how the play goes, and the name of the level's file.</summary>
    public void ShowBlankPanel(string text)
    {
        HideAll();
        emptyPanelText = text;
        emptyInspectorLabel.gameObject.SetActive(true);
        UpdateBlankPanel(onlyIfVisible: false);
        var file = Path.GetFileName(editor.openedFilePath);
        ShowTitle(file == "" ? editor.files.levelName : file, null, model.place.tab);
    }

    public void UpdateBlankPanel(bool onlyIfVisible)
    {
        if (onlyIfVisible && !emptyInspectorLabel.gameObject.activeSelf)
            return;
        emptyInspectorLabel.text = emptyPanelText + PlayReadout.GetEmptyPanelStrings(game);
        emptyInspectorLabel.rectTransform.SetSize(height: emptyInspectorLabel.preferredHeight);
    }

    /// <summary>Shows a panel in place of that of the selected event.</summary>
    /// <param name="panel">One of this inspector's.</param>
    /// <param name="heading">The title above it.</param>
    /// <param name="tab">The tab whose colour the title has.</param>
    /// <param name="keepSelection">The panel is about the selected event.</param>
    public void ShowPanel(InspectorPanel panel, string heading, Tab tab, bool keepSelection = false)
    {
        if (!keepSelection)
        {
            model.selection.DeselectAllEventControls(sound: false);
            pending &= ~EditorChange.Selection;
        }
        HideAll();
        page = panel;
        BeginAtTop();
        ShowTitle(heading, Resources.FindSprite("UI/Blocks/" + panel.name), tab);
        panel.gameObject.SetActive(true);
    }

    /// <summary>Lists the types of the Actions tab, to show or hide their events.</summary>
    public void ShowFilter()
    {
        model.selection.DeselectAllEventControls(sound: false);
        pending &= ~EditorChange.Selection;
        page = null;
        ShowEventList(Tab.Actions, filterMode: true);
    }

    /// <summary>Shows the selected event again, or that there is none.</summary>
    public void ClosePanel()
    {
        page = null;
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        model.document.changed += change => pending |= change;
        // If an undo leaves no event selected, the panel of a row or decoration stays open and shows its old values.
        model.history.returned += _ =>
        {
            if (model.selection.selectedControls.Count == 0)
                pending &= ~EditorChange.Selection;
        };
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (game is { commentShown: null } played)
            played.commentShown = ShowComment;
        if (readout.HasChanged(game))
            UpdateBlankPanel(onlyIfVisible: true);
        var change = pending;
        // Filling the panel would replace what the author is typing, so it waits until that is finished.
        if (change == EditorChange.None || isTextUnfinished && (change & (EditorChange.Selection | EditorChange.Level)) == 0)
            return;
        // The same is true of a slider, when a key moves the playhead or shows another tab during the drag.
        if (isSliderUnfinished && (change & ~(EditorChange.Place | EditorChange.Step)) == 0)
            return;
        pending = EditorChange.None;
        if (page is not null)
        {
            if (!page.Follow(change))
                ClosePanel();
        }
        else if (
            (change & (EditorChange.Selection | EditorChange.Place | EditorChange.Rows | EditorChange.Sprites | EditorChange.Level)) != 0
        )
            UpdateUI();
        else if ((change & EditorChange.Blocks) != 0 && GetCurrent() is { currentLevelEvent: { } shown } panel)
            panel.UpdateUI(shown);
        // After an undo, a field with the caret holds another value than when the author clicked into it.
        if (EventSystem.selected?.GetComponent<InputField>() is { } field && field.GetComponentInParent<ZVInspectorPanelManager>() == this)
            field.StartAnew();
    }

    private Image MakeTool(string toolName, string icon, int place, Action run)
    {
        // The area that takes clicks is larger than the icon, which would be hard to hit.
        var area = EditorLook.Block(titleGround.transform, toolName, Color.clear);
        area.rectTransform.Put(TextAnchor.MiddleRight, -2 - place * ToolWidth, 0, ToolWidth, EditorLook.TitleHeight);
        area.gameObject.AddComponent<ClickReport>().onClick = run;
        var tool = Image.Make(area.transform, "Icon", Resources.LoadSprite("UI/ToolsDark", icon));
        tool.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, tool.sprite!.width, tool.sprite.height);
        tool.catchesPointer = false;
        return tool;
    }

    internal void ToggleHeight()
    {
        editor.ToggleExpandLeftPanel();
        expand.sprite = Resources.LoadSprite("UI/ToolsDark", editor.leftPanelIsExpanded ? "up" : "down");
    }

    private void ShowComment(LevelEvent_Comment comment)
    {
        // A comment that shows itself replaces the panel. While the author is changing something, it isn't shown.
        var isBusy =
            editor.isTyping && editor.selectedControl is not { isBase: true }
            || editor.popups.hasOpen
            || editor.tempoFinder is { takesKeys: true }
            || Input.GetMouseButton(0);
        if (editor.commentPlaybackEnabled && !isBusy)
            Get<InspectorPanel_CommentShow>().Show(comment);
    }

    private static Func<GameObject, LevelEventInfo, InspectorPanel> Own<T>()
        where T : InspectorPanel, new() => static (root, info) => root.AddComponent<T>(p => p.levelEventInfo = info);

    private T Make<T>(string panelName, Func<GameObject, T> add)
        where T : InspectorPanel
    {
        var panel = GameObject.Assemble(() =>
        {
            var root = RectTransform.Make(panelName, content);
            root.SetSize(Property.propertySize);
            return add(root.gameObject);
        });
        panel.gameObject.SetActive(false);
        inspectorPanels.Add(panel);
        return panel;
    }

    /// <summary>Hides all panels before this one is shown. If it was hidden, it begins at its top, otherwise it stays scrolled as it is.</summary>
    private void HideOthers(GameObject panel)
    {
        if (!panel.activeSelf)
            BeginAtTop();
        HideAll();
    }

    private void BeginAtTop() => scrollRect.verticalNormalizedPosition = 1;

    private void ShowBulkPanel()
    {
        var panel = Get<BulkSelectPanel>();
        if (!panel.gameObject.activeSelf)
            HideOthers(panel.gameObject);
        panel.Initialize();
        ShowTitle(
            ZVString.Get("editor.eventCount").Replace("[amount]", $"{model.selection.selectedControls.Count}"),
            null,
            model.place.tab
        );
    }

    private void ShowEvent(LevelEventControl_Base block)
    {
        var panel = Get(block.levelEvent.type);
        if (!panel.gameObject.activeSelf || panel.currentEventControl != block)
        {
            HideAll();
            BeginAtTop();
        }
        ShowTitle(
            ZVString.Get(InspectorPanel.EditorKey + block.levelEvent.name),
            Resources.FindSprite("UI/Blocks/" + block.levelEvent.name),
            block.tab
        );
        panel.Show(block);
    }

    private void ShowEventList(Tab tab, bool filterMode = false)
    {
        if (!eventListPanels.TryGetValue(tab, out var list))
        {
            eventListPanels[tab] = list = SelectLevelEventPanel.Make(content, tab);
            list.gameObject.SetActive(false);
        }
        HideOthers(list.gameObject);
        list.filterMode = filterMode;
        list.gameObject.SetActive(true);
        list.UpdateUI();
        ShowTitle(ZVString.Get("editor.events"), null, tab);
    }

    internal void ShowTitle(string text, Sprite? icon, Tab tab)
    {
        var canDelete = page is null && model.selection.selectedControls.Count > 0;
        delete.transform.parent!.gameObject.SetActive(canDelete);
        title.text = text;
        title.rectTransform.Fill(icon is null ? 6 : 25, right: (canDelete ? 2 : 1) * ToolWidth + 2);
        titleIcon.gameObject.SetActive(icon is not null);
        titleIcon.sprite = icon;
        titleGround.color = EditorLook.ColorOf(tab);
    }
}
