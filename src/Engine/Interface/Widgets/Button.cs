namespace Zomvara.Engine;

/// <summary>A button.</summary>
public class Button : Selectable, IPointerClick
{
    /// <summary>The actions of a click, in the order in which they were added.</summary>
    public Action? onClick { get; set; }

    /// <summary>Set where a double click would do harm, as on a button that makes a copy.</summary>
    public double? secondsUntilNextClick { get; set; }

    /// <summary>Acts as if the button was clicked, if it can be used.</summary>
    public void Click()
    {
        if (isActiveAndEnabled && isInteractable)
            onClick?.Invoke();
    }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (e.button == 0)
            Click();
    }
}
