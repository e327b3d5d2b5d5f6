namespace Zomvara;

/// <summary>Reports clicks on a widget, after the widget itself has handled them.</summary>
internal sealed class ClickReport : Component, IPointerClick
{
    public Action? onClick;

    public void OnPointerClick(PointerEvent e)
    {
        if (e.button == 0)
            onClick?.Invoke();
    }
}
