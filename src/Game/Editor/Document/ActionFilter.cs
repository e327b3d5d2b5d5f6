using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// Which events of the Actions tab are shown: by their types, and by their rooms. The level's file doesn't contain it. While that tab is open,
/// hidden events are never selected, so nothing happens to them unseen.
/// </summary>
public sealed class ActionFilter(EditorModel editor)
{
    private readonly HashSet<LevelEventType> hidden = [];
    private readonly HashSet<int> hiddenRooms = [];

    private static IEnumerable<int> allRooms => Enumerable.Range(0, ZVEditorConstants.OnTopIndex + 1);

    /// <summary>The rooms whose events are shown, with the layer above them.</summary>
    public int[] rooms => [.. allRooms.Where(RoomIsVisible)];

    public bool hidesAnything => hidden.Count > 0 || hiddenRooms.Count > 0;

    /// <summary>The type that the filter shows, if it is the only one.</summary>
    public LevelEventType? onlyType
    {
        get
        {
            if (hidden.Count == 0)
                return null;
            var shown = ZVEditorConstants.levelEventTabs[Tab.Actions].FindAll(ActionTypeIsVisible);
            return shown.Count == 1 ? shown[0] : null;
        }
    }

    public bool ActionTypeIsVisible(LevelEventType type) => !hidden.Contains(WithText(type));

    public bool RoomIsVisible(int room) => !hiddenRooms.Contains(room);

    /// <summary>On the other tabs, all events are visible.</summary>
    public bool EventIsVisible(LevelEvent_Base levelEvent) => editor.place.tab != Tab.Actions || Passes(levelEvent);

    public void ShowTypes(IEnumerable<LevelEventType> types, bool show)
    {
        foreach (var type in types)
            if (show)
                hidden.Remove(WithText(type));
            else
                hidden.Add(WithText(type));
        TellChanged();
    }

    /// <summary>Shows all events of this one's type and rooms, if the filter hides it: the author has just made it.</summary>
    public void Reveal(LevelEvent_Base levelEvent)
    {
        if (Passes(levelEvent))
            return;
        hiddenRooms.ExceptWith(levelEvent.rooms);
        ShowTypes([levelEvent.type], show: true);
    }

    public void Toggle(LevelEventType type) => ShowTypes([type], !ActionTypeIsVisible(type));

    /// <summary>Hides all other types.</summary>
    public void ShowOnly(params IEnumerable<LevelEventType> types)
    {
        hidden.UnionWith(ZVEditorConstants.levelEventTabs[Tab.Actions].Select(WithText));
        ShowTypes(types, show: true);
    }

    /// <summary>Hides the events of all other rooms.</summary>
    public void ShowRooms(int[] shown)
    {
        hiddenRooms.Clear();
        hiddenRooms.UnionWith(allRooms.Except(shown));
        TellChanged();
    }

    /// <summary>Another level is opened, and its author sees all of it.</summary>
    internal void Reset()
    {
        hidden.Clear();
        hiddenRooms.Clear();
    }

    private bool Passes(LevelEvent_Base levelEvent)
    {
        if (!hidesAnything || levelEvent.isBaseEvent || levelEvent.defaultTab != Tab.Actions)
            return true;
        if (!ActionTypeIsVisible(levelEvent.type))
            return false;
        var ignoresRooms = hiddenRooms.Count == 0 || levelEvent.roomsUsage == RoomsUsage.NotUsed;
        return ignoresRooms || editor.document.eventControls_rooms.Count == 0 || levelEvent.rooms.Any(RoomIsVisible);
    }

    private void TellChanged()
    {
        editor.selection.DropHidden();
        editor.document.Tell(EditorChange.Filter);
    }

    /// <summary>What advances a text goes with it.</summary>
    private static LevelEventType WithText(LevelEventType type) => type == LevelEventType.AdvanceText ? LevelEventType.FloatingText : type;
}
