/*
 * Picks the event that belongs to the clicked button and raises it; other button numbers, or an
 * event without listeners, do nothing.
 */
namespace Zomvara;

/// <summary>Tells of clicks, each button apart.</summary>
public class MouseClickHandler : Component, IPointerClick
{
    public event Action? leftClick,
        rightClick,
        middleClick;

    public void OnPointerClick(PointerEvent e) =>
        (
            e.button switch
            {
                0 => leftClick,
                1 => rightClick,
                2 => middleClick,
                _ => null,
            }
        )?.Invoke();
}
