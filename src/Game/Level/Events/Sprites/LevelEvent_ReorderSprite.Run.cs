using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_ReorderSprite
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (FindDecoration() is not { } decoration)
                return;
            if (newRoom is { } to && game.rooms.ElementAtOrDefault((int)to) is { } room)
                decoration.transform.SetParent(room.spriteContainer, false);
            if (sortingLayerName is { } layer)
                decoration.renderer.sortingLayer = layer.ToSortingLayer();
            // Before and behind everything else, what is deeper comes later.
            if (depth is { } d)
                decoration.renderer.sortingOrder = decoration.renderer.sortingLayer == SortingLayer.Default ? -d : d;
        });
}
