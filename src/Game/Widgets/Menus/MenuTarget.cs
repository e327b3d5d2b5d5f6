namespace Zomvara;

/// <summary>Lets the mouse choose something in a menu that is played with keys. The pointer highlights it, and a click confirms.</summary>
public sealed class MenuTarget : Component, IPointerEnter, IPointerClick
{
    public Action? onPointed;
    public Action? onClick;

    public void OnPointerEnter(PointerEvent e) => onPointed?.Invoke();

    public void OnPointerClick(PointerEvent e)
    {
        if (e.button != 0)
            return;
        // The pointer may rest on this place since before the menu moved there.
        onPointed?.Invoke();
        onClick?.Invoke();
    }
}
