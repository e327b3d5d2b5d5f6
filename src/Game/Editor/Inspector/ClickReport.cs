namespace Zomvara;

/// <summary>Reports clicks on a widget, after the widget itself has handled them.</summary>
internal sealed class ClickReport : Component, IPointerClick
{
    public Action? onClick;

    /// <summary>The second click of a double click is none of its own.</summary>
    public bool ignoresDoubleClick;

    /// <summary>Gets the number of the mouse button.</summary>
    public Action<int>? onAnyClick;

    public void OnPointerClick(PointerEvent e)
    {
        if (ignoresDoubleClick && e.clickCount > 1)
            return;
        if (e.button == 0)
            onClick?.Invoke();
        onAnyClick?.Invoke(e.button);
    }
}
