using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A rectangle of the interface. Its anchors are two points in the parent's rectangle, from 0 to 1. Where both are the same point, the
/// rectangle has a size of its own; else it stretches with the parent. y grows upwards. Changes take effect at once, for children too.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 anchorMin_ = new(.5f);
    private Vector2 anchorMax_ = new(.5f);
    private Vector2 pivot_ = new(.5f);
    private Vector2 place = Vector2.Zero;
    private Vector2 sizeDelta_ = new(100);
    private Canvas? canvas_;
    private int canvasStamp = -1;

    /// <summary>Counts changes of the tree: when a rectangle gets another parent, or a canvas is switched on or off.</summary>
    internal static int TreeStamp;

    // Components of this object that are needed often
    internal Graphic? Graphic;
    internal CanvasGroup? Group;
    internal ClipRect? Clip;
    internal LayoutGroup? Layout;
    internal LayoutElement? Element;
    internal SizeFitter? Fitter;
    internal bool AwaitsLayout;

    public Vector2 size { get; private set; } = new(100);
    public float width => size.X;
    public float height => size.Y;

    /// <summary>The rectangle relative to its pivot.</summary>
    public Rect rect => new(-pivot_.X * size.X, -pivot_.Y * size.Y, size.X, size.Y);

    public Vector2 anchorMin
    {
        get => anchorMin_;
        set
        {
            if (anchorMin_ == value)
                return;
            anchorMin_ = value;
            Refresh();
        }
    }
    public Vector2 anchorMax
    {
        get => anchorMax_;
        set
        {
            if (anchorMax_ == value)
                return;
            anchorMax_ = value;
            Refresh();
        }
    }

    /// <summary>The point (0 to 1) that lies on the position, and around which the rectangle rotates and scales.</summary>
    public Vector2 pivot
    {
        get => pivot_;
        set
        {
            if (pivot_ == value)
                return;
            pivot_ = value;
            Refresh(always: true);
        }
    }

    /// <summary>The position of the pivot, relative to the anchors.</summary>
    public Vector2 anchoredPosition
    {
        get => place;
        set
        {
            if (place == value)
                return;
            place = value;
            Refresh();
        }
    }

    /// <summary>How much larger the rectangle is than the space between its anchors.</summary>
    public Vector2 sizeDelta
    {
        get => sizeDelta_;
        set
        {
            if (sizeDelta_ == value)
                return;
            sizeDelta_ = value;
            Refresh();
        }
    }

    public float anchoredX
    {
        get => place.X;
        set => anchoredPosition = place with { X = value };
    }
    public float anchoredY
    {
        get => place.Y;
        set => anchoredPosition = place with { Y = value };
    }

    /// <summary>The offset from the lower anchor to the lower left corner.</summary>
    public Vector2 offsetMin
    {
        get => place - sizeDelta_ * pivot_;
        set
        {
            var by = value - offsetMin;
            sizeDelta_ -= by;
            place += by * (Vector2.One - pivot_);
            Refresh();
        }
    }

    /// <summary>The offset from the upper anchor to the upper right corner.</summary>
    public Vector2 offsetMax
    {
        get => place + sizeDelta_ * (Vector2.One - pivot_);
        set
        {
            var by = value - offsetMax;
            sizeDelta_ += by;
            place += by * pivot_;
            Refresh();
        }
    }

    /// <summary>The canvas that contains the rectangle, or null.</summary>
    public Canvas? canvas
    {
        get
        {
            if (canvasStamp == TreeStamp)
                return canvas_;
            canvasStamp = TreeStamp;
            return canvas_ = FindCanvas();
        }
    }

    /// <summary>Makes an object with a rectangle.</summary>
    public static RectTransform Make(string name, Transform? parent) =>
        (RectTransform)new GameObject(name, parent, new RectTransform()).transform;

    /// <summary>
    /// Gives it a fixed size, and a position relative to a corner, an edge or the middle of the parent. That point becomes its pivot too.
    /// </summary>
    public RectTransform Put(TextAnchor corner, float x, float y, float width, float height)
    {
        anchorMin_ = anchorMax_ = pivot_ = Point(corner);
        place = new Vector2(x, y);
        sizeDelta_ = new Vector2(width, height);
        Refresh(always: true);
        return this;
    }

    /// <summary>Stretches it along the lower (0) or upper (1) edge of the parent, with margins at both ends.</summary>
    public RectTransform PutAcross(float edge, float y, float height, float left = 0, float right = 0)
    {
        anchorMin_ = new Vector2(0, edge);
        anchorMax_ = new Vector2(1, edge);
        pivot_ = new Vector2(0, edge);
        place = new Vector2(left, y);
        sizeDelta_ = new Vector2(-left - right, height);
        Refresh(always: true);
        return this;
    }

    /// <summary>Stretches it over its parent, with margins.</summary>
    public RectTransform Fill(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        anchorMin_ = Vector2.Zero;
        anchorMax_ = Vector2.One;
        sizeDelta_ = new Vector2(-left - right, -bottom - top);
        place = new Vector2(left, bottom) + sizeDelta_ * pivot_;
        Refresh(always: true);
        return this;
    }

    /// <summary>Sets the size, whatever the anchors are.</summary>
    public void SetSize(float? width = null, float? height = null)
    {
        var between = ParentRect.size * (anchorMax_ - anchorMin_);
        sizeDelta = new Vector2(width is { } w ? w - between.X : sizeDelta_.X, height is { } h ? h - between.Y : sizeDelta_.Y);
    }

    /// <summary>Corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var r = rect;
        corners[0] = TransformPoint(new Vector3(r.xMin, r.yMin, 0));
        corners[1] = TransformPoint(new Vector3(r.xMin, r.yMax, 0));
        corners[2] = TransformPoint(new Vector3(r.xMax, r.yMax, 0));
        corners[3] = TransformPoint(new Vector3(r.xMax, r.yMin, 0));
    }

    /// <summary>Converts a point of the screen (pixels from the lower left) to a point relative to the pivot.</summary>
    public Vector2 ScreenToLocal(Vector2 screen)
    {
        var world = canvas?.ScreenToWorld(screen) ?? new Vector3(screen, 0);
        var local = InverseTransformPoint(world);
        return new Vector2(local.X, local.Y);
    }

    public Vector2 LocalToScreen(Vector2 local)
    {
        var world = TransformPoint(new Vector3(local, 0));
        return canvas?.WorldToScreen(world) ?? new Vector2(world.X, world.Y);
    }

    public bool ContainsScreenPoint(Vector2 screen) => rect.Contains(ScreenToLocal(screen));

    public Tween TweenAnchoredPosition(Vector2 to, float seconds, TweenOptions o = default) =>
        Tween.To(() => anchoredPosition, v => anchoredPosition = v, to, seconds, o.On(this));

    public Tween TweenAnchoredX(float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => place.X, v => anchoredX = v, to, seconds, o.On(this));

    public Tween TweenAnchoredY(float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => place.Y, v => anchoredY = v, to, seconds, o.On(this));

    public Tween TweenSize(Vector2 to, float seconds, TweenOptions o = default) =>
        Tween.To(() => sizeDelta, v => sizeDelta = v, to, seconds, o.On(this));

    /// <summary>The position of an anchor point, between the lower left corner (0, 0) and the upper right one (1, 1).</summary>
    public static Vector2 Point(TextAnchor corner) => new((int)corner % 3 / 2f, 1 - (int)corner / 3 / 2f);

    internal void MarkDirty() => canvas?.MarkDirty();

    protected override void OnEnable()
    {
        base.OnEnable();
        ShownOrHidden();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        EventSystem.NoteHidden(gameObject);
        ShownOrHidden();
    }

    protected override void LocalPositionWasSet()
    {
        base.LocalPositionWasSet();
        place = new Vector2(localPosition.X, localPosition.Y) - AnchorPoint(ParentRect);
    }

    protected override void ParentWasSet()
    {
        base.ParentWasSet();
        TreeStamp++;
        Refresh();
        MarkDirty();
    }

    protected override void ChildrenChanged()
    {
        base.ChildrenChanged();
        Layout?.MarkDirty();
        MarkDirty();
    }

    protected override void WasMoved()
    {
        base.WasMoved();
        // A canvas that moves with its camera doesn't need to be painted again.
        if (canvas is { } ground && ground.transform != this)
            ground.MarkDirty();
    }

    private Rect ParentRect => parent is RectTransform r ? r.rect : default;

    private Vector2 AnchorPoint(Rect outer) => outer.position + outer.size * (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_);

    /// <summary>Updates size and position. Children are updated only if the size or the pivot has changed.</summary>
    private void Refresh(bool always = false)
    {
        var outer = ParentRect;
        var before = size;
        size = outer.size * (anchorMax_ - anchorMin_) + sizeDelta_;
        PlaceAt(new Vector3(AnchorPoint(outer) + place, localPosition.Z));
        if (size == before && !always)
            return;
        for (var i = 0; i < childCount; i++)
            if (GetChild(i) is RectTransform child)
                child.Refresh();
        Graphic?.SizeWasSet();
        Layout?.MarkDirty();
        MarkParentLayout();
        MarkDirty();
    }

    private void ShownOrHidden()
    {
        MarkParentLayout();
        MarkDirty();
    }

    private void MarkParentLayout()
    {
        if (parent is RectTransform { Layout: { } layout })
            layout.MarkDirty();
    }

    private Canvas? FindCanvas()
    {
        Canvas? found = null;
        for (Transform? t = this; t is not null; t = t.parent)
            if (t.gameObject.GetComponent<Canvas>() is { } c)
                found = c;
        return found;
    }
}
