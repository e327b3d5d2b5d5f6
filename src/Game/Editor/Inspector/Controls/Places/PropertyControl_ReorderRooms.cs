/*
 * Shows a draggable button for each room and stores their order as an array of room indexes. The
 * array roomButtons stays in index order for good, while the list holds the same buttons in the
 * order shown. UpdateUI turns indexes into buttons, and Save finds each button's index again by
 * its place in roomButtons.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>The rooms or windows from front to back. The author drags them into another order.</summary>
public sealed class PropertyControl_ReorderRooms : PropertyControl
{
    private const int Step = 18;

    private readonly RectTransform[] roomButtons = new RectTransform[ZVEditorConstants.RoomCount];
    private DraggableList container = null!;

    public override GameObject controlObject => gameObject;

    public override void AddListeners(ChangeAction action)
    {
        var key = ((ReorderRoomsAttribute)propertyInfo.controlAttribute).isWindow ? "editor.windowIndex" : "editor.roomIndex";
        container = gameObject.AddComponent<DraggableList>(list => list.step = Step);
        for (var i = 0; i < roomButtons.Length; i++)
        {
            var button = UI.ToolButton(transform, ZVString.Get(key).Replace("[index]", $"{i + 1}"));
            button.name = $"{i}";
            button.rectTransform.Put(Corner.UpperLeft, 0, 0, Property.propertySize, Step - 2);
            roomButtons[i] = button.rectTransform;
            container.Add(button.rectTransform);
        }
        container.onReordered = () => action();
        SetPropertyControlHeight(roomButtons.Length * Step - 2);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        // Files may name a room twice, or one that doesn't exist.
        var order = ((int[])GetEventValue(levelEvent)!).Concat(Enumerable.Range(0, roomButtons.Length));
        // The event's order comes first and all indexes follow, so Distinct keeps each room once
        // and puts missing ones at the end. With four rooms, [2, 2, 9] becomes 2, 0, 1, 3.
        container.SetOrder(order.Where(room => room >= 0 && room < roomButtons.Length).Distinct().Select(room => roomButtons[room]));
    }

    public override void Save(LevelEvent_Base levelEvent) =>
        SetEventValue(levelEvent, container.items.Select(button => Array.IndexOf(roomButtons, button)).ToArray());
}
