using ZVLevelEditor;
using Corner = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Chooses rooms: those of an event, or those whose events are shown.</summary>
public sealed class RoomsSelectionPopup : EditorPopup
{
    private const int LineHeight = 17;
    private const int Width = 62;

    private readonly Toggle[] toggles = new Toggle[ZVEditorConstants.OnTopIndex + 1];
    private Action<int[]>? onChanged;
    private RoomsUsage? roomsUsage;
    private int[] rooms = [];

    protected override string openSound => "sndEditorPopupSmall";
    protected override string closeSound => "sndEditorPopdownSmall";

    /// <param name="beside">The button that opens the popup.</param>
    /// <param name="shown">The rooms so far.</param>
    /// <param name="usage">What the type of the event allows. Null allows everything, for the filter.</param>
    /// <param name="changed">Gets the rooms after each click.</param>
    public void Show(RectTransform beside, int[] shown, RoomsUsage? usage, Action<int[]> changed)
    {
        (rooms, roomsUsage, onChanged) = (shown, usage, changed);
        var offersTop = OffersTop(usage);
        toggles[ZVEditorConstants.OnTopIndex].gameObject.SetActive(offersTop);
        UpdateUI();
        Open(beside, Width, (offersTop ? toggles.Length : ZVEditorConstants.RoomCount) * LineHeight);
    }

    public static bool OffersTop(RoomsUsage? usage) => usage is null or RoomsUsage.ManyRoomsAndOnTop or RoomsUsage.OneRoomOrOnTop;

    /// <summary>The rooms after a click on one of them. At least one stays, and for events the layer above all rooms excludes these.</summary>
    public static int[] Click(int[] rooms, int room, RoomsUsage? usage)
    {
        const int top = ZVEditorConstants.OnTopIndex;
        if (usage is RoomsUsage.OneRoom or RoomsUsage.OneRoomOrOnTop || usage is not null && (room == top || rooms.Contains(top)))
            return [room];
        if (!rooms.Contains(room))
            return [.. rooms, room];
        return rooms.Length > 1 ? Array.FindAll(rooms, other => other != room) : rooms;
    }

    protected override void Build()
    {
        for (var i = 0; i < toggles.Length; i++)
        {
            var room = i;
            toggles[i] = UI.CheckBox(panel, RoomChoices.NameOf(i));
            toggles[i].rectTransform.Put(Corner.UpperLeft, Margin, -Margin - i * LineHeight, Width, UI.FieldHeight);
            toggles[i].gameObject.AddComponent<ClickReport>().onClick = () => ToggleClicked(room);
        }
    }

    private void ToggleClicked(int room)
    {
        LevelEditorPlaySound("sndButtonRadio", MixerPath.LevelEditorInspectorPanel);
        rooms = Click(rooms, room, roomsUsage);
        UpdateUI();
        onChanged?.Invoke(rooms);
    }

    private void UpdateUI()
    {
        for (var i = 0; i < toggles.Length; i++)
            toggles[i].SetSilently(rooms.Contains(i));
    }
}
