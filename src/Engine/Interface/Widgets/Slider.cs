using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A slider. The player sets its value by dragging, with a click on the track or with the arrow keys.</summary>
public class Slider : Selectable, IBeginDrag, IDrag, IEndDrag
{
    private const int KeySteps = 10;

    private float low;
    private float high = 1;
    private float value_;
    private bool whole;
    private bool vertical_;

    /// <summary>The filled part of the track, which grows with the value.</summary>
    public RectTransform? fill { get; set; }

    /// <summary>The handle. It moves within its parent, the track.</summary>
    public RectTransform? handle { get; set; }

    /// <summary>True for a slider from the bottom up, false for one from left to right.</summary>
    public bool vertical
    {
        get => vertical_;
        set
        {
            vertical_ = value;
            ShowValue();
        }
    }
    public float minValue
    {
        get => low;
        set
        {
            low = value;
            Set(value_, notify: true);
            ShowValue();
        }
    }
    public float maxValue
    {
        get => high;
        set
        {
            high = value;
            Set(value_, notify: true);
            ShowValue();
        }
    }
    public bool wholeNumbers
    {
        get => whole;
        set
        {
            whole = value;
            Set(value_, notify: true);
        }
    }
    public float value
    {
        get => value_;
        set => Set(value, notify: true);
    }

    /// <summary>The position of the value between its limits, from 0 to 1.</summary>
    public float normalizedValue
    {
        get => high == low ? 0 : (value_ - low) / (high - low);
        set => this.value = low + (high - low) * value;
    }

    public Action<float>? onValueChanged { get; set; }

    /// <summary>How far an arrow key moves the value at least, for a slider whose listener lets it stop only at some values.</summary>
    public Func<float>? leastKeyStep { get; set; }

    public void SetSilently(float value) => Set(value, notify: false);

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (e.button == 0 && isInteractable)
            Follow(e.position);
    }

    public virtual void OnBeginDrag(PointerEvent e) { }

    public virtual void OnDrag(PointerEvent e)
    {
        if (e.button == 0 && isInteractable)
            Follow(e.position);
    }

    public virtual void OnEndDrag(PointerEvent e) { }

    protected override void OnCreate()
    {
        base.OnCreate();
        ShowValue();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!isSelected || !isInteractable)
            return;
        var step = MathF.Max(whole ? 1 : (high - low) / KeySteps, leastKeyStep?.Invoke() ?? 0);
        if (KeyRepeat.Pressed(vertical_ ? Key.Up : Key.Right))
            value = value_ + step;
        else if (KeyRepeat.Pressed(vertical_ ? Key.Down : Key.Left))
            value = value_ - step;
    }

    private void Follow(Vector2 screen)
    {
        var track = handle?.parent as RectTransform ?? rectTransform;
        var point = track.ScreenToLocal(screen) - track.rect.position;
        var length = vertical_ ? track.height : track.width;
        if (length > 0)
            normalizedValue = Math.Clamp((vertical_ ? point.Y : point.X) / length, 0, 1);
    }

    private void Set(float wanted, bool notify)
    {
        if (!float.IsFinite(wanted))
            return;
        if (whole)
            wanted = MathF.Round(wanted);
        wanted = Math.Clamp(wanted, MathF.Min(low, high), MathF.Max(low, high));
        if (wanted == value_)
            return;
        value_ = wanted;
        ShowValue();
        if (notify)
            onValueChanged?.Invoke(wanted);
    }

    private void ShowValue()
    {
        var at = Math.Clamp(normalizedValue, 0, 1);
        if (handle is { } h)
        {
            h.anchorMin = vertical_ ? new Vector2(.5f, at) : new Vector2(at, .5f);
            h.anchorMax = h.anchorMin;
        }
        if (fill is { } f)
            f.anchorMax = vertical_ ? new Vector2(1, at) : new Vector2(at, 1);
    }
}
