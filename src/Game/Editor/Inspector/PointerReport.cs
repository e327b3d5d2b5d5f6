namespace Zomvara;

/// <summary>Reports when the pointer reaches a widget and when it leaves it.</summary>
internal sealed class PointerReport : Component, IPointerEnter, IPointerExit
{
    public Action? onEnter;
    public Action? onExit;

    public void OnPointerEnter(PointerEvent e) => onEnter?.Invoke();

    public void OnPointerExit(PointerEvent e) => onExit?.Invoke();
}
