/*
 * Edits an array of Float2 corners, with a check box and a position picker for each. The flags in
 * positionPickersUsed say which corners are on: a click flips one, UpdateUI sets them from the
 * event, and Save writes an empty Float2 for those that are off. Empty values hold no place, so
 * lastUsed remembers places per event, for Save to use when a corner is switched on again.
 * AddListeners must run first, since it fills the arrays of widgets that the other methods use.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>The four corners of a room. A click on the name of a corner leaves it where it is.</summary>
public sealed class PropertyControl_SetRoomPerspective : PropertyControl
{
    /// <summary>
    /// One corner takes 14 for its check box, then the field, then a gap of 2. The gap after the
    /// last corner is taken off the control's height.
    /// </summary>
    private const int LineHeight = 14 + (int)UI.FieldHeight + 2;
    private static readonly string[] names = LevelEvent_SetRoomPerspective.cornerNames;

    private readonly bool[] positionPickersUsed = [true, true, true, true];
    private readonly Toggle[] boxes = new Toggle[names.Length];
    private readonly Text[] labels = new Text[names.Length];
    private readonly ZVColorHoverEventTrigger[] lights = new ZVColorHoverEventTrigger[names.Length];

    /// <summary>Where the corners of each event lay when they were last on, by the ids of the events.</summary>
    private readonly Dictionary<int, Float2[]> lastUsed = [];

    public readonly PositionPicker[] positionPickers = new PositionPicker[names.Length];

    public override GameObject controlObject => gameObject;

    public override void AddListeners(ChangeAction action)
    {
        for (var i = 0; i < names.Length; i++)
        {
            // The click handler needs a copy of its own. It would otherwise share i, which equals
            // names.Length after the loop and lies outside the array.
            var corner = i;
            var box = boxes[i] = UI.CheckBox(transform, "");
            box.name = names[i];
            box.rectTransform.Put(Corner.UpperLeft, 0, -i * LineHeight, Property.propertySize, 14);
            box.canBeSelected = false;
            box.onValueChanged = _ =>
            {
                // The flag flips before the action is called, so a Save that follows already sees
                // the new state.
                positionPickersUsed[corner] = !positionPickersUsed[corner];
                action(null, positionPickersUsed[corner] ? "sndButtonClickOn" : "sndButtonClick");
            };
            // The label has colours of its own.
            var label = labels[i] = (Text)box.words!;
            box.words = null;
            lights[i] = box.gameObject.AddComponent<ZVColorHoverEventTrigger>(trigger =>
                (trigger.graphic, trigger.enterColor) = (label, EditorLook.ShadeOf(Tab.Rooms))
            );
            var place = RectTransform.Make("Place", transform);
            place.Put(Corner.UpperLeft, 0, -i * LineHeight - 14, Property.propertySize, UI.FieldHeight);
            var picker = positionPickers[i] = PositionPicker.Make(place, withFormulas: false);
            picker.perspectiveCorner = i;
            picker.AllowSwitch();
            picker.onEndEdit = () => action(null, "sndEditorValueChange");
        }
        SetPropertyControlHeight(names.Length * LineHeight - 2);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var corners = (Float2[])GetEventValue(levelEvent)!;
        // This is the array that lastUsed holds, not a copy, so what the loop assigns to it is
        // remembered for later calls.
        var last = LastUsed(levelEvent);
        for (var i = 0; i < names.Length; i++)
        {
            positionPickersUsed[i] = corners[i];
            positionPickers[i].percent = corners[i].ToExpressions();
            // Corners that are off are skipped, as an empty value would wipe out the place to
            // which they should return.
            if (corners[i])
                last[i] = corners[i];
        }
        ShowUsed();
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        // Create picks this control by its SetRoomPerspectiveAttribute, so the limits come from
        // there.
        var (min, max) = propertyInfo.controlAttribute is SetRoomPerspectiveAttribute limits ? (limits.min, limits.max) : default;
        // Events of a type must not share one list.
        var corners = (Float2[])((Float2[])GetEventValue(levelEvent)!).Clone();
        for (var i = 0; i < names.Length; i++)
        {
            if (!positionPickersUsed[i])
            {
                corners[i] = Float2.empty;
                continue;
            }
            // The picker of a corner that was off still holds the empty value from the last
            // UpdateUI, which is how the next check recognises it.
            var chosen = positionPickers[i].percent.UnboxToFloat2(null);
            // A corner that was just switched on returns to its old place.
            if (!chosen)
                chosen = LastUsed(levelEvent)[i];
            corners[i] = chosen with { x = Math.Clamp(chosen.x, min, max), y = Math.Clamp(chosen.y, min, max) };
        }
        SetEventValue(levelEvent, corners);
        // Showing the event again puts the limited numbers into the pickers, records them as last
        // used and updates the labels.
        UpdateUI(levelEvent);
    }

    /// <summary>A corner that was off in the file already is switched on where the whole room has it.</summary>
    private Float2[] LastUsed(LevelEvent_Base levelEvent) =>
        lastUsed.TryGetValue(levelEvent.uid, out var corners)
            ? corners
            : lastUsed[levelEvent.uid] = LevelEvent_SetRoomPerspective.wholeRoom;

    private void ShowUsed()
    {
        for (var i = 0; i < names.Length; i++)
        {
            var isUsed = positionPickersUsed[i];
            // The box must change without its onValueChanged, because that handler flips the flag
            // instead of reading the box.
            boxes[i].SetSilently(isUsed);
            labels[i].text =
                ZVString.Get("editor.SetRoomPerspective." + names[i]) + (isUsed ? "" : ZVString.colon + ZVString.Get("editor.off"));
            lights[i].Rest(isUsed ? Theme.Ink : Theme.Faded);
            positionPickers[i].gameObject.SetActive(isUsed);
        }
    }
}
