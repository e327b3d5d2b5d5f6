namespace Zomvara;

/// <summary>
/// A button that only the crosshair of the sleeve painter presses, so that mouse, keys and pads do the same. It acts on the press, and while
/// it is held if it has an action for that.
/// </summary>
public sealed class SleeveButton : Button
{
    private static readonly PointerEvent none = new();

    /// <summary>Called with true when the button goes down, and with false when it is let go.</summary>
    public Action<bool>? onHold { get; set; }

    public void Point(bool on)
    {
        if (on)
            base.OnPointerEnter(none);
        else
            base.OnPointerExit(none);
    }

    public override void OnPointerEnter(PointerEvent e) { }

    public override void OnPointerExit(PointerEvent e) { }

    public override void OnPointerDown(PointerEvent e) { }

    public override void OnPointerUp(PointerEvent e) { }

    public override void OnPointerClick(PointerEvent e) { }
}
