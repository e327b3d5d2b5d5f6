/*
 * Builds and runs the head of an event's panel. Make builds the widgets once; after that, Show
 * copies position, tag and rooms out of an event, and Save writes them into one. In between, the
 * text fields, the toggle and roomsData hold the state, while levelEvent is only read for what
 * depends on the event's type and its saved tag. An edit goes through
 * panel.RegisterForChangeAction, and UpdateUI decides which lines are seen and how high the head
 * is. The choice between bar and tag lies in editor.tagFieldMode, outside this object.
 */
using System.Globalization;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>
/// The head of a panel: what all events have, whatever their type. It shows bar and beat, or, after a click on a label, the event's tag; and
/// the rooms that the event is for.
/// </summary>
public sealed class BarBeatPosition : ZVEditorBase
{
    private const int LineHeight = 19;
    /// <summary>
    /// The tag view has two lines: the field, and below it either the toggle or the words of
    /// actsAnyway.
    /// </summary>
    private const int TagViewHeight = 2 * LineHeight;
    private const int Gap = 8;
    private const int LabelGap = 4;
    private const int RoomButtonWidth = 19;
    private const int FirstRoomX = 42;

    /// <summary>
    /// A working copy of the event's room numbers. Clicks change only this list; the event gets
    /// them in Save.
    /// </summary>
    private readonly List<int> roomsData = [];
    /// <summary>
    /// The index is the room's number, because Build adds the buttons in order from 0 to
    /// OnTopIndex. UpdateUI relies on it.
    /// </summary>
    private readonly List<Toggle> roomButtons = [];

    /// <summary>Show that the labels can be clicked.</summary>
    private readonly List<ZVColorHoverEventTrigger> lights = [];
    private InspectorPanel panel = null!;
    private LevelEvent_Base? levelEvent;
    private RectTransform barAndBeatView = null!;
    private RectTransform tagView = null!;
    private Text actsAnyway = null!;

    /// <summary>Under bar and beat, which don't say when such an event runs.</summary>
    private Text waitsForTag = null!;
    private RectTransform roomsContainer = null!;
    private Text beatLabel = null!;
    private Text barLabel = null!;

    public InputField bar = null!;
    public InputField beat = null!;
    public InputField evTag = null!;
    public Toggle evTagRunToggle = null!;

    /// <summary>Never shows the buttons for rooms.</summary>
    public bool forceRoomsHidden;

    public BarAndBeat barAndBeat
    {
        // Both fields must hold numbers when this is read, as Parse throws on empty text. The
        // invariant culture keeps the point as decimal sign in every language of the system.
        get => new(int.Parse(bar.text, CultureInfo.InvariantCulture), float.Parse(beat.text, CultureInfo.InvariantCulture));
        set
        {
            bar.SetSilently(value.bar.ToString(CultureInfo.InvariantCulture));
            beat.SetSilently(NumberText.Write(value.beat));
        }
    }

    /// <summary>True while the level has anything to do with rooms.</summary>
    private static bool levelUsesRooms =>
        model.document.eventControls_rooms.Count > 0
        || model.document.eventControls_windows.Exists(static block =>
            block.levelEvent is LevelEvent_SetWindowContent { contentMode: WindowContentMode.Room }
        );

