using System.Numerics;

namespace Zomvara;

/// <summary>
/// Lets the mouse choose something in a menu that is played with keys. A pointer that comes here highlights it, and a click confirms. A
/// pointer that rests while the menu moves below it chooses nothing.
/// </summary>
public sealed class MenuTarget : Component, IPointerEnter, IPointerMove, IPointerClick
{
    public Action? onPointed;
    public Action? onClick;
    public double? secondsUntilNextClick { get; set; }

    /// <summary>Called when a click begins. Returns the seconds until the next one, where they depend on what this one does.</summary>
    public Func<double>? onClickBegins;

    double? IPointerClick.secondsUntilNextClick => onClickBegins?.Invoke() ?? secondsUntilNextClick;

    /// <summary>Where the pointer was before it reached this place, or where the place reached the pointer.</summary>
    private Vector2 start;
    private bool wasPointed;

    public void OnPointerEnter(PointerEvent e)
    {
        start = e.position - e.delta;
        wasPointed = false;
        OnPointerMove(e);
    }

    public void OnPointerMove(PointerEvent e)
    {
        // A hand that only rests on the mouse moves it a little too.
        if (wasPointed || (e.position - start).Length() < EventSystem.DragThresholdPixels)
            return;
        wasPointed = true;
        onPointed?.Invoke();
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (e.button != 0 || onClick is null)
            return;
        // The pointer may rest on this place since before the menu moved there.
        onPointed?.Invoke();
        onClick();
    }
}
