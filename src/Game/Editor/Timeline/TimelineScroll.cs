namespace Zomvara;

/// <summary>The visible part of the timeline. The wheel goes through time, and with Shift through the lines.</summary>
public sealed class TimelineScroll : ScrollView
{
    public override void OnWheel(PointerEvent e)
    {
        var timeline = ZVEditorBase.editor.timelineScript;
        if (timeline.wheelEdits)
            return;
        timeline.StopScrolling();
        if (!Input.shift)
        {
            timeline.UnfollowPlayhead();
            if (e.scroll.X == 0)
                e.scroll = new(-e.scroll.Y, 0);
        }
        base.OnWheel(e);
    }
}
