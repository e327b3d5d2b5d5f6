namespace Zomvara;

/// <summary>Tells of a click with any button.</summary>
public class ClickEvent : Component, IPointerClick
{
    public event Action? PointerClick;

    public void OnPointerClick(PointerEvent e) => PointerClick?.Invoke();
}
