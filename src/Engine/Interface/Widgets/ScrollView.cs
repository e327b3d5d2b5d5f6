using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// Shows a part of a larger content. By default, content and viewport are anchored at their upper left corners. A normalized position of y
/// = 1 is the top. Views that move together override the handlers of wheel and drag.
/// </summary>
public class ScrollView : Component, IBeginDrag, IDrag, IEndDrag, IWheel
{
    private const float SlowDownPerSecond = .135f;
    private const float SlowestSpeed = 1;

    private Scrollbar? horizontalBar_;

    private Scrollbar? verticalBar_;
    private Vector2 speed;
    private bool dragged;
    private Vector2 grabbed;
    private Vector2 contentStart;
    private Vector2 offsetBefore;

    public RectTransform content { get; set; } = null!;
    public RectTransform viewport { get; set; } = null!;
    public bool horizontal { get; set; }
    public bool vertical { get; set; } = true;
    public Scrollbar? horizontalBar
    {
        get => horizontalBar_;
        set => Follow(ref horizontalBar_, value, v => horizontalNormalizedPosition = v);
    }
    public Scrollbar? verticalBar
    {
        get => verticalBar_;
        set => Follow(ref verticalBar_, value, v => verticalNormalizedPosition = v);
    }

    /// <summary>When true, the bars are hidden while the whole content is visible.</summary>
    public bool hideBars { get; set; } = true;

    /// <summary>Units for each turn of the wheel. 0 switches the wheel off.</summary>
    public float scrollSensitivity { get; set; } = 24;

    /// <summary>When true, the left mouse button drags the content.</summary>
    public bool draggable { get; set; } = true;

    /// <summary>When true, the content slides on after a drag.</summary>
    public bool inertia { get; set; } = true;

    public Action<Vector2>? onValueChanged { get; set; }

    public Vector2 velocity
    {
        get => speed;
        set => speed = value;
    }

    /// <summary>The position from 0 to 1. x = 0 is the left, y = 1 the top.</summary>
    public Vector2 normalizedPosition
    {
        get => new(horizontalNormalizedPosition, verticalNormalizedPosition);
        set
        {
            horizontalNormalizedPosition = value.X;
            verticalNormalizedPosition = value.Y;
        }
    }

    public float horizontalNormalizedPosition
    {
        get => Hidden.X <= 0 ? 0 : Math.Clamp(Offset.X / Hidden.X, 0, 1);
        set
        {
            // Elements that were just added count too.
            UILayout.Update();
            Offset = Offset with { X = Math.Clamp(value, 0, 1) * MathF.Max(0, Hidden.X) };
        }
    }

    public float verticalNormalizedPosition
    {
        get => Hidden.Y <= 0 ? 1 : 1 - Math.Clamp(Offset.Y / Hidden.Y, 0, 1);
        set
        {
            UILayout.Update();
            Offset = Offset with { Y = (1 - Math.Clamp(value, 0, 1)) * MathF.Max(0, Hidden.Y) };
        }
    }

    /// <summary>The distance from the content's upper left corner to the viewport's, in units to the right and down.</summary>
    public Vector2 Offset
    {
        get
        {
            var (view, whole) = (viewport.rect, ContentRect);
            return new Vector2(view.xMin - whole.xMin, whole.yMax - view.yMax);
        }
        set
        {
            var by = value - Offset;
            if (by == Vector2.Zero)
                return;
            content.anchoredPosition += new Vector2(-by.X, by.Y);
            ShowBars();
            onValueChanged?.Invoke(normalizedPosition);
        }
    }

    /// <summary>Scrolls just far enough to show an element.</summary>
    public void ScrollTo(RectTransform element)
    {
        UILayout.Update();
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        var low = viewport.InverseTransformPoint(corners[0]);
        var high = viewport.InverseTransformPoint(corners[2]);
        var view = viewport.rect;
        var at = Offset;
        if (vertical && high.Y > view.yMax)
            at.Y += view.yMax - high.Y;
        else if (vertical && low.Y < view.yMin)
            at.Y += MathF.Min(view.yMin - low.Y, view.yMax - high.Y);
        if (horizontal && low.X < view.xMin)
            at.X += low.X - view.xMin;
        else if (horizontal && high.X > view.xMax)
            at.X += MathF.Min(high.X - view.xMax, low.X - view.xMin);
        Offset = ClampOffset(at);
    }

