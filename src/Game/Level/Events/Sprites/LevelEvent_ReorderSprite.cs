using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves a decoration to another room, layer or depth.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed class LevelEvent_ReorderSprite : LevelEvent_Base
{
    [JsonProperty(customLocalizationKey: "editor.ReorderRow.newRoom"), EnumInfo(asInt: true)]
    public RoomSelectType? newRoom { get; set; } = RoomSelectType.Room1;

    [JsonProperty]
    public int? depth { get; set; } = 0;

    [JsonProperty, Dropdown([nameof(ZVSortingLayer.Default), nameof(ZVSortingLayer.Background), nameof(ZVSortingLayer.Foreground)]), Off]
    public ZVSortingLayer? sortingLayerName { get; set; } = ZVSortingLayer.Default;

    public override string GetTooltipText() =>
        TooltipText.Lines(
            newRoom is { } other ? ZVString.GetEnumValue(other) : null,
            depth is { } place ? $"{ZVString.Get("editor.depth")}{ZVString.colon}{place}" : null
        );

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (FindDecoration() is not { } decoration)
                return;
            if (newRoom is { } to && game.rooms.ElementAtOrDefault((int)to) is { } room)
                decoration.transform.SetParent(room.spriteContainer, keepWorldPlace: false);
            if (sortingLayerName is { } layer)
                decoration.renderer.sortingLayer = layer.ToSortingLayer();
            // Outside the default layer, decorations with a larger depth are drawn in front.
            if (depth is { } d)
                decoration.renderer.sortingOrder = decoration.renderer.sortingLayer == SortingLayer.Default ? -d : d;
        });
}
