/*
 * Keeps the lines in a list where the index decides the place: line i rests at -step * i. Each
 * added line gets a Grip, which passes drags with button 0 on to Begin, Drag and End. While a line
 * is dragged, the list is already reordered whenever the line reaches another place, and Slide
 * moves the others there. The order from before the drag is kept, to restore it on disabling and
 * to tell at the end whether anything changed.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A list whose lines the player sorts by dragging. The other lines make room, and the new order applies when the mouse button is released.
/// </summary>
public sealed class DraggableList : Component
{
    private const float SlideSeconds = .1f;

    private readonly List<RectTransform> items_ = [];
    private RectTransform[] orderBefore = [];
    private RectTransform? dragged;
    /// <summary>
    /// Added to the pointer's height, this gives the height of the dragged line, so the line
    /// doesn't jump to the pointer.
    /// </summary>
    private float grab;

    /// <summary>The distance from one line to the next in units.</summary>
    public float step { get; set; } = 12;

    /// <summary>The lines from the top down.</summary>
    public IReadOnlyList<RectTransform> items => items_;

    /// <summary>Called when the player has changed the order.</summary>
    public Action? onReordered { get; set; }

    public void Add(RectTransform item)
    {
        items_.Add(item);
        item.gameObject.AddComponent<Grip>(g => g.List = this);
        item.anchoredY = -step * (items_.Count - 1);
    }

    /// <summary>Puts the lines in this order at once.</summary>
    public void SetOrder(IEnumerable<RectTransform> order)
    {
        var wanted = order.ToArray();
        items_.Clear();
        items_.AddRange(wanted);
        for (var i = 0; i < items_.Count; i++)
        {
            Tweens.Kill(items_[i]);
            items_[i].anchoredY = -step * i;
        }
    }

    /// <summary>
    /// Disabling in the middle of a drag takes the drag back without calling onReordered. With no
    /// dragged line left, later Drag and End calls do nothing.
    /// </summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        if (dragged is null)
            return;
        dragged = null;
        SetOrder(orderBefore);
    }

    private void Begin(RectTransform item, PointerEvent e)
    {
        dragged = item;
        orderBefore = [.. items_];
        // Measured from where the button went down: a line at -24 pressed at -20 gives -4, so a
        // pointer at -35 puts it at -39.
        grab = item.anchoredY - Pointer(e.pressPosition);
        item.SetAsLastSibling();
    }

    private void Drag(PointerEvent e)
    {
        if (dragged is null)
            return;
        dragged.anchoredY = Math.Clamp(Pointer(e.position) + grab, -step * (items_.Count - 1), 0);
        // The nearest place wins: with a step of 12, a line at -31 is 2.58 steps down and takes
        // index 3.
        var to = Math.Clamp((int)MathF.Round(-dragged.anchoredY / step), 0, items_.Count - 1);
        if (items_[to] == dragged)
            return;
        items_.Remove(dragged);
        items_.Insert(to, dragged);
        Slide();
    }

    private void End()
    {
        if (dragged is null)
            return;
        // Cleared before Slide, which skips the dragged line and would otherwise leave it where it
        // was dropped.
        dragged = null;
        Slide();
        if (!orderBefore.AsSpan().SequenceEqual(items_.ToArray()))
            onReordered?.Invoke();
    }

    private void Remove(RectTransform item)
    {
        if (dragged == item)
            dragged = null;
        // The saved order must lose the line too, or OnDisable would put it back into the list.
        orderBefore = [.. orderBefore.Where(i => i != item)];
        if (items_.Remove(item) && isActiveAndEnabled)
            Slide();
    }

    private void Slide()
    {
        for (var i = 0; i < items_.Count; i++)
        {
            if (items_[i] == dragged)
                continue;
            Tweens.Kill(items_[i]);
            items_[i].TweenAnchoredY(-step * i, SlideSeconds, new() { unscaled = true });
        }
    }

    private float Pointer(Vector2 screen) => ((RectTransform)transform).ScreenToLocal(screen).Y;

    private sealed class Grip : Component, IBeginDrag, IDrag, IEndDrag
    {
        public DraggableList List = null!;

        public void OnBeginDrag(PointerEvent e)
        {
            if (e.button == 0)
                List.Begin((RectTransform)transform, e);
        }

        public void OnDrag(PointerEvent e)
        {
            if (e.button == 0)
                List.Drag(e);
        }

        public void OnEndDrag(PointerEvent e)
        {
            if (e.button == 0)
                List.End();
        }

        protected override void OnDestroy()
        {
            base.OnDestroy();
            List.Remove((RectTransform)transform);
        }
    }
}
