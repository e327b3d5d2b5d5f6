/*
 * Switches between two pages: a list of the conditions, and an editor for the one in edited, which
 * is null while the list shows. Open enters with or without an event's panel; currentPanel then
 * decides whether clicks attach conditions or the level's conditions are only managed. Changes to
 * attachments, copies and deletions go through model.conditions, while fields write to the edited
 * condition or the event inside OnEdited. Follow runs on changes elsewhere, such as an undo or a
 * new selection, and takes up the current objects again. BuildLines makes the lines, and ShowLines
 * fills them for the current page.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>
/// The conditions of the level: they are made, edited and deleted here. When it was opened from an event's panel, a click on a condition gives it
/// to the event, then negates it, then takes it away.
/// </summary>
public sealed class InspectorPanel_Conditionals : FormPanel
{
    private const string Prefix = "editor.Conditionals.";
    private const int RowHeight = 18;
    private const int ToolWidth = 18;

    /// <summary>The lines for the values of each kind, in the order in which the list offers the kinds.</summary>
    internal static readonly Dictionary<ConditionalType, Func<InspectorPanel_Conditionals, Component[]>> kinds = new()
    {
        [ConditionalType.LastHit] = static panel => panel.LastHitLines(),
        [ConditionalType.Custom] = static panel =>
            [
                panel.TextField(
                    "expression",
                    () => panel.Of<Conditional_Custom>().customExpression,
                    text => panel.Of<Conditional_Custom>().customExpression = text,
                    lines: 3
                ),
            ],
        [ConditionalType.TimesExecuted] = static panel =>
            [
                panel.Whole(
                    "maxTimes",
                    () => panel.Of<Conditional_TimesExecuted>().maxTimes,
                    most => panel.Of<Conditional_TimesExecuted>().maxTimes = Math.Max(0, most)
                ),
            ],
        [ConditionalType.Language] = static panel =>
            [
                panel.List(
                    "language",
                    [.. ZVString.AvailableLanguages],
                    () => panel.Of<Conditional_Language>().languageName,
                    language => panel.Of<Conditional_Language>().languageName = language
                ),
            ],
        [ConditionalType.PlayerMode] = static panel =>
            [
                panel.List(
                    "players",
                    [false, true],
                    static isTwo => ZVString.Get(Prefix + (isTwo ? "playerModeTwo" : "playerModeOne")),
                    () => panel.Of<Conditional_PlayerMode>().playerModeIsTwoPlayer,
                    isTwo => panel.Of<Conditional_PlayerMode>().playerModeIsTwoPlayer = isTwo
                ),
            ],
        [ConditionalType.Accessibility] = static panel =>
            [
                panel.List(
                    "effect",
                    Enum.GetValues<ConditionalEffectType>(),
                    () => panel.Of<Conditional_Accessibility>().effectType,
                    effect => panel.Of<Conditional_Accessibility>().effectType = effect
                ),
            ],
        [ConditionalType.Narration] = static panel =>
            [
                panel.CheckBox(
                    "narrationEnabled",
                    () => panel.Of<Conditional_Narration>().narrationEnabled,
                    isOn => panel.Of<Conditional_Narration>().narrationEnabled = isOn
                ),
            ],
        [ConditionalType.Composite] = static panel => panel.CompositeLines(),
    };

    /// <summary>Conditions of these kinds come only from files.</summary>
    private static readonly ConditionalType[] onlyInFiles = [ConditionalType.Narration, ConditionalType.Composite];

    /// <summary>
    /// Static fields are set in the order of the text, so this has to stay below kinds and
    /// onlyInFiles.
    /// </summary>
    private static readonly ConditionalType[] allConditionalTypes = [.. kinds.Keys.Except(onlyInFiles)];

    private static readonly OffsetType[] results =
    [
        OffsetType.Perfect,
        OffsetType.SlightlyEarly,
        OffsetType.SlightlyLate,
        OffsetType.VeryEarly,
        OffsetType.VeryLate,
        OffsetType.AnyEarlyOrLate,
        OffsetType.Missed,
    ];

    /// <summary>
    /// Holds the global buttons first and then the rows of the level's own conditions. AddGlobal
    /// takes its place from the count, so that order matters.
    /// </summary>
    private readonly List<ConditionalButton> conditionalButtons = [];

    /// <summary>The kinds that the edited condition can be changed to.</summary>
    private readonly List<ConditionalType> conditionalsToShow = [.. allConditionalTypes];

    /// <summary>The lines for the values of each kind.</summary>
    private readonly Dictionary<ConditionalType, Component[]> inspectors = [];
    /// <summary>
    /// One entry for each row of the level's own conditions; global ones can't be copied, edited or
    /// deleted.
    /// </summary>
    private readonly List<(Button Clone, Button Edit, Button Delete)> tools = [];
    private RectTransform listPage = null!;
    private RectTransform editPage = null!;
    private RectTransform globalRow = null!;
    private RectTransform rows = null!;
    private Text tooltip = null!;
    private Text hint = null!;
    private Button addButton = null!;
    private Button backButton = null!;
    private Button detachButton = null!;
    private InputField duration = null!;
    private Dropdown typeList = null!;
    /// <summary>
    /// Null means that the list page is shown. An undo can replace the object, so Follow looks it
    /// up again by its id.
    /// </summary>
    private Conditional? edited;

    /// <summary>The panel whose event gets the conditions. Null while all are only managed.</summary>
    private InspectorPanel? currentPanel;

    private LevelEvent_Base? levelEvent => currentPanel?.currentLevelEvent;

    /// <summary>Some events must know before the level starts whether they will run.</summary>
    public bool ShowOnlyConstantConditionals =>
        levelEvent is LevelEvent_SetRowXs
            ? !ZVBase.isDev
            : levelEvent
                is { info.attribute.constantConditionalsOnly: true }
                    or { actsOnItsOwnBar: true }
                    and not LevelEvent_AddFreeTimeBeat;

    /// <param name="panel">The panel whose event gets the conditions, or null for all conditions of the level.</param>
    public void Open(InspectorPanel? panel)
    {
        // Both fields are set before the panel is shown, because the title, the lines and the
        // filter for constant conditions depend on them.
        currentPanel = panel;
        edited = null;
        editor.inspectorPanelManager.ShowPanel(
            this,
            ZVString.Get("editor.Conditionals"),
            panel?.tab ?? Tab.Actions,
            keepSelection: panel is not null
        );
        ShowListPanel(visible: true);
    }

    /// <summary>Shows all conditions, or the one that is edited.</summary>
    public void ShowListPanel(bool visible)
    {
        // Cleared before Fill, because ShowLines chooses by this field which page it fills.
        if (visible)
            edited = null;
        listPage.gameObject.SetActive(visible);
        editPage.gameObject.SetActive(!visible);
        Fill();
    }

    public void AddNew()
    {
        LevelEditorPlaySound("sndEditorPanelCreate", defaultGroup);
        // The scope lasts to the end of the method, so making the condition and attaching it to
        // the event belong to the same step.
        using var step = new SaveStateScope(model.history);
        // The first kind has to suit the event: one that needs constant conditions starts with
        // Language instead of LastHit.
        var made = model.conditions.AddNew(ShowOnlyConstantConditionals ? ConditionalType.Language : ConditionalType.LastHit);
        // Stores the generated text as the description. OnEdited compares the two later to see
        // whether the author has written an own one.
        made.description = made.ToString()!;
        // From an event's panel, the new condition is attached at once; the state false means
        // attached and not negated.
        if (currentPanel?.currentEventControl is { } block)
            model.conditions.Attach(block, made.id, null, state: false);
        Edit(made.id);
    }

    public void Edit(int id)
    {
        // An id that isn't found leaves this null, and the last line then shows the list instead
        // of the editor.
        edited = model.conditions.Find(id);
        model.conditions.editingId = id;
        // The choice is narrowed to constant kinds only if the event needs them and the condition
        // is of such a kind now. A condition of another kind, which the event may have already,
        // keeps the full choice.
        var isConstant = edited is not null && IsConstant(edited.type);
        // Refilled in place, because typeList was made with this very list.
        conditionalsToShow.Clear();
        conditionalsToShow.AddRange(allConditionalTypes.Where(type => !ShowOnlyConstantConditionals || !isConstant || IsConstant(type)));
        ShowListPanel(edited is null);
    }

    /// <summary>Asks before it deletes a condition that events have.</summary>
    public void CheckDelete(int id)
    {
        // A condition that no event uses is deleted without a question. One user and several users
        // have different texts, and only the second names the number.
        var count = model.conditions.UsersOf(id).Count;
        if (count == 0)
        {
            Delete(id);
            return;
        }
        // Answers are counted from 0 in the order of the buttons, so 1 is delete, and Escape
        // counts as cancel. The deletion waits until the dialog is hidden.
        editor.dialog.Show(
            count == 1
                ? ZVString.Get(Prefix + "deleteDialogSingle")
                : ZVString.Get(Prefix + "deleteDialog").Replace("[eventsNumber]", $"{count}"),
            [ZVString.Get("editor.dialog.cancel"), ZVString.Get(Prefix + "delete")],
            answer =>
                editor.dialog.Hide(() =>
                {
                    if (answer == 1)
                        Delete(id);
                }),
            onEscape: 0
        );
    }

    /// <summary>Takes all conditions from the event.</summary>
    public void DetachFromEvent()
    {
        // Going through the buttons is enough, because IsOffered keeps a condition visible as long
        // as the event has it. With forceDisable the single toggles are silent, so one sound
        // follows for all.
        using var step = new SaveStateScope(model.history);
        foreach (var button in conditionalButtons.Where(static button => button.Selected))
            ToggleConditionalButton(button, forceDisable: true);
        LevelEditorPlaySound("sndButtonClick", defaultGroup);
    }

    /// <summary>Goes on from "has it" to "has it negated" to "doesn't have it".</summary>
    public void ToggleConditionalButton(ConditionalButton button, bool forceDisable)
    {
        // Without an event there is nothing to attach to, and the click has no effect.
        if (currentPanel?.currentEventControl is not { } block)
            return;
        // Null takes the condition away. An unselected button leads to false (attached), a
        // selected one to true (negated), and a negated one stays at null, which closes the
        // circle.
        bool? state = null;
        if (!forceDisable)
        {
            LevelEditorPlaySound(button.Selected ? "sndButtonClick" : "sndButtonClickOn", defaultGroup);
            if (!button.Selected)
                state = false;
            else if (!button.Negated)
                state = true;
        }
        // Afterwards the button reads the event again instead of trusting the wanted state, since
        // the next click starts from what the button shows.
        model.conditions.Attach(block, button.conditionId, button.conditionGId, state);
        button.ShowFor(block.levelEvent);
    }

    /// <summary>
    /// Returns true when the panel has adapted to the change, and false when it no longer fits:
    /// after a change of the level, or when the event it works for can't be followed.
    /// </summary>
    internal override bool Follow(EditorChange change)
    {
        if ((change & EditorChange.Level) != 0)
            return false;
        if ((change & EditorChange.Selection) != 0)
        {
            // While conditions are only managed, any change of the selection ends that. With an
            // event, a single suitable one must be selected to go on.
            if (currentPanel is null || model.selection.selectedControl is not { isBase: false } block)
                return false;
            // An undo selects the same event again.
            if (edited is not null && block != currentPanel.currentEventControl)
                return false;
            // Another event was selected: now it gets the conditions.
            var panel = editor.inspectorPanelManager.Get(block.levelEvent.type);
            // Events of some kinds can't have conditions, so the panel can't move on to them.
            if (panel.levelEventInfo is not { } info || !ConditionsLine.IsFor(info))
                return false;
            // Show makes the other panel hold the new event, which levelEvent and the toggles read
            // through currentPanel. It is hidden again at once, because this panel stays in view.
            panel.Show(block);
            panel.gameObject.SetActive(false);
            currentPanel = panel;
        }
        // An undo has taken the event away, or left it unselected.
        else if (currentPanel is not null && model.selection.selectedControl is null)
            return false;
        // After an undo, the level has other objects for the same conditions.
        if (edited is not null)
            edited = model.conditions.Find(edited.id);
        // If an undo has removed the edited condition, the lookup gave null and the list comes
        // back.
        ShowListPanel(edited is null);
        return true;
    }

    /// <summary>
    /// The helpers that add lines name no page, so each page is made directly before its own lines.
    /// </summary>
    protected override void BuildLines()
    {
        listPage = Page("List");
        BuildList();
        editPage = Page("Edit");
        BuildEditor();
    }

    protected override void ShowLines()
    {
        if (edited is null)
            ShowList();
        else
            ShowEdited(edited);
    }

    /// <summary>Conditions belong to no event, so each change makes its own undo step.</summary>
    protected override void OnEdited(Action? then, string? sound)
    {
        if (sound is not null)
            LevelEditorPlaySound(sound, defaultGroup);
        // The history gets a way to write down the state and the change itself. Fill comes after
        // both, so the fields show what was really stored, such as a tag without its spaces.
        model.history.Try(
            EncodeEdited,
            () =>
            {
                // Remembers the description and whether it was the generated one, before the
                // fields are saved. If it was, and this edit left it alone, it is generated again:
                // a changed row then changes the text, too. A description typed in this edit
                // differs from the remembered one and stays.
                var described = edited?.description;
                var describesItself = described == edited?.ToString();
                SaveEdited();
                if (describesItself && edited is { } changed && changed.description == described)
                    changed.description = changed.ToString()!;
                model.conditions.Tell();
                then?.Invoke();
            }
        );
        Fill();
    }

    /// <summary>The list of conditions also has a value of the event.</summary>
    private string EncodeEdited()
    {
        // In the list nothing is edited, so the text is that of the event alone, whose duration
        // can be changed there. Without an event, nothing is added.
        var text = new LevelText();
        edited?.Encode(text);
        return text + levelEvent?.Encode();
    }

    protected override void OnFrame()
    {
        // Shift is read in every frame, so the tools change as soon as the key goes down or up.
        base.OnFrame();
        ShowTools();
    }

    /// <summary>While Shift is held, conditions can be deleted.</summary>
    private void ShowTools()
    {
        // Edit and delete lie at the same place in a row, so they must never show together. The
        // copy tool is hidden with edit.
        foreach (var (clone, edit, delete) in tools)
        {
            clone.gameObject.SetActive(!Input.shift);
            edit.gameObject.SetActive(!Input.shift);
            delete.gameObject.SetActive(Input.shift);
        }
    }

    // The list

    private void BuildList()
    {
        var buttons = Line("", RowHeight);
        backButton = Tool(buttons, "left", 0, 22, ShowCurrentPanel);
        addButton = UI.ToolButton(buttons, GetLocalizedString("add"), AddNew);
        detachButton = Tool(buttons, "close", 130, 24, DetachFromEvent);
        hint = Message(Theme.Plum);
        globalRow = Line("", RowHeight + 2);
        // Global conditions have icons without names, so this line gives the name of the one under
        // the pointer.
        tooltip = Text.Make(Line("", 14), "Tooltip", "", Corner.MiddleLeft, Theme.Plum);
        tooltip.wrap = false;
        tooltip.rectTransform.Fill();
        duration = NumberField("duration", ContentType.Decimal, ZVString.Get("editor.beats"));
        // This value belongs to the event, not to a condition. Text that is no number counts as 0,
        // and so does a negative one: "-2" becomes 0. The block is redrawn afterwards.
        BindField(
            duration,
            () => NumberText.Write(levelEvent?.conditionalDuration ?? 0),
            text =>
            {
                if (currentPanel?.currentEventControl is not { } block)
                    return;
                var isNumber = NumberText.TryRead(text, out var beats);
                block.levelEvent.conditionalDuration = isNumber ? Math.Max(0, beats) : 0;
                block.UpdateUI();
            },
            null
        );
        // Starts without height; ShowList sets it by the number of rows.
        rows = Line("", 0);
    }

    private void ShowList()
    {
        var isForEvent = levelEvent is not null;
        editor.inspectorPanelManager.ShowTitle(ZVString.Get("editor.Conditionals"), null, currentPanel?.tab ?? Tab.Actions);
        // For an event, the add button stands between back (0 to 22) and detach (130 to 154) and
        // covers 24 to 128. Otherwise both are hidden and it takes the whole width.
        addButton.rectTransform.Put(Corner.UpperLeft, isForEvent ? 24 : 0, 0, isForEvent ? 104 : Property.propertySize, RowHeight);
        backButton.gameObject.SetActive(isForEvent);
        detachButton.gameObject.SetActive(isForEvent);
        ShowMessage(hint, isForEvent ? GetLocalizedString("hint") : "");
        globalRow.parent!.gameObject.SetActive(isForEvent);
        ShowLine(tooltip, isForEvent);
        ShowLine(duration, isForEvent);
        // The rows are made anew each time. Their tools are children of the buttons and go with
        // them, so that list must be emptied, too.
        foreach (var button in conditionalButtons)
            button.gameObject.Destroy();
        conditionalButtons.Clear();
        tools.Clear();
        // Global conditions can only be attached, so they are left out when there is no event.
        if (isForEvent)
            foreach (var conditional in Conditionals.GetGlobalConditionals().Where(IsOffered))
                AddGlobal(conditional);
        // Counts downwards as a positive number, and AddRow negates it. Each row takes 20, so the
        // third begins at 40 and three rows give a height of 60.
        var y = 0;
        foreach (var conditional in model.document.conditionals.Where(IsOffered))
        {
            AddRow(conditional, y);
            y += RowHeight + 2;
        }
        // Called here as well as in each frame, so that new rows don't appear with edit and delete
        // on top of each other.
        ShowTools();
        rows.SetSize(height: y);
        ((RectTransform)rows.parent!).SetSize(height: y);
    }

    /// <summary>Conditions that an event can't have are hidden, unless it has them.</summary>
    private bool IsOffered(Conditional conditional) =>
        !ShowOnlyConstantConditionals || conditional.info.attribute.isConstant || StateOf(conditional) is not null;

    /// <summary>
    /// The description of a kind is looked up by the name of its enum value, so each kind that gets
    /// here needs one under exactly that name.
    /// </summary>
    private static bool IsConstant(ConditionalType type) => ConditionalInfo.Of($"{type}")!.attribute.isConstant;

    /// <summary>
    /// Needs an event. IsOffered gets here only when ShowOnlyConstantConditionals is true, which it
    /// can't be without one.
    /// </summary>
    private bool? StateOf(Conditional conditional) =>
        conditional.IsGlobal ? levelEvent!.HasGlobalConditional(conditional.gid!) : levelEvent!.HasConditional(conditional.id);

    private void AddGlobal(Conditional conditional)
    {
        var button = AddButton(globalRow, conditional, "", RowHeight);
        // AddButton has already added the button, so its own place is the count less one: the
        // third global condition stands at 2 * 22 = 44.
        var place = conditionalButtons.Count - 1;
        ((RectTransform)button.transform).Put(Corner.UpperLeft, place * (RowHeight + 4), 0, RowHeight, RowHeight);
        var pointer = button.gameObject.AddComponent<PointerReport>();
        // The name is worked out when the pointer enters, not when the button is made, because
        // clicks change whether it is negated.
        pointer.onEnter = () => tooltip.text = ConditionalsPreview.NameOf(conditional, button.Negated);
        pointer.onExit = () => tooltip.text = "";
    }

    /// <summary>
    /// The name is the plain one even if the event has the condition negated; the "not" sign tells
    /// that.
    /// </summary>
    private void AddRow(Conditional conditional, int y)
    {
        var width = Property.propertySize - 2 * ToolWidth - 2;
        var button = AddButton(rows, conditional, ConditionalsPreview.NameOf(conditional, negated: false), width);
        ((RectTransform)button.transform).Put(Corner.UpperLeft, 0, -y, width, RowHeight);
        // The tools keep the id rather than the object, because an undo can put another object in
        // its place.
        var id = conditional.id;
        tools.Add(
            (
                RowTool(button, "copy", 1, () => Clone(id)),
                RowTool(
                    button,
                    "edit",
                    2,
                    () =>
                    {
                        LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditor);
                        Edit(id);
                    }
                ),
                RowTool(button, "delete", 2, () => CheckDelete(id))
            )
        );
        // A deletion moves the next condition under the pointer. Authors who delete several click fast, so the next click counts soon.
        tools[^1].Delete.secondsUntilNextClick = AnswerDelay.SecondsUntilNext;
    }

    /// <summary>
    /// Rows catch the pointer in both cases, but only with an event do they show a state and react
    /// to a click.
    /// </summary>
    private ConditionalButton AddButton(Transform parent, Conditional conditional, string text, float width)
    {
        var button = ConditionalButton.Make(parent, conditional, text, width);
        button.area.catchesPointer = true;
        conditionalButtons.Add(button);
        if (levelEvent is null)
            return button;
        button.ShowFor(levelEvent);
        button.gameObject.AddComponent<ClickReport>().onClick = () => ToggleConditionalButton(button, forceDisable: false);
        return button;
    }

    /// <summary>
    /// The tools are children of the button but lie to the right of it. Place 1 begins where its
    /// width of the line less 38 leaves off, give or take nothing, and place 2 begins 19 further
    /// on.
    /// </summary>
    private static Button RowTool(ConditionalButton button, string icon, int place, Action onClick) =>
        Tool(button.transform, icon, Property.propertySize - 2 * ToolWidth - 2 + (place - 1) * (ToolWidth + 1), ToolWidth, onClick);

    private static Button Tool(Transform parent, string icon, float x, float width, Action onClick)
    {
        var button = UI.ToolButton(parent, icon, Resources.LoadSprite("UI/Tools", icon), onClick);
        button.rectTransform.Put(Corner.UpperLeft, x, 0, width, RowHeight);
        button.canBeSelected = false;
        return button;
    }

    private void Clone(int id)
    {
        LevelEditorPlaySound("sndEditorPanelCreate", MixerPath.LevelEditor);
        model.conditions.Clone(id);
        ShowListPanel(visible: true);
    }

    /// <summary>
    /// Also used by the delete button of the editor page; showing the list clears the edited
    /// condition, which no longer exists then.
    /// </summary>
    private void Delete(int id)
    {
        LevelEditorPlaySound("sndEditorPanelDelete", defaultGroup);
        model.conditions.Delete(id);
        ShowListPanel(visible: true);
    }

    /// <summary>Goes back to the panel of the event.</summary>
    private void ShowCurrentPanel()
    {
        LevelEditorPlaySound("sndButtonClick", defaultGroup);
        currentPanel = null;
        editor.inspectorPanelManager.ClosePanel();
    }

    // The editor of one condition

    private void BuildEditor()
    {
        var back = UI.ToolButton(Line("", RowHeight), GetLocalizedString("back"), () => ShowListPanel(visible: true));
        back.rectTransform.Fill();
        // Each kind has its own class, so the result of the change must be stored as the edited
        // condition. The lines of the new kind would otherwise not find their object in Of.
        typeList = List(
            "type",
            conditionalsToShow,
            static type => ZVString.GetEnumValue(type),
            () => edited?.type ?? ConditionalType.LastHit,
            type => edited = model.conditions.ChangeType(edited!, type)
        );
        TextField("tag", () => edited?.tag, SetTag);
        TextField("description", () => edited?.description, SetDescription);
        // The lines of all kinds are made once, also those of kinds that only files contain.
        // ShowEdited later shows those that fit.
        foreach (var (type, makeLines) in kinds)
            inspectors[type] = makeLines(this);
        ButtonLine("delete", () => CheckDelete(edited!.id));
    }

    private Component[] LastHitLines()
    {
        var row = UI.Dropdown(Line("row", isWide: true), "List", []);
        row.rectTransform.Fill();
        // The first entry stands for any row and is stored as -1, so entry 3 is stored as row 2.
        // ShowRows adds the 1 again.
        Bind(row, () => ShowRows(row), () => Of<Conditional_LastHit>().row = row.value - 1);
        var result = List(
            "result",
            results,
            () => Of<Conditional_LastHit>().resultType,
            type => Of<Conditional_LastHit>().resultType = type
        );
        return [row, result];
    }

    /// <summary>A combination is written with the tags of other conditions. The list adds them.</summary>
    private Component[] CompositeLines()
    {
        var expression = TextField(
            "composite",
            () => Of<Conditional_Composite>().compositeExpression,
            text => Of<Conditional_Composite>().compositeExpression = text,
            lines: 3
        );
        var tags = UI.Dropdown(Line("", UI.FieldHeight), "Tags", []);
        tags.rectTransform.Fill();
        // Shared by the two functions below: showing the list fills it, and a choice reads it, so
        // both use the same order.
        IReadOnlyList<Conditional> others = [];
        Bind(
            tags,
            () =>
            {
                // The edited condition is left out, so the list doesn't offer a combination its
                // own tag.
                others = model.document.conditionals.FindAll(conditional => conditional != edited);
                // Entry 0 is only the prompt, so the conditions begin at 1: a choice of 3 appends
                // the tag of others[2]. Going back to 0 silently readies the list for the next tag
                // without counting as a choice.
                tags.SetOptions([ZVString.Get(Prefix + "addTag"), .. others.Select(static other => $"{other.description} ({other.tag})")]);
                tags.SetSilently(0);
            },
            () => Of<Conditional_Composite>().compositeExpression += others[tags.value - 1].tag
        );
        return [expression, tags];
    }

    private void ShowEdited(Conditional conditional)
    {
        // Goes through the lines of every kind, since those of the kind shown before have to be
        // hidden, too.
        foreach (var (type, lines) in inspectors)
        foreach (var line in lines)
            ShowLine(line, type == conditional.type);
        editor.inspectorPanelManager.ShowTitle(GetLocalizedString("editCondition"), null, currentPanel?.tab ?? Tab.Actions);
        // Kinds that come only from files aren't among the choices, so such a condition keeps its
        // kind, while its values can still be edited.
        typeList.interactable = allConditionalTypes.Contains(conditional.type);
    }

    /// <summary>The edited condition, if it is of this kind. The lines of other kinds are hidden.</summary>
    private T Of<T>()
        where T : Conditional, new() => edited as T ?? new T();

    private void ShowRows(Dropdown row)
    {
        // The entries are filled in at each showing, before the value is set, because the value is
        // an index into them.
        RowChoices.Fill(row, ZVString.Get(Prefix + "anyRow"));
        row.SetSilently(Of<Conditional_LastHit>().row + 1);
    }

    private void SetTag(string text)
    {
        // Spaces are removed before the test, so a text of spaces counts as empty and gets the tag
        // made from the id, while "low hit" becomes "lowhit".
        text = text.Replace(" ", "");
        edited!.tag = text == "" ? ConditionalEdits.TagOf(edited.id) : text;
    }

    /// <summary>Without a text of the author's, the condition describes itself.</summary>
    private void SetDescription(string text) => edited!.description = text == "" ? edited.ToString()! : text;
}
