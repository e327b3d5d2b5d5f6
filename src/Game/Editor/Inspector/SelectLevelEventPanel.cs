/*
 * Builds the list of event types for one tab and acts on the type that is clicked or whose key is
 * pressed. Make sets the tab and runs Build, which creates the controls once; UpdateUI then picks
 * and places what is offered, and has to run again when filterMode, the category or the grid
 * setting changes. Clicks and the keys found in OnFrame both end in Choose, which sets a type or,
 * in filter mode, changes model.filter. The inspector keeps one panel per tab and uses that of
 * Actions in both modes, so UpdateUI sets whatever differs between them.
 */
using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>
/// Lists the types of events of a tab. The chosen one takes the place that the author has marked on the timeline. As the filter of the Actions
/// tab, it shows and hides the events of each type instead.
/// </summary>
public sealed class SelectLevelEventPanel : ZVEditorBase
{
    /// <summary>
    /// The step from one line or grid column to the next. With buttons of 18 it leaves a gap of 2.
    /// </summary>
    private const int YSeparation = 20;
    private const int ButtonHeight = 18;
    private const int ToggleWidth = 18;
    private const int IconSize = 16;

    /// <summary>The filter shows the icons of so few types. It only says that there are more.</summary>
    private const int MostIcons = 4;

    /// <summary>While one of these is held down, keys choose nothing. The right Control key is none of them.</summary>
    private static readonly Key[] otherKeys = [Key.LeftControl, Key.RightAlt, Key.LeftAlt, Key.RightCommand, Key.LeftCommand];

    /// <summary>
    /// A tab without an entry gets neither the drop-down nor the grid button, and its category
    /// stays All. The order here is the order in the drop-down, whose index is looked up in the
    /// same array.
    /// </summary>
    private static readonly Dictionary<Tab, EventCategory[]> categoriesForTab = new()
    {
        [Tab.Actions] =
        [
            EventCategory.All,
            EventCategory.Gameplay,
            EventCategory.Environment,
            EventCategory.RowFX,
            EventCategory.CamFX,
            EventCategory.VisualFX,
            EventCategory.Text,
            EventCategory.Utility,
        ],
        [Tab.Song] = [EventCategory.All, EventCategory.Song, EventCategory.Gameplay, EventCategory.Sounds],
    };

    private Dropdown? categorySelect;
    private Button? gridViewToggle;
    private Text gridViewLabel = null!;
    private bool isGrid;
    private RectTransform filterLine = null!;
    private Button selectToggle = null!;
    private Text showText = null!;
    private readonly List<Image> showIcons = [];
    private Button roomSelect = null!;

    /// <summary>The types in the order of the tab, also those that aren't shown.</summary>
    public readonly List<SelectLevelEventButton> events = [];
    public Tab willDisplayLevelEventsFromTab;
    public EventCategory currentCategory = EventCategory.All;

    /// <summary>The buttons show and hide events, and don't choose a type.</summary>
    public bool filterMode;

    /// <summary>Shows only the icons. The Actions and the Song tab remember it.</summary>
    public bool GridView
    {
        get => isGrid;
        set
        {
            isGrid = value;
            // The button that sets this exists only on tabs in categoriesForTab, so from there the
            // other case is the Song tab.
            if (willDisplayLevelEventsFromTab == Tab.Actions)
                Persistence.SetLevelEditorCollapseActionEventList(value);
            else
                Persistence.SetLevelEditorCollapseSoundEventList(value);
            UpdateUI();
        }
    }

    private RectTransform rectTransform => (RectTransform)transform;