    public virtual void OnWheel(PointerEvent e)
    {
        if (scrollSensitivity == 0 || !isActiveAndEnabled)
            return;
        speed = Vector2.Zero;
        var turns = e.scroll;
        // A view that scrolls only sideways does so with an ordinary wheel.
        if (horizontal && !vertical && turns.X == 0)
            turns = new Vector2(-turns.Y, 0);
        Offset = ClampOffset(Offset + new Vector2(horizontal ? turns.X : 0, vertical ? -turns.Y : 0) * scrollSensitivity);
    }

    public virtual void OnBeginDrag(PointerEvent e)
    {
        if (e.button != 0 || !draggable)
            return;
        dragged = true;
        speed = Vector2.Zero;
        grabbed = viewport.ScreenToLocal(e.pressPosition);
        contentStart = offsetBefore = Offset;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (!dragged)
            return;
        var way = viewport.ScreenToLocal(e.position) - grabbed;
        Offset = ClampOffset(contentStart + new Vector2(horizontal ? -way.X : 0, vertical ? way.Y : 0));
    }

    public virtual void OnEndDrag(PointerEvent e) => dragged = false;

    protected override void OnDisable()
    {
        base.OnDisable();
        dragged = false;
        speed = Vector2.Zero;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (dragged)
        {
            // The speed follows every frame, so that the content doesn't slide on if the pointer rested before the release.
            if (Time.unscaledDeltaTime > 0)
                speed = Vector2.Lerp(speed, (Offset - offsetBefore) / Time.unscaledDeltaTime, .5f);
            offsetBefore = Offset;
        }
        else if (inertia && speed != Vector2.Zero)
        {
            speed *= MathF.Pow(SlowDownPerSecond, Time.unscaledDeltaTime);
            if (speed.Length() < SlowestSpeed)
                speed = Vector2.Zero;
            var next = ClampOffset(Offset + speed * Time.unscaledDeltaTime);
            if (next == Offset)
                speed = Vector2.Zero;
            Offset = next;
        }
        else if (ClampOffset(Offset) is var inside && inside != Offset)
        {
            // The content became smaller.
            Offset = inside;
        }
        ShowBars();
    }

    private Rect ContentRect
    {
        get
        {
            // The content is a child of the viewport, so its local position is enough.
            var r = content.rect;
            var at = content.localPosition;
            return new Rect(
                r.x * content.localScale.X + at.X,
                r.y * content.localScale.Y + at.Y,
                r.width * content.localScale.X,
                r.height * content.localScale.Y
            );
        }
    }

    /// <summary>How much larger the content is than the viewport.</summary>
    private Vector2 Hidden
    {
        get
        {
            var (whole, view) = (ContentRect, viewport.rect);
            return new Vector2(whole.width - view.width, whole.height - view.height);
        }
    }

    private Vector2 ClampOffset(Vector2 offset)
    {
        var max = Vector2.Max(Hidden, Vector2.Zero);
        return new Vector2(horizontal ? Math.Clamp(offset.X, 0, max.X) : offset.X, vertical ? Math.Clamp(offset.Y, 0, max.Y) : offset.Y);
    }

    private static void Follow(ref Scrollbar? bar, Scrollbar? next, Action<float> move)
    {
        bar?.Moved = null;
        bar = next;
        next?.Moved = move;
    }

    private void ShowBars()
    {
        var (whole, view) = (ContentRect, viewport.rect);
        Show(horizontalBar, whole.width, view.width, horizontalNormalizedPosition);
        Show(verticalBar, whole.height, view.height, verticalNormalizedPosition);
    }

    private void Show(Scrollbar? bar, float whole, float seen, float at)
    {
        if (bar is null)
            return;
        bar.size = whole <= 0 ? 1 : seen / whole;
        bar.SetSilently(at);
        if (hideBars)
            bar.gameObject.SetActive(whole > seen + .01f);
    }
}
