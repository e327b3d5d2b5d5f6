using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Where a view stands in its content (vertical: 1 is the top) and how much of it is seen.</summary>
public class Scrollbar : Selectable, IBeginDrag, IDrag
{
    /// <summary>Smaller handles could not be caught.</summary>
    public const float SmallestSize = .04f;

    /// <summary>Room for the handle's frame and its grip.</summary>
    private const float SmallestUnits = 15;

    private float value_ = 1;

    private float size_ = 1;

    private float grab;
    private bool vertical_ = true;

    /// <summary>Its parent is the way that it can go.</summary>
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

    /// <summary>The share of the content that is seen.</summary>
    public float size
    {
        get => size_;
        set
        {
            value = Math.Clamp(value, SmallestSize, 1);
            if (size_ == value)
                return;
            size_ = value;
            ShowValue();
        }
    }

    public Action<float>? onValueChanged { get; set; }

    /// <summary>The view's own ear, so that nobody drops it by listening too.</summary>
    internal Action<float>? Moved { get; set; }

    public void SetSilently(float value) => Set(value, notify: false);

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (e.button != 0 || !isInteractable || handle is null)
            return;
        var at = Along(e.position);
        var start = value_ * (1 - ShownSize);
        // Beside the handle its middle jumps to the pointer.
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
            var length = handle?.parent is RectTransform track
                ? vertical_
                    ? track.height
                    : track.width
                : 0;
            return length <= 0 ? size_ : MathF.Min(1, MathF.Max(size_, SmallestUnits / length));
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
