namespace Zomvara;

/// <summary>A right click on the button for the follow mode shows the playhead once.</summary>
public sealed class FollowPlayheadEventTrigger : ZVEventTrigger
{
    public override void OnPointerClick(PointerEvent e)
    {
        base.OnPointerClick(e);
        if (e.button == 1)
            editor.timelineScript.CenterOnPlayhead();
    }
}
