/*
 * Chooses which rooms an event shows and how high each one is. The choice lives in the event's own
 * list of rooms and only the heights are the property's value, so UpdateUI and Save handle both.
 * Save ends with UpdateUI, which shows height fields just for the rooms that are on.
 */
using System.Globalization;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>The rooms that are seen, each with its height. An empty height takes what the others leave.</summary>
public sealed class PropertyControl_ShowRooms : PropertyControl
{
    private const int LineHeight = 17;
    private const int HeightX = 77;
    private const int HeightWidth = 40;

    public readonly Toggle[] visibleRooms = new Toggle[ZVEditorConstants.RoomCount];
    public readonly InputField[] heights = new InputField[ZVEditorConstants.RoomCount];

    public override GameObject controlObject => gameObject;

    public override void AddListeners(ChangeAction action)
    {
        // The rooms are chosen here.
        inspectorPanel.position!.forceRoomsHidden = true;
        for (var i = 0; i < visibleRooms.Length; i++)
        {
            var room = visibleRooms[i] = UI.CheckBox(transform, RoomChoices.NameOf(i));
            room.rectTransform.Put(Corner.UpperLeft, 0, -i * LineHeight, HeightX - 4, UI.FieldHeight);
            room.onValueChanged = _ => action(null, "sndButtonRadio");
            var field = heights[i] = UI.Field<ZVInputField>(transform, $"Height {i + 1}", placeholder: ZVString.Get("editor.auto"));
            field.contentType = ContentType.Integer;
            ((ZVInputField)field).isNullableField = true;
            field.rectTransform.Put(Corner.UpperLeft, HeightX, -i * LineHeight, HeightWidth, UI.FieldHeight);
            field.onEndEdit += _ => action(null, "sndEditorValueChange");
            Text.Make(field.transform, "Unit", "%", Corner.MiddleLeft, Theme.Plum)
                .rectTransform.Put(Corner.MiddleLeft, HeightWidth + 4, 0, 12, UI.FieldHeight);
        }
        SetPropertyControlHeight(visibleRooms.Length * LineHeight - 2);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var values = (int[])GetEventValue(levelEvent)!;
        for (var i = 0; i < visibleRooms.Length; i++)
        {
            var isShown = levelEvent.rooms.Contains(i);
            visibleRooms[i].SetSilently(isShown);
            // A hidden field keeps its text and Save still reads it, so a room that is switched
            // off and on again has its old height.
            heights[i].gameObject.SetActive(isShown);
            // A stored 0 stands for automatic height and is shown as an empty field, where the
            // placeholder can be seen.
            heights[i].SetSilently(values[i] == 0 ? "" : values[i].ToString(CultureInfo.InvariantCulture));
        }
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        // The list is built anew from the boxes, so it is in ascending order without duplicates:
        // boxes 0 and 2 give [0, 2].
        levelEvent.rooms = [.. Enumerable.Range(0, visibleRooms.Length).Where(i => visibleRooms[i].isOn)];
        // Text that is no whole number, such as an empty field, is stored as 0, which UpdateUI
        // turns back into an empty field.
        SetEventValue(
            levelEvent,
            Array.ConvertAll(heights, static field => int.TryParse(field.text, CultureInfo.InvariantCulture, out var height) ? height : 0)
        );
        UpdateUI(levelEvent);
    }
}
