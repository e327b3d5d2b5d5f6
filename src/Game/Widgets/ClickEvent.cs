namespace Zomvara;

/// <summary>Raises an event for a click with any mouse button.</summary>
public class ClickEvent : Component, IPointerClick
{
    public event Action? PointerClick;

    public void OnPointerClick(PointerEvent e) => PointerClick?.Invoke();
}
