using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves a decoration to another room, layer or depth.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed partial class LevelEvent_ReorderSprite : LevelEvent_Base
{
    [JsonProperty(customLocalizationKey: "editor.ReorderRow.newRoom"), EnumInfo(asInt: true)]
    public RoomSelectType? newRoom { get; set; } = RoomSelectType.Room1;

    [JsonProperty]
    public int? depth { get; set; } = 0;

    [JsonProperty, Dropdown([nameof(ZVSortingLayer.Default), nameof(ZVSortingLayer.Background), nameof(ZVSortingLayer.Foreground)]), Off]
    public ZVSortingLayer? sortingLayerName { get; set; } = ZVSortingLayer.Default;
}