    /// <summary>
    /// Build runs as part of this and fills the fields that are declared with null!, so a component
    /// that is added in another way has no widgets to show.
    /// </summary>
    public static BarBeatPosition Make(Transform parent, InspectorPanel panel) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("position", parent);
            root.SetSize(Property.propertySize, LineHeight);
            return root.gameObject.AddComponent<BarBeatPosition>(p => p.Build(root, panel));
        });

    /// <summary>Shows the position, tag and rooms of an event.</summary>
    public void Show(LevelEvent_Base shown)
    {
        // Must be set before UpdateUI, which does nothing without an event.
        levelEvent = shown;
        barAndBeat = shown.barAndBeat;
        roomsData.Clear();
        roomsData.AddRange(shown.rooms);
        evTag.SetSilently(shown.tag ?? "");
        evTagRunToggle.SetSilently(shown.tagRunNormally);
        UpdateUI();
    }

    /// <summary>Writes what is shown into the event.</summary>
    public void Save(LevelEvent_Base into)
    {
        into.barAndBeat = barAndBeat;
        // The test is on the event that is written to, so one that uses no rooms keeps what it
        // has. The others get a new collection, which later clicks in roomsData don't reach.
        if (into.roomsUsage != RoomsUsage.NotUsed)
            into.rooms = [.. roomsData];
        // An empty field means no tag. Show turns null into empty text, and this turns it back,
        // because UpdateUI takes any tag that isn't null for one to wait for.
        into.tag = evTag.text.Length > 0 ? evTag.text : null;
        into.tagRunNormally = evTagRunToggle.isOn;
    }

    public void UpdateUI()
    {
        if (levelEvent is null)
            return;
        // The colour under the pointer follows the event's tab, so it is set anew for each event.
        foreach (var light in lights)
            light.enterColor = EditorLook.ShadeOf(levelEvent.tab);
        barAndBeatView.gameObject.SetActive(!editor.tagFieldMode);
        tagView.gameObject.SetActive(editor.tagFieldMode);
        // The toggle and actsAnyway lie in the same place. Exactly one of them is active, and as
        // children of tagView they are only seen with the tag.
        evTagRunToggle.gameObject.SetActive(!levelEvent.actsOnItsOwnBar);
        actsAnyway.gameObject.SetActive(levelEvent.actsOnItsOwnBar);
        beat.gameObject.SetActive(levelEvent.usesBeat);
        beatLabel.gameObject.SetActive(levelEvent.usesBeat);
        // The list decides, not the buttons: whatever a click did to a toggle is overwritten here.
        for (var i = 0; i < roomButtons.Count; i++)
            roomButtons[i].SetSilently(roomsData.Contains(i));
        roomButtons[ZVEditorConstants.OnTopIndex].gameObject.SetActive(RoomsSelectionPopup.OffersTop(levelEvent.roomsUsage));
        var showsRooms = !forceRoomsHidden && levelEvent.roomsUsage != RoomsUsage.NotUsed && levelUsesRooms;
        roomsContainer.gameObject.SetActive(showsRooms);
        // Reads the saved event and not the fields. With the tag "a" and the toggle off, the bar
        // view gets a second line that names "a"; in the tag view the note would cover the toggle.
        var waits = levelEvent is { tag: not null, tagRunNormally: false, actsOnItsOwnBar: false } && !editor.tagFieldMode;
        waitsForTag.gameObject.SetActive(waits);
        if (waits)
            waitsForTag.text = ZVString.Get("editor.waitsForTag").Replace("[tag]", levelEvent.tag, StringComparison.Ordinal);
        // The rooms come below whatever is shown above them. Bar and beat alone take 19, so the
        // rooms start at -19 and the whole is 38 high; with the tag or the note it is 38, and 57
        // with rooms.
        var height = editor.tagFieldMode || waits ? TagViewHeight : LineHeight;
        roomsContainer.PutAcross(1, -height, LineHeight);
        ((RectTransform)transform).SetSize(Property.propertySize, showsRooms ? height + LineHeight : height);
    }

    private void Build(RectTransform root, InspectorPanel owner)
    {
        panel = owner;
        barAndBeatView = RectTransform.Make("BarAndBeat", root).PutAcross(1, 0, LineHeight);
        (barLabel, bar) = Field<ZVInputField>(barAndBeatView, "editor.bar", 0, 24, 28, ContentType.Integer);
        // Starts where the bar's field really ends, since a long label moves it. With a short
        // label that is 24 + 28 = 52, so beat starts at 60.
        var beatX = EndOf(bar) + Gap;
        (beatLabel, beat) = Field<ZVInputField>(barAndBeatView, "editor.beat", beatX, 26, 36, ContentType.Decimal);
        // The field asks for the whole width, and Field cuts it down to what the label leaves.
        tagView = RectTransform.Make("Tag", root).PutAcross(1, 0, TagViewHeight);
        (var tagLabel, evTag) = Field<InputField>(tagView, "editor.tag", 0, 24, Property.propertySize, ContentType.Any);
        evTagRunToggle = UI.CheckBox(tagView, ZVString.Get("editor.runTag"));
        evTagRunToggle.rectTransform.Put(Corner.UpperLeft, 0, -LineHeight, Property.propertySize, UI.FieldHeight);
        // No UpdateUI is needed: the note that depends on this toggle is hidden in the tag view,
        // and SwitchView updates it on the way back.
        evTagRunToggle.onValueChanged = _ => panel.RegisterForChangeAction(null, "sndButtonRadio");
        actsAnyway = Text.Make(tagView, "ActsAnyway", ZVString.Get("editor.actsOnItsOwnBar"), Corner.MiddleLeft, Theme.Plum);
        actsAnyway.rectTransform.Put(Corner.UpperLeft, 0, -LineHeight, Property.propertySize, UI.FieldHeight);
        waitsForTag = Text.Make(root, "WaitsForTag", "", Corner.MiddleLeft, Theme.Plum);
        waitsForTag.rectTransform.Put(Corner.UpperLeft, 0, -LineHeight, Property.propertySize, UI.FieldHeight);
        // Most languages need many words. The pointer shows those that don't fit.
        foreach (var words in new[] { (Text)evTagRunToggle.words!, actsAnyway, waitsForTag })
            (words.wrap, words.shorten) = (false, true);
        // The three labels and the note all switch the view; only the hint differs.
        foreach (
            var (label, hint) in new[] { (barLabel, "showTag"), (beatLabel, "showTag"), (tagLabel, "showBar"), (waitsForTag, "showTag") }
        )
        {
            MakeSwitch(label, SwitchView);
            ToolHint.Add(label.gameObject, hint);
        }

        roomsContainer = RectTransform.Make("Rooms", root);
        var roomsLabel = Label(roomsContainer, "editor.rooms", 0);
        MakeSwitch(roomsLabel, ShowRoomsSelectionPopup);
        for (var i = 0; i <= ZVEditorConstants.OnTopIndex; i++)
            roomButtons.Add(MakeRoomButton(i));
    }

    /// <summary>
    /// Makes a label clickable for the main mouse button and adds it to lights. Its present colour
    /// is kept as the one to return to, so the label must have its final colour before.
    /// </summary>
    private void MakeSwitch(Text label, Action onClick)
    {
        label.catchesPointer = true;
        label.gameObject.AddComponent<ClickReport>(report => report.onClick = onClick);
        lights.Add(label.gameObject.AddComponent<ZVColorHoverEventTrigger>(light => light.exitColor = label.color));
    }

    private Toggle MakeRoomButton(int room)
    {
        // Buttons stand 19 apart and are 17 wide, which leaves a gap of 2: room 0 is at 42, room 1
        // at 61. The last one may be wider, as nothing follows it.
        var width = room == ZVEditorConstants.OnTopIndex ? 25 : 17;
        var button = UI.ToolToggle(roomsContainer, RoomChoices.SignOf(room));
        button.rectTransform.Put(Corner.UpperLeft, FirstRoomX + RoomButtonWidth * room, 0, width, 16);
        // The toggle's new value is ignored. Click works out the new rooms from the present ones
        // and the kind of use, so one click may change other buttons too. An event must have been
        // shown before.
        button.onValueChanged = _ => Choose(RoomsSelectionPopup.Click([.. roomsData], room, levelEvent!.roomsUsage), "sndButtonClick");
        return button;
    }

    /// <summary>Offers the rooms with their whole names.</summary>
    private void ShowRoomsSelectionPopup() =>
        editor
            .popups.Get<RoomsSelectionPopup>()
            .Show((RectTransform)roomsContainer, [.. roomsData], levelEvent!.roomsUsage, chosen => Choose(chosen, null));

    /// <summary>
    /// Both the buttons and the popup end here. The list is filled before the change is registered,
    /// because Save takes the rooms from it.
    /// </summary>
    private void Choose(int[] rooms, string? sound)
    {
        roomsData.Clear();
        roomsData.AddRange(rooms);
        UpdateUI();
        panel.RegisterForChangeAction(null, sound);
    }

    /// <summary>The switch is one for the whole editor.</summary>
    private void SwitchView()
    {
        // Only the view changes, not the event, so no change is registered.
        editor.tagFieldMode = !editor.tagFieldMode;
        LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditorInspectorPanel);
        UpdateUI();
    }

    private static float EndOf(InputField field) => field.rectTransform.anchoredX + field.rectTransform.width;

    /// <summary>A long label moves the field, which gets narrower where the panel ends.</summary>
    private (Text, InputField) Field<T>(Transform parent, string key, float x, float labelWidth, float width, ContentType type)
        where T : InputField, new()
    {
        var label = Label(parent, key, x);
        // A label 30 wide needs 34 with its gap, so the bar's field moves from 24 to 34 and ends
        // at 62 in place of 52.
        labelWidth = MathF.Max(labelWidth, label.preferredWidth + LabelGap);
        width = MathF.Min(width, Property.propertySize - x - labelWidth);
        var field = UI.Field<T>(parent, key);
        field.contentType = type;
        field.rectTransform.Put(Corner.UpperLeft, x + labelWidth, 0, width, UI.FieldHeight);
        field.onEndEdit += _ =>
        {
            // Must come before Show, which overwrites the fields with the event's values: text
            // that wasn't saved by then would be lost.
            panel.RegisterForChangeAction(null, "sndEditorValueChange");
            // No event is before the first bar or beat, whatever was typed.
            if (levelEvent is not null)
                Show(levelEvent);
        };
        return (label, field);
    }

    private static Text Label(Transform parent, string key, float x)
    {
        var label = UI.Label(parent, ZVString.Get(key));
        label.rectTransform.Put(Corner.UpperLeft, x, -1, label.preferredWidth, 13);
        return label;
    }
}
