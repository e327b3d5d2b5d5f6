/*
 * Moves a row to another room, drawing depth or layer, and lays the affected rooms out again. Run
 * changes the room first, then depth and layer, and repositions last, when the row already belongs
 * to its new room. An exact sortingOrder takes precedence over order, which goes through Reorder
 * and the game's shared rowSortOrder.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>
/// The number of each member is the index of its room in game.rooms, so Room1 is 0. Changing their
/// order would change which room an event means.
/// </summary>
public enum RoomSelectType
{
    Room1,
    Room2,
    Room3,
    Room4,
}

/// <summary>How the other rows of the room change places.</summary>
public enum CharacterReorderType
{
    Smooth,
    Instant,
    None,
}

/// <summary>Moves a row to another room or to another place in the drawing order.</summary>
[LevelEventInfo(defaultRow: 0, categories: [EventCategory.RowFX])]
public sealed class LevelEvent_ReorderRow : LevelEvent_Base
{
    [JsonProperty, EnumInfo(asInt: true)]
    public RoomSelectType? newRoom { get; set; } = RoomSelectType.Room1;

    /// <summary>
    /// Counts from 1, while depths count from 0: 3 means depth 2.
    /// </summary>
    [JsonProperty, IntInfo(1, 16), Off]
    public int? order { get; set; } = 1;

    [JsonProperty, ToggleGroup]
    public CharacterReorderType transition { get; set; }

    [
        JsonProperty(enableIfMethod: nameof(EnableLayerIf)),
        Dropdown([nameof(ZVSortingLayer.Default), nameof(ZVSortingLayer.Background), nameof(ZVSortingLayer.Foreground)]),
        Off
    ]
    public ZVSortingLayer? sortingLayerName { get; set; } = ZVSortingLayer.Default;

    [JsonProperty(enableIfMethod: nameof(EnableSortingOrderIf)), Off]
    public int? sortingOrder { get; set; } = 0;

    public bool EnableLayerIf() => isAdvanced || sortingLayerName.HasValue;

    public bool EnableSortingOrderIf() => isAdvanced || sortingOrder.HasValue;

    public override string? GetTooltipText() =>
        TooltipText.OfRow(
            row,
            newRoom is { } other ? ZVString.GetEnumValue(other) : null,
            TooltipText.Named("editor.ReorderRow.order", order)
        );

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rows.ElementAtOrDefault(row) is not { ent: { } shown } moved)
                return;
            // Kept because moved.room is overwritten below, and the room that loses the row needs
            // a new layout too.
            var oldRoom = moved.room;
            // As uint a negative number becomes huge, so one comparison rejects both ends.
            var changesRoom = newRoom is { } to && (uint)to < (uint)game.rooms.Length;
            if (changesRoom)
            {
                moved.room = (int)newRoom!.Value;
                shown.transform.SetParent(game.rooms[moved.room].rowContainer, keepWorldPlace: false);
            }
            if (sortingOrder is { } exact)
                shown.SetSortOrder(exact, exactDepth: true);
            if (sortingLayerName is { } layer)
                shown.SetSortLayer(layer.ToSortingLayer());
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
        // The count is taken after Remove, so place can equal it and put the row last. With
        // 0,1,2,3, moving row 1 to place 2 gives 0,2,3 and then 0,2,1,3.
        all.Insert(Math.Clamp(place, 0, all.Count), row);
        var depth = 0;
        // Rows without an entity use up no depth, so the drawn ones are numbered without gaps.
        foreach (var number in all)
            if (game.rows[number].ent is { } drawn)
                drawn.SetSortOrder(depth++, exactDepth: false);
    }
}
