/*
 * Turns an event into the control that draws it on the timeline. Make settles on a kind name, from
 * the event's attribute or else from its tab, and calls the constructor stored under that name.
 * BlockLayer later uses the same name to pick the pool of idle elements that the block draws from.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Which kind of block shows an event. Blocks of one kind also share their elements on the screen.</summary>
public static class BlockKinds
{
    /// <summary>
    /// Several names can lead to one class, yet each name has its own pool: an element made for
    /// "FreeTimeBeat" isn't reused for "AddOneshotBeat". A name given by an event's attribute must
    /// be a key here, or Make throws a KeyNotFoundException.
    /// </summary>
    private static readonly Dictionary<string, Func<LevelEvent_Base, LevelEventControl_Base>> kinds = new()
    {
        ["Song"] = static e => new LevelEventControl_Song(e),
        ["AddClassicBeat"] = static e => new LevelEventControl_AddClassicBeat(e),
        ["AddOneshotBeat"] = static e => new LevelEventControl_AddClassicBeat(e),
        ["FreeTimeBeat"] = static e => new LevelEventControl_AddClassicBeat(e),
        ["SetRowXs"] = static e => new LevelEventControl_SetRowXs(e),
        ["RowAction"] = static e => new LevelEventControl_RowAction(e),
        ["Action"] = static e => new LevelEventControl_Action(e),
        ["Comment"] = static e => new LevelEventControl_Action(e),
        ["ShowRooms"] = static e => new LevelEventControl_ShowRooms(e),
        ["Room"] = static e => new LevelEventControl_Room(e),
        ["Sprite"] = static e => new LevelEventControl_Sprite(e),
        ["Window"] = static e => new LevelEventControl_Window(e),
    };

    /// <summary>The kind of the tab's events that have none of their own.</summary>
    public static string DefaultControlName(Tab tab) =>
        tab switch
        {
            Tab.Song => "Song",
            Tab.Rows => "AddClassicBeat",
            Tab.Rooms => "ShowRooms",
            Tab.Sprites => "Sprite",
            Tab.Windows => "Window",
            _ => "Action",
        };

    public static LevelEventControl_Base Make(LevelEvent_Base levelEvent, Tab tab)
    {
        var kind = levelEvent.info?.attribute.block ?? DefaultControlName(tab);
        var block = kinds[kind](levelEvent);
        block.kind = kind;
        // Written to the event too, so that both agree on the tab.
        block.tab = levelEvent.tab = tab;
        return block;
    }
}
