namespace Zomvara;

/// <summary>
/// A button that only the crosshair of the sleeve painter presses, so that mouse, keys and pads do the same. It acts on the press, and while
/// it is held if it has an action for that.
/// </summary>
public sealed class SleeveButton : Button
{
    /// <summary>Called with true when the button goes down, and with false when it is let go.</summary>
    public Action<bool>? onHold { get; set; }

    public void Point(bool on) => base.ShowPointer(on);

    protected override void ShowPointer(bool isOver) { }

    public override void OnPointerDown(PointerEvent e) { }

    public override void OnPointerUp(PointerEvent e) { }

    public override void OnPointerClick(PointerEvent e) { }
}
