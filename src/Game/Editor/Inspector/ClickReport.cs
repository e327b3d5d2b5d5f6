namespace Zomvara;

/// <summary>Reports clicks on a widget, after the widget itself has handled them.</summary>
internal sealed class ClickReport : Component, IPointerClick
{
    public Action? onClick;

    public double? secondsUntilNextClick { get; set; }

    /// <summary>Gets the number of the mouse button.</summary>
    public Action<int>? onAnyClick;

    public void OnPointerClick(PointerEvent e)
    {
        if (e.button == 0)
            onClick?.Invoke();
        onAnyClick?.Invoke(e.button);
    }
}
