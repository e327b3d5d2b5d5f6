using System.Numerics;

namespace ZVLevelEditor;

/// <summary>Follows the pointer while it is held down on this rectangle.</summary>
internal sealed class DragArea : Component, IPointerDown, IDrag
{
    /// <summary>Gets the place in shares of the rectangle, from the lower left. Beyond an edge, it is the edge.</summary>
    public Action<Vector2>? onMoved;

    public void OnPointerDown(PointerEvent e) => Follow(e);

    public void OnDrag(PointerEvent e) => Follow(e);

    private void Follow(PointerEvent e)
    {
        if (e.button != 0)
            return;
        var area = (RectTransform)transform;
        var share = (area.ScreenToLocal(e.position) - area.rect.position) / area.size;
        onMoved?.Invoke(Vector2.Clamp(share, Vector2.Zero, Vector2.One));
    }
}
