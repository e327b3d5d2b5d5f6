/*
 * Turns a pointer click into one of three events without arguments, chosen by the button number;
 * any other number, or an event without subscribers, does nothing.
 */
namespace Zomvara;

/// <summary>Raises an event for each mouse button's clicks.</summary>
public class MouseClickHandler : Component, IPointerClick
{
    public event Action? leftClick;
    public event Action? rightClick;
    public event Action? middleClick;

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
