using System.Collections.Immutable;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>
/// Shows and edits the events of one type. It builds itself from their properties: a header with the position, and a row with a control for
/// each property. Types with special needs derive from it.
/// </summary>
public partial class InspectorPanel : ZVEditorBase
{
    public const string EditorKey = "editor.";
    protected const string sndSliderRelease = "sndSliderRelease";

    /// <summary>Panels that edit no events have none.</summary>
    public LevelEventInfo? levelEventInfo;
    public BarBeatPosition? position;
    public VerticalLayoutGroup propertiesContainer = null!;
    private ConditionsLine? conditions;
    private Text? noRowsDescription;

    /// <summary>The undo step of the slider that is being dragged. All values on its way belong to it.</summary>
    private EditorState? dragStep;
    public ImmutableArray<Property> properties = [];

    /// <summary>The choice of a row, for events that don't lie on the line of theirs.</summary>
    public Dropdown? row;

    /// <summary>False while an edit that a slider's release reports is handled.</summary>
    public bool playSoundOnEdit = true;
    public string defaultGroup = MixerPath.LevelEditorInspectorPanel;

    public LevelEventControl_Base? currentEventControl { get; private set; }
    public LevelEvent_Base? currentLevelEvent { get; protected set; }

    /// <summary>The panel fills its controls from the event, so what they report is no edit.</summary>
    public bool isUpdatingUI { get; internal set; }

    /// <summary>Before the interface events: a line that has moved must be noticed before a click reaches it.</summary>
    protected override int FrameOrder => -95;

    public string panelName => levelEventInfo?.name ?? name;
    public Tab tab => currentEventControl?.tab ?? Tab.Song;

    /// <summary>False if the event needs a row and the level has none.</summary>
    public bool theresRows => model.document.rowsData.Count > 0 || levelEventInfo?.attribute.defaultRow == LevelEvent_Base.AllRows;

    /// <summary>Shows a panel that belongs to no selected event, and deselects all events.</summary>
    public static void ShowPanel(InspectorPanel panel, string title, Tab tab) => editor.inspectorPanelManager.ShowPanel(panel, title, tab);

    /// <summary>Shows the event of a block.</summary>
    public void Show(LevelEventControl_Base eventControl)
    {
        currentEventControl = eventControl;
        currentLevelEvent = eventControl.levelEvent;
        gameObject.SetActive(true);
        UpdateUI(currentLevelEvent);
    }

    /// <summary>Fills all controls from the event.</summary>
    public void UpdateUI(LevelEvent_Base levelEvent)
    {
        if (isUpdatingUI || !gameObject.activeInHierarchy)
            return;
        isUpdatingUI = true;
        try
        {
            position?.Show(levelEvent);
            conditions?.UpdateConditionalsButton(levelEvent);
            UpdateUIInternal(levelEvent);
        }
        finally
        {
            isUpdatingUI = false;
        }
    }

    /// <summary>Writes all controls into the event.</summary>
    /// <param name="levelEvent">The event that the panel shows.</param>
    /// <param name="isNew">The event keeps its position.</param>
    public void Save(LevelEvent_Base levelEvent, bool isNew)
    {
        if (!isNew)
            position?.Save(levelEvent);
        SaveInternal(levelEvent);
    }

    /// <summary>The author changed a control: saves the panel into the event, as one undo step.</summary>
    public void RegisterForChangeAction(Action? extraActions = null, string? sound = null, string? group = null)
    {
        if (!CanChange())
            return;
        PreExtraActions();
        if (sound is not null)
            LevelEditorPlaySound(sound, group ?? defaultGroup);
        // A slider that is dragged reports each value on its way.
        SaveAndUpdateUI(isDragged: GetComponentsInChildren<Slider>().Exists(static slider => slider.isPressed));
        playSoundOnEdit = sound != sndSliderRelease;
        extraActions?.Invoke();
    }

    /// <summary>Like <see cref="RegisterForChangeAction"/>, but the extra actions run before the event is saved.</summary>
    public void RegisterForChangeActionSaveLast(Action? extraActions = null, string? sound = null, string? group = null)
    {
        if (!CanChange())
            return;
        PreExtraActions();
        extraActions?.Invoke();
        SaveAndUpdateUI(isDragged: false);
    }

    /// <summary>Only runs the extra actions.</summary>
    public void RegisterForChangeActionNoSave(Action? extraActions = null, string? sound = null, string? group = null) =>
        extraActions?.Invoke();

    /// <summary>The control of a property.</summary>
    public T Control<T>(string property)
        where T : PropertyControl => (T)properties.First(row => row.propertyInfo.name == property).control;

    /// <summary>Has a click on a toggle call the action, also on the one that is already on.</summary>
    public static void RegisterToggle(Toggle toggle, ChangeAction action, Action? extraActions, string sound, string? group = null) =>
        toggle.gameObject.GetOrAddComponent<ClickReport>().onClick = () => action(extraActions, sound, group);

    /// <summary>Has a click on a slider sound and end in a change.</summary>
    public static void RegisterSliderClick(Slider slider, ChangeAction action) =>
        slider.gameObject.GetOrAddComponent<ClickReport>().onClick = () => action(null, "sndSliderGrab");

    /// <summary>The text for a key of this panel, or the one that all panels share.</summary>
    public string GetLocalizedString(string key)
    {
        var own = ZVString.GetWithCheck($"{EditorKey}{panelName}.{key}", out var exists);
        if (exists)
            return own;
        var shared = ZVString.GetWithCheck(EditorKey + key, out exists);
        return exists ? shared : $"no key: {EditorKey}{panelName}.{key}";
    }

