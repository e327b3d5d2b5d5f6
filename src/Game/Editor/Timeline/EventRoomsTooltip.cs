using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Shows for which rooms an event is: the numbers of all rooms, with those of the event lit up.</summary>
public sealed class EventRoomsTooltip : ZVEditorBase
{
    public const int Height = 10;
    private const int IconWidth = 9;
    private const int TopWidth = 22;

    private static readonly Color unused = Color.Rgb(0x5b5b5b);

    public Image[] roomIcons = [];

    /// <summary>The layer above all rooms, which is shown only if the event is for it.</summary>
    public Image topIcon = null!;

    public bool isOn { get; private set; }
    public int width => ZVEditorConstants.RoomCount * (IconWidth + 1) + (topIcon.gameObject.activeSelf ? TopWidth : 0);
    public RectTransform rectTransform => (RectTransform)transform;

    public static EventRoomsTooltip Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var row = RectTransform.Make("Rooms", parent);
            return row.gameObject.AddComponent<EventRoomsTooltip>(rooms =>
            {
                rooms.roomIcons = [.. Enumerable.Range(0, ZVEditorConstants.RoomCount).Select(room => Icon(room, IconWidth))];
                rooms.topIcon = Icon(ZVEditorConstants.OnTopIndex, TopWidth);
                rooms.topIcon.color = EditorLook.ColorOf(Tab.Rooms);
            });

            Image Icon(int room, int width)
            {
                var icon = EditorLook.Block(row, $"{room}", unused);
                icon.catchesPointer = false;
                icon.rectTransform.Put(TextAnchor.LowerLeft, room * (IconWidth + 1), 0, width, Height - 1);
                var sign = Text.Make(icon.transform, "Sign", RoomChoices.SignOf(room), TextAnchor.MiddleCenter, Theme.Paper);
                sign.font = Fonts.Small;
                sign.wrap = false;
                sign.rectTransform.Fill();
                return icon;
            }
        });

    /// <param name="rooms">The rooms of the event, or null if it has none.</param>
    public void SetRooms(int[]? rooms)
    {
        isOn = rooms is not null;
        gameObject.SetActive(isOn);
        if (rooms is null)
            return;
        for (var i = 0; i < roomIcons.Length; i++)
            roomIcons[i].color = rooms.Contains(i) ? EditorLook.ColorOf(Tab.Rooms) : unused;
        topIcon.gameObject.SetActive(rooms.Any(room => room >= roomIcons.Length));
    }
}