    public static SelectLevelEventPanel Make(Transform parent, Tab tab) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Events_" + tab, parent);
            root.SetSize(Property.propertySize);
            return root.gameObject.AddComponent<SelectLevelEventPanel>(p =>
            {
                // Build reads the tab, so it must be set first. Build places no type buttons: the
                // caller sets filterMode and then calls UpdateUI.
                p.willDisplayLevelEventsFromTab = tab;
                p.Build();
            });
        });

    /// <summary>Places what is offered now, below one another or in a grid.</summary>
    public void UpdateUI()
    {
        UpdateGridViewToggle();
        // From here y is the height used so far, counted downwards; positions are given as -y. The
        // drop-down and the grid button share the first line if the tab has them.
        var y = categorySelect is null ? 0 : YSeparation;
        filterLine.gameObject.SetActive(filterMode);
        if (filterMode)
            y += ShowFilter(y);
        // Icons alone don't say what they are, so the grid has a line above it for the name of the
        // type under the pointer. The list needs no such line, and y stays as it is.
        gridViewLabel.gameObject.SetActive(isGrid);
        gridViewLabel.rectTransform.Put(TextAnchor.UpperLeft, 0, -y, Property.propertySize, ButtonHeight);
        if (isGrid)
            y += YSeparation;
        // The last column needs no gap after it, hence the 2: (154 + 2) / 20 gives 7 columns, and
        // the seventh ends at 6 * 20 + 18 = 138.
        const int Columns = (Property.propertySize + 2) / YSeparation;
        var shown = 0;
        foreach (var button in events)
        {
            var isOffered = IsOffered(button);
            button.gameObject.SetActive(isOffered);
            if (!isOffered)
                continue;
            button.SetGridMode(isGrid);
            // Outside filter mode each offered button is set back to full strength, because the
            // same button may have been pale in the filter.
            button.ShowAsSelected(!filterMode || model.filter.ActionTypeIsVisible(button.type));
            var (column, line) = isGrid ? (shown % Columns, shown / Columns) : (0, shown);
            var width = isGrid ? ButtonHeight : Property.propertySize;
            button.rectTransform.Put(TextAnchor.UpperLeft, column * YSeparation, -y - line * YSeparation, width, ButtonHeight);
            shown++;
        }
        // Rounds up, so a partly filled line counts: 8 buttons in 7 columns make 2 lines, and none
        // make 0.
        var lines = isGrid ? (shown + Columns - 1) / Columns : shown;
        rectTransform.SetSize(height: y + lines * YSeparation);
    }

    public void UpdateGridViewToggle()
    {
        if (gridViewToggle?.words is Image icon)
            icon.sprite = Resources.LoadSprite("UI/Tools", isGrid ? "grid" : "list");
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // While no type is chosen, the same keys are commands of the editor.
        if (filterMode || !Input.anyKeyDown || !editor.takesCommands)
            return;
        // Screen keyboards press and release a whole combination within one frame.
        if (editor.commands.isGlobalPressed || Array.Exists(otherKeys, static key => Input.GetKey(key) || Input.GetKeyUp(key)))
            return;
        // Searches the buttons of other categories too, so a key works while the drop-down hides
        // its type. Shift must match exactly. Only the first match counts: if it can't be chosen,
        // nothing happens.
        var pressed = events.Find(static button => Input.GetKeyDown(button.keys.key) && button.keys.shift == Input.shift);
        if (pressed is null || !CanBeChosen(pressed))
            return;
        Choose(pressed.type);
        editor.commands.NoteChoice(pressed.keys.key);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Choose and SelectAll change the filter without redrawing the list; that happens here. A
        // hidden panel can skip it, since the inspector calls UpdateUI whenever it shows the list.
        model.document.changed += change =>
        {
            if (filterMode && gameObject.activeInHierarchy && (change & EditorChange.Filter) != 0)
                UpdateUI();
        };
    }

    private void Build()
    {
        var tab = willDisplayLevelEventsFromTab;
        if (categoriesForTab.TryGetValue(tab, out var categories))
        {
            categorySelect = UI.Dropdown(transform, "Categories", categories.Select(ZVString.GetEnumValue));
            categorySelect.rectTransform.Put(TextAnchor.UpperLeft, 0, -1, Property.propertySize - ToggleWidth - 2, UI.FieldHeight);
            categorySelect.onValueChanged = place =>
            {
                LevelEditorPlaySound("sndListClick", MixerPath.LevelEditorInspectorPanel);
                currentCategory = categories[place];
                UpdateUI();
            };
            // Sets the field and not GridView, whose setter would save the value again and call
            // UpdateUI before the label and the filter line exist.
            isGrid =
                tab == Tab.Actions
                    ? Persistence.GetLevelEditorCollapseActionEventList()
                    : Persistence.GetLevelEditorCollapseSoundEventList();
            gridViewToggle = UI.ToolButton(transform, "GridView", Resources.LoadSprite("UI/Tools", "list"), () => GridView = !GridView);
            gridViewToggle.rectTransform.Put(TextAnchor.UpperRight, 0, 0, ToggleWidth, ButtonHeight);
            gridViewToggle.canBeSelected = false;
        }
        gridViewLabel = Text.Make(transform, "Name", "", TextAnchor.MiddleLeft, Theme.Plum);
        BuildFilterLine();
        var types = ZVEditorConstants.levelEventTabs[tab];
        // The index i also finds the key of the type, so the keys must be in the order of
        // levelEventTabs. Types that are skipped still use up their index.
        for (var i = 0; i < types.Count; i++)
        {
            var type = types[i];
            if (ZVEditorConstants.hiddenEvents[tab].Contains(type) || LevelEventInfo.Of(type) is null)
                continue;
            var button = SelectLevelEventButton.Make(transform, type, ZVEditorConstants.eventKeyCodes[tab][i], EditorLook.ShadeOf(tab));
            button.isAdvanced = ZVEditorConstants.advancedEvents[tab].Contains(type);
            button.button.onClick = () => Choose(type);
            // Set in list mode too, where the label is hidden. An empty name clears it when the
            // pointer leaves.
            button.onPointed = name => gridViewLabel.text = name;
            events.Add(button);
        }
    }

    /// <summary>
    /// All is tested first and needs no entry in eventCategories.
    /// </summary>
    private bool IsOffered(SelectLevelEventButton button) =>
        (currentCategory == EventCategory.All || ZVEditorConstants.eventCategories[currentCategory].Contains(button.type))
        && CanBeChosen(button);

    /// <summary>On the Rows tab, only what the marked row can play is offered. The advanced features lift all limits.</summary>
    private static bool CanBeChosen(SelectLevelEventButton button)
    {
        if (ZVBase.isAdvanced)
            return true;
        // A base block is one whose type is still to be chosen. Without one on the Rows tab, or if
        // its row number has no row, row is null and only the advanced types are held back.
        var isForRow = model.selection.selectedControl is { isBase: true, tab: Tab.Rows };
        var row = isForRow ? model.document.rowsData.ElementAtOrDefault(model.selection.selectedControl!.levelEvent.row) : null;
        return !button.isAdvanced && (row is null || RowEdits.Suits(LevelEventInfo.Of(button.type), row.rowType));
    }

    private void BuildFilterLine()
    {
        filterLine = RectTransform.Make("Filter", transform);
        selectToggle = UI.ToolButton(filterLine, "All", SelectAll);
        selectToggle.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, 76, ButtonHeight);
        showText = Text.Make(filterLine, "Shown", "", TextAnchor.MiddleLeft, Theme.Plum);
        showText.rectTransform.Put(TextAnchor.UpperLeft, 80, 0, Property.propertySize - 80, ButtonHeight);
        // The icons share their place with the text: they begin at 80, 98, 116 and 134, and the
        // last ends at 150 of 154.
        for (var i = 0; i < MostIcons; i++)
        {
            var icon = Image.Make(filterLine, "Icon");
            icon.rectTransform.Put(TextAnchor.UpperLeft, 80 + i * (IconSize + 2), -1, IconSize, IconSize);
            showIcons.Add(icon);
        }
        roomSelect = UI.ToolButton(filterLine, "Rooms", ShowRoomsSelectionPopup);
        roomSelect.rectTransform.Put(TextAnchor.UpperLeft, 0, -YSeparation, Property.propertySize, ButtonHeight);
    }

    /// <summary>Lets the author choose the rooms whose events are shown.</summary>
    private void ShowRoomsSelectionPopup() =>
        editor.popups.Get<RoomsSelectionPopup>().Show(roomSelect.rectTransform, model.filter.rooms, usage: null, model.filter.ShowRooms);

    /// <summary>Says what the filter shows now. Returns the height of that.</summary>
    private int ShowFilter(int y)
    {
        // Counts the listed types of each category, not just those the drop-down offers now.
        var shown = events.FindAll(static button => model.filter.ActionTypeIsVisible(button.type));
        ((Text)selectToggle.words!).text = ZVString.Get(shown.Count < events.Count ? "editor.selectAll" : "editor.selectNone");
        // The order of the cases matters. With 30 types, 30 shown gives the text for all, 5 to 29
        // the one for many and 0 the one for none; 1 to 4 leave it empty for the icons.
        showText.text =
            shown.Count == events.Count ? ZVString.Get("editor.showAll")
            : shown.Count > MostIcons ? ZVString.Get("editor.showMany")
            : shown.Count == 0 ? ZVString.Get("editor.showNone")
            : "";
        for (var i = 0; i < MostIcons; i++)
        {
            showIcons[i].gameObject.SetActive(shown.Count <= MostIcons && i < shown.Count);
            // An icon is active only if i is below shown.Count, so this test also keeps the index
            // in range.
            if (showIcons[i].gameObject.activeSelf)
                showIcons[i].sprite = Resources.FindSprite("UI/Blocks/" + shown[i].type);
        }
        var hasRooms = model.document.eventControls_rooms.Count > 0;
        roomSelect.gameObject.SetActive(hasRooms);
        ((Text)roomSelect.words!).text =
            $"{ZVString.Get("editor.rooms")}{ZVString.colon}{string.Join("  ", model.filter.rooms.Select(RoomChoices.SignOf))}";
        // The room button is on a second line, which is only counted when the level has events in
        // rooms: 40 instead of 20. UpdateUI moves the rest down by this height.
        var height = hasRooms ? 2 * YSeparation : YSeparation;
        filterLine.Put(TextAnchor.UpperLeft, 0, -y, Property.propertySize, height);
        return height;
    }

    /// <summary>Shows all types, or hides them if all are shown. Levels can have some that aren't listed.</summary>
    private void SelectAll()
    {
        LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditorInspectorPanel);
        // The buttons decide, but the whole tab is changed, with the types that have no button.
        // One hidden type among the buttons is enough to show them all, which agrees with the text
        // on the button.
        model.filter.ShowTypes(
            ZVEditorConstants.levelEventTabs[willDisplayLevelEventsFromTab],
            events.Exists(static button => !model.filter.ActionTypeIsVisible(button.type))
        );
    }

    /// <summary>
    /// Doesn't check whether the type is allowed: OnFrame does so for keys, and buttons that aren't
    /// offered are inactive.
    /// </summary>
    private void Choose(LevelEventType type)
    {
        if (filterMode)
        {
            LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditorInspectorPanel);
            // With Control held, a click leaves only this type visible; otherwise it switches this
            // type alone.
            if (ZVInput.controlIsPressed)
                model.filter.ShowOnly(type);
            else
                model.filter.Toggle(type);
            return;
        }
        // This type is made on the window tab, so the marked block isn't given a type here.
        if (willDisplayLevelEventsFromTab == Tab.Actions && type == LevelEventType.NewWindowDance)
        {
            editor.MoveToWindowTab(createWindowDance: true);
            return;
        }
        LevelEditorPlaySound("sndEditorEventSetType", MixerPath.LevelEditor);
        model.events.SetLevelEventControlType(type, copyRow: model.place.tab == Tab.Sprites);
    }
}
