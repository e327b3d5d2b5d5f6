/*
 * Holds what layout groups share: padding, alignment, the choice of children and their placement.
 * While enabled, a group is registered in its RectTransform's Layout field, where UILayout finds
 * it to measure it through Preferred and to run Arrange. Subclasses supply both the measuring and
 * OnArrange, and call MarkDirty when a setting changes.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Base of components that place their active children. The children's anchors become the upper left corner.</summary>
public abstract class LayoutGroup : Component
{
    private (float left, float top, float right, float bottom) padding_;
    private TextAnchor alignment = TextAnchor.UpperLeft;
    private bool arranging;

    public RectTransform rectTransform => (RectTransform)transform;
    public (float left, float top, float right, float bottom) padding
    {
        get => padding_;
        set
        {
            padding_ = value;
            MarkDirty();
        }
    }
    public TextAnchor childAlignment
    {
        get => alignment;
        set
        {
            alignment = value;
            MarkDirty();
        }
    }

    /// <summary>The size that the children need, with padding.</summary>
    internal abstract Vector2 Preferred { get; }

    /// <summary>Places the children now.</summary>
    public void Arrange()
    {
        if (arranging)
            return;
        // Resizing a child makes its RectTransform mark this group dirty; the flag drops those
        // marks, so arranging doesn't queue itself again. It is cleared even if OnArrange throws,
        // or the group would ignore all later changes.
        arranging = true;
        try
        {
            OnArrange();
        }
        finally
        {
            arranging = false;
        }
    }

    internal void MarkDirty()
    {
        if (!arranging && isActiveAndEnabled)
            UILayout.MarkDirty(rectTransform);
    }

    protected abstract void OnArrange();

    protected override void OnEnable()
    {
        base.OnEnable();
        // Registration comes first, because UILayout.MarkDirty looks for a Layout or Fitter on the
        // rectangle.
        rectTransform.Layout = this;
        MarkDirty();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (rectTransform.Layout == this)
            rectTransform.Layout = null;
    }

    /// <summary>
    /// When this returns false, rect can be null, so callers must skip the child.
    /// </summary>
    protected static bool TakesPart(Transform child, out RectTransform rect)
    {
        rect = (child as RectTransform)!;
        return rect is not null && child.gameObject.activeSelf && rect.Element is not { ignoreLayout: true };
    }

    /// <summary>Sets the child's upper left corner, measured right and down from this element's.</summary>
    protected static void PlaceChild(RectTransform child, float x, float y)
    {
        if (child.anchorMin != new Vector2(0, 1) || child.anchorMax != new Vector2(0, 1))
        {
            // The size is read before the anchors change, since moving them alters it. With both
            // anchors at one point, sizeDelta equals the size.
            var size = child.size;
            child.anchorMin = child.anchorMax = new Vector2(0, 1);
            child.sizeDelta = size;
        }
        // A child of 20 by 10 with a centred pivot, placed at (4, 6), gets (14, -11): y grows
        // upwards here.
        child.anchoredPosition = new Vector2(x + child.width * child.pivot.X, -y - child.height * (1 - child.pivot.Y));
    }
}