    /// <param name="label">The text that shows it.</param>
    /// <param name="key">A whole key if <paramref name="fromKey"/> is true, else one of this panel.</param>
    /// <param name="fromKey">Whether the key is complete.</param>
    public void LocalizeLabel(Text label, string key, bool fromKey)
    {
        label.text = (fromKey ? ZVString.Get(key) : GetLocalizedString(key)).TrimEnd(':', '：');
        ZVStringToUIText.Apply(label, changeFontForLanguage: true, isStatusText: false, 0);
    }

    /// <summary>
    /// The panel stands in place of the selected event's, and something has changed: it shows what is there now. False if it is out of place.
    /// </summary>
    internal virtual bool Follow(EditorChange change) => (change & (EditorChange.Selection | EditorChange.Level)) == 0;

    protected override void OnCreate()
    {
        base.OnCreate();
        propertiesContainer = gameObject.AddComponent<VerticalLayoutGroup>(static list =>
        {
            list.spacing = 4;
            list.padding = (0, 0, 0, 8);
        });
        gameObject.AddComponent<SizeFitter>();
        if (levelEventInfo is { attribute.usesType: true })
            position = BarBeatPosition.Make(transform, this);
        Build();
        if (levelEventInfo is { attribute.usesType: true } info && ConditionsLine.IsFor(info))
            conditions = ConditionsLine.Make(this);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Input.GetMouseButtonDown(0))
            dragStep = null;
    }

    /// <summary>Makes the widgets below the position: a row for each property of the event.</summary>
    protected virtual void Build()
    {
        if (levelEventInfo is null)
            return;
        if (levelEventInfo.showsRowControl)
            MakeRowList();
        properties =
        [
            .. levelEventInfo
                .propertiesInfo.Where(static info => info.controlAttribute is not DontShowAttribute)
                .Select(info => Property.Create(info, this))
                .OfType<Property>(),
        ];
    }

    protected virtual void SaveInternal(LevelEvent_Base levelEvent)
    {
        var before = levelEvent.row;
        if (row is not null && theresRows && row.value + levelEventInfo!.attribute.defaultRow is var number && number != before)
        {
            // On the Rows tab, each row has a list of its blocks.
            if (currentEventControl is not { tab: Tab.Rows } block)
                levelEvent.row = number;
            else if (ZVBase.isAdvanced || RowEdits.Suits(levelEvent.info, model.document.rowsData[number].rowType))
                model.document.MoveToRow(block, number);
            else
            {
                LevelEditorPlaySound("sndEditorErrorSmall", defaultGroup);
                FillRowList(levelEvent);
            }
        }
        var isEdited = levelEvent.row != before || properties.Any(static row => row.control.isEdited);
        PanelTunings.Save(levelEvent, isEdited, () => SaveProperties(levelEvent));
    }

    protected virtual void UpdateUIInternal(LevelEvent_Base levelEvent)
    {
        FillRowList(levelEvent);
        UpdateUIProperties(levelEvent);
    }

    /// <summary>Runs before each change is saved.</summary>
    protected virtual void PreExtraActions() { }

    /// <summary>Tells the level's views about a change of an event that has no block.</summary>
    protected virtual void TellSaved() { }

    protected virtual void UpdateUIProperties(LevelEvent_Base levelEvent)
    {
        PanelTunings.BeforeShowing(this, levelEvent);
        foreach (var property in properties)
            property.UpdateUI(levelEvent);
    }

    protected virtual void SaveProperties(LevelEvent_Base levelEvent)
    {
        foreach (var property in properties)
            property.Save(levelEvent);
        foreach (var property in properties)
            property.control.OnPanelSaved(levelEvent);
    }

    private bool CanChange() => gameObject.activeInHierarchy && currentLevelEvent is not null && !isUpdatingUI;

    /// <summary>
    /// Saves the event if its block alone is selected, or if it has no block, as rows and decorations. Values that stay as they were are no
    /// undo step.
    /// </summary>
    private void SaveAndUpdateUI(bool isDragged)
    {
        var block = currentEventControl;
        if (currentLevelEvent is not { } levelEvent || block is not null && model.selection.selectedControl != block)
            return;
        if (
            model.history.changingState > 0
            || !model.history.Try(levelEvent.Encode, () => Save(levelEvent, isNew: false), isDragged ? dragStep : null)
        )
            return;
        dragStep = isDragged ? model.history.latestStep : null;
        if (block is null)
            TellSaved();
        else
            block.UpdateUI();
    }

    private void MakeRowList()
    {
        row = UI.Dropdown(transform, "row", []);
        row.rectTransform.Put(Corner.UpperLeft, 0, 0, Property.propertySize, UI.FieldHeight);
        row.onValueChanged = _ => RegisterForChangeAction(null, "sndListClick");
        noRowsDescription = Text.Make(transform, "noRowsDescription", ZVString.Get("editor.noRows"), color: Theme.Plum);
        noRowsDescription.rectTransform.SetSize(Property.propertySize);
        noRowsDescription.rectTransform.SetSize(height: noRowsDescription.preferredHeight);
    }

    private void FillRowList(LevelEvent_Base levelEvent)
    {
        if (row is null)
            return;
        row.gameObject.SetActive(theresRows);
        noRowsDescription!.gameObject.SetActive(!theresRows);
        var first = levelEventInfo!.attribute.defaultRow;
        RowChoices.Fill(row, first == LevelEvent_Base.AllRows ? RowChoices.AllRows : null);
        // An event for a row that the level lacks is for all of them, where that can be chosen.
        var isForAll = first == LevelEvent_Base.AllRows && levelEvent.row >= model.document.rowsData.Count;
        row.SetSilently(isForAll ? 0 : Math.Clamp(levelEvent.row - first, 0, Math.Max(0, row.options.Count - 1)));
    }
}
