using System.Numerics;

namespace Zomvara;

/// <summary>
/// Shows a larger copy of a place behind it while the room's camera shakes or turns, because the camera then sees beyond the place's edges.
/// </summary>
public sealed class PlaceEdges : ZVBase
{
    private const float Larger = 1.12f;
    private const int OrdersBehind = 100;

    /// <summary>The corner of the unscrolled picture.</summary>
    public Transform picture = null!;

    private readonly List<SheetSprite> layers = [];
    private SheetSprite[] copies = [];
    private Transform? copy;

    public void Add(SheetSprite layer) => layers.Add(layer);

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // However far a place is scrolled, its own room is the nearest.
        var room = ZVRoom.RoomAt(picture.position + new Vector3(ZVRoom.RoomsXOffset / 2, 0, 0));
        var isSeen = room is not null && room.zvCamera.looksBeyond;
        copy?.gameObject.SetActive(isSeen);
        if (!isSeen)
            return;
        if (copy is null)
            MakeCopy();
        var middle = room!.transform.position + new Vector3(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight, 0) / 2;
        copy!.position = middle + (transform.position - middle) * Larger;
        for (var i = 0; i < layers.Count; i++)
        {
            var (from, to) = (layers[i], copies[i]);
            to.visible = from.Exists() && from.visible && from.gameObject.activeInHierarchy && from.sortingLayer == SortingLayer.Background;
            if (!to.visible)
                continue;
            to.sprite = from.sprite;
            to.color = from.color;
            to.transform.localPosition = from.transform.position - transform.position;
        }
    }

    private void MakeCopy()
    {
        copy = new GameObject("BeyondTheEdges", transform) { transform = { localScale = new Vector3(Larger, Larger, 1) } }.transform;
        copies = [.. layers.Select(Copy)];
    }

    private SheetSprite Copy(SheetSprite layer)
    {
        var made = new GameObject(layer.gameObject.name, copy).AddComponent<SheetSprite>();
        made.sortingLayer = SortingLayer.Background;
        made.sortingOrder = layer.sortingOrder - OrdersBehind;
        return made;
    }
}
