namespace Zomvara.Engine;

/// <summary>Does something when it is clicked.</summary>
public class Button : Selectable, IPointerClick
{
    /// <summary>Run in the order in which they were added.</summary>
    public Action? onClick { get; set; }

    /// <summary>Does what a click does, if the button can be used.</summary>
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
