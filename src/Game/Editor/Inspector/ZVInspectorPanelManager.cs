using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>The inspector: it shows the panel of the selected event, and makes each panel when it is first needed.</summary>
public sealed class ZVInspectorPanelManager : ZVEditorBase
{
    private const int IconSize = 16;

    /// <summary>Types whose panels have a class of their own.</summary>
    private static readonly Dictionary<LevelEventType, Func<GameObject, LevelEventInfo, InspectorPanel>> ownPanels = [];

    private readonly Dictionary<LevelEventType, InspectorPanel> inspectorPanels = [];
    private readonly Dictionary<Tab, SelectLevelEventPanel> eventListPanels = [];
    private EditorChange pending = EditorChange.Everything;
    private Image titleGround = null!;
    private Image titleIcon = null!;
    private Text title = null!;
    private Text emptyInspectorLabel = null!;

    public ScrollView scrollRect = null!;

    public RectTransform content => scrollRect.content;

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
                m.title.rectTransform.Fill(25);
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
        if (inspectorPanels.TryGetValue(type, out var panel))
            return panel;
        var info = LevelEventInfo.Of(type)!;
        return inspectorPanels[type] = GameObject.Assemble(() =>
        {
            var root = RectTransform.Make(info.name, content);
            root.SetSize(Property.propertySize);
            return ownPanels.TryGetValue(type, out var make)
                ? make(root.gameObject, info)
                : root.gameObject.AddComponent<InspectorPanel>(p => p.levelEventInfo = info);
        });
    }

    /// <summary>The panel that is shown, or null.</summary>
    public InspectorPanel? GetCurrent() => inspectorPanels.Values.FirstOrDefault(static panel => panel.gameObject.activeSelf);

    public void HideAll()
    {
        foreach (var panel in inspectorPanels.Values)
            panel.gameObject.SetActive(false);
        foreach (var list in eventListPanels.Values)
            list.gameObject.SetActive(false);
        emptyInspectorLabel.gameObject.SetActive(false);
    }

    /// <summary>Shows what fits the selection: the event's panel, the choice of a type, or a text.</summary>
    public void UpdateUI()
    {
        var selection = model.selection;
        if (selection.selectedControl is not { } block)
            ShowBlankPanel(
                selection.selectedControls.Count == 0
                    ? ZVString.Get("editor.noEventSelected")
                    : ZVString.Get("editor.eventCount").Replace("[amount]", $"{selection.selectedControls.Count}")
            );
        else if (block.isBase)
            ShowEventList(block.tab);
        else
            ShowEvent(block);
    }

    public void ShowBlankPanel(string text)
    {
        HideAll();
        emptyInspectorLabel.text = text;
        emptyInspectorLabel.gameObject.SetActive(true);
        ShowTitle(ZVString.Get("editor.events"), null, model.place.tab);
    }

    private void ShowEvent(LevelEventControl_Base block)
    {
        var panel = Get(block.levelEvent.type);
        if (!panel.gameObject.activeSelf || panel.currentEventControl != block)
        {
            HideAll();
            scrollRect.verticalNormalizedPosition = 1;
        }
        ShowTitle(
            ZVString.Get(InspectorPanel.EditorKey + block.levelEvent.name),
            Resources.FindSprite("UI/Blocks/" + block.levelEvent.name),
            block.tab
        );
        panel.Show(block);
    }

    private void ShowEventList(Tab tab)
    {
        HideAll();
        if (!eventListPanels.TryGetValue(tab, out var list))
            eventListPanels[tab] = list = SelectLevelEventPanel.Make(content, tab);
        list.gameObject.SetActive(true);
        ShowTitle(ZVString.Get("editor.events"), null, tab);
    }

    private void ShowTitle(string text, Sprite? icon, Tab tab)
    {
        title.text = text;
        title.rectTransform.Fill(icon is null ? 6 : 25);
        titleIcon.gameObject.SetActive(icon is not null);
        titleIcon.sprite = icon;
        titleGround.color = EditorLook.ColorOf(tab);
    }

    protected override int FrameEndOrder => 40;

    protected override void OnStart()
    {
        base.OnStart();
        model.document.changed += change => pending |= change;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var change = pending;
        pending = EditorChange.None;
        if ((change & (EditorChange.Selection | EditorChange.Place | EditorChange.Rows | EditorChange.Sprites | EditorChange.Level)) != 0)
            UpdateUI();
        else if (
            (change & EditorChange.Blocks) != 0
            && !editor.userIsEditingAnInputField
            && GetCurrent() is { currentLevelEvent: { } shown } panel
        )
            panel.UpdateUI(shown);
    }
}
