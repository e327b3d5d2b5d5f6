namespace Zomvara;

/// <summary>The visible part of the timeline. The wheel goes through time, and with Shift through the lines.</summary>
public sealed class TimelineScroll : ScrollView, IPointerClick
{
    /// <summary>The pointer clicked between the blocks.</summary>
    public Action<PointerEvent>? onClick;

    public void OnPointerClick(PointerEvent e) => onClick?.Invoke(e);

    public override void OnWheel(PointerEvent e)
    {
        // With these keys, the wheel edits the selected events.
        if (Input.control || Input.alt)
            return;
        if (!Input.shift && e.scroll.X == 0)
            e.scroll = new(-e.scroll.Y, 0);
        base.OnWheel(e);
    }
}
