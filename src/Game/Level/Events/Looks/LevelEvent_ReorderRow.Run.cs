/*
 * Moves a row to another room, changes its drawing order or layer, and then lets the affected
 * rooms rearrange their rows. The room changes first, so that the final repositioning works with
 * the new membership.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_ReorderRow
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rows.ElementAtOrDefault(row) is not { ent: { } shown } moved)
                return;
            // Kept because moved.room is overwritten below, and the room left behind must close
            // its gap too.
            var oldRoom = moved.room;
            // A room the level lacks is ignored: with three rooms, Room4 is 3, and 3 < 3 fails.
            var changesRoom = newRoom is { } to && (int)to < game.rooms.Length;
            if (changesRoom)
            {
                moved.room = (int)newRoom!.Value;
                shown.transform.SetParent(game.rooms[moved.room].rowContainer, false);
            }
            if (sortingOrder is { } exact)
                shown.SetSortOrder(exact, true);
            if (sortingLayerName is { } layer)
                shown.SetSortLayer(layer.ToSortingLayer());
            // The order counts from 1 and sortDepth from 0, so order 3 at depth 2 changes nothing.
            // An exact sortingOrder takes precedence.
            var reorders = sortingOrder is null && order is { } place && place - 1 != shown.sortDepth;
            if (reorders)
                Reorder(order!.Value - 1);
            if (!reorders && !changesRoom || transition == CharacterReorderType.None)
                return;
            var instant = transition == CharacterReorderType.Instant;
            game.rooms[oldRoom].RepositionRowsAndStrips(instant);
            if (changesRoom)
                game.rooms[moved.room].RepositionRowsAndStrips(instant);
        });

    private void Reorder(int place)
    {
        var all = game.rowSortOrder;
        all.Remove(row);
        // With the row already removed, Count is the last valid position: among four rows, place
        // 15 becomes 3.
        all.Insert(Math.Clamp(place, 0, all.Count), row);
        // Rows without an entity use up no depth.
        var depth = 0;
        foreach (var number in all)
            if (game.rows[number].ent is { } drawn)
                drawn.SetSortOrder(depth++, false);
    }
}
