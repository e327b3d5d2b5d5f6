namespace Zomvara;

/// <summary>A click chooses the next finer division of a beat, and the right button the one before.</summary>
public sealed class SnapButtonEventTrigger : ZVEventTrigger
{
    public override void OnPointerClick(PointerEvent e)
    {
        base.OnPointerClick(e);
        editor.CycleSnapValues(e.button == 1 ? -1 : 1);
    }
}
