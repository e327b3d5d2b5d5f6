/*
 * Describes a row's move: the target room, the place in the drawing order, the layer, and how the
 * other rows react. A null in a nullable setting leaves that aspect of the row unchanged, so one
 * event can alter a single thing.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>
/// The values are cast to room indexes, so Room1 must stay 0 and the sequence must have no gaps.
/// </summary>
public enum RoomSelectType
{
    Room1,
    Room2,
    Room3,
    Room4,
}

/// <summary>How the other rows make room.</summary>
public enum CharacterReorderType
{
    Smooth,
    Instant,
    None,
}

/// <summary>Moves a row to another room or to another place in the drawing order.</summary>
[LevelEventInfo(defaultRow: 0)]
public sealed partial class LevelEvent_ReorderRow : LevelEvent_Base
{
    [JsonProperty, EnumInfo(asInt: true)]
    public RoomSelectType? newRoom { get; set; } = RoomSelectType.Room1;

    /// <summary>
    /// Counts from 1; Run subtracts one to get the depth.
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

    /// <summary>
    /// A layer that is already set keeps the field enabled outside advanced mode.
    /// </summary>
    public bool EnableLayerIf() => isAdvanced || sortingLayerName.HasValue;

    public bool EnableSortingOrderIf() => isAdvanced || sortingOrder.HasValue;
}
