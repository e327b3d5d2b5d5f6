using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A scroll bar. It shows the position in a view's content (1 is the top of a vertical one) and how much of the content is visible.
/// </summary>
public class Scrollbar : Selectable, IBeginDrag, IDrag
{
    /// <summary>The minimum size of the handle as a share of the track.</summary>
    public const float MinSize = .04f;

    /// <summary>The minimum length of the handle, which has to hold its frame and its grip.</summary>
    private const float MinUnits = 15;

    private float value_ = 1;
    private float size_ = 1;
    private float grab;
    private bool vertical_ = true;

    /// <summary>The handle. It moves within its parent, the track.</summary>
    public RectTransform? handle { get; set; }
    public bool vertical
    {
        get => vertical_;
        set
        {
            vertical_ = value;
            ShowValue();
        }
    }
    public float value
    {
        get => value_;
        set => Set(value, notify: true);
    }

    /// <summary>The visible share of the content.</summary>
    public float size
    {
        get => size_;
        set
        {
            value = Math.Clamp(value, MinSize, 1);
            if (size_ == value)
                return;
            size_ = value;
            ShowValue();
        }
    }

    public Action<float>? onValueChanged { get; set; }

    /// <summary>The callback of the scroll view, apart from <see cref="onValueChanged"/> so that other code can't replace it.</summary>
    internal Action<float>? Moved { get; set; }

    public void SetSilently(float value) => Set(value, notify: false);

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (e.button != 0 || !isInteractable || handle is null)
            return;
        var at = Along(e.position);
        var start = value_ * (1 - ShownSize);
        // After a press beside the handle, its middle jumps to the pointer.
        grab = at >= start && at <= start + ShownSize ? at - start : ShownSize / 2;
        Follow(at);
    }

    public void OnBeginDrag(PointerEvent e) { }

    public void OnDrag(PointerEvent e)
    {
        if (e.button == 0 && isInteractable && handle is not null)
            Follow(Along(e.position));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ShowValue();
    }

    /// <summary>The handle's share of the track.</summary>
    private float ShownSize
    {
        get
        {
            if (handle?.parent is not RectTransform track)
                return size_;
            var length = vertical_ ? track.height : track.width;
            return length <= 0 ? size_ : MathF.Min(1, MathF.Max(size_, MinUnits / length));
        }
    }

    private float Along(Vector2 screen)
    {
        var track = (RectTransform)handle!.parent!;
        var point = track.ScreenToLocal(screen) - track.rect.position;
        return vertical_ ? point.Y / MathF.Max(1, track.height) : point.X / MathF.Max(1, track.width);
    }

    private void Follow(float at)
    {
        if (ShownSize < 1)
            value = (at - grab) / (1 - ShownSize);
    }

    private void Set(float wanted, bool notify)
    {
        if (!float.IsFinite(wanted))
            return;
        wanted = Math.Clamp(wanted, 0, 1);
        if (wanted == value_)
            return;
        value_ = wanted;
        ShowValue();
        if (!notify)
            return;
        Moved?.Invoke(wanted);
        onValueChanged?.Invoke(wanted);
    }

    private void ShowValue()
    {
        if (handle is not { } h)
            return;
        var (length, start) = (ShownSize, value_ * (1 - ShownSize));
        h.anchorMin = vertical_ ? new Vector2(0, start) : new Vector2(start, 0);
        h.anchorMax = vertical_ ? new Vector2(1, start + length) : new Vector2(start + length, 1);
    }
}
