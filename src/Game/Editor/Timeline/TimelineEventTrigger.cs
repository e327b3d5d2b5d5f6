using System.Numerics;

namespace Zomvara;

/// <summary>
/// The pointer between the blocks and on the numbers of the bars: a click adds an event, or plays from a bar, and a drag selects what it
/// encloses. The right button deselects, sets bookmarks, and erases what it is dragged over.
/// </summary>
public sealed class TimelineEventTrigger : ZVEventTrigger, IPointerClick, IWheel
{
    /// <summary>In units. A fast pointer skips no block.</summary>
    private const float EraseStep = 4;

    private readonly List<LevelEventControl_Base> found = [];
    private bool isErasing;
    private Vector2 erasedTo;

    /// <summary>This one is on the numbers, and not on the lines.</summary>
    public bool isOnNumbers;

    private static Timeline timeline => editor.timelineScript;

    /// <summary>The event that a click has added can be taken at once.</summary>
    double? IPointerClick.secondsUntilNextClick => 0;

    public override void OnPointerClick(PointerEvent e)
    {
        base.OnPointerClick(e);
        // The other button can have ended a drag of its own meanwhile.
        if (isDragging || e.dragging)
            return;
        if (isOnNumbers)
            ClickOnNumbers(e);
        else if (e.button == 1)
            model.selection.DeselectAllEventControls(sound: true);
        else if (e.button == 0 && !Input.alt)
        {
            var cell = timeline.CellAt(e.position);
            model.events.CreateInCell(cell.x, cell.y);
        }
    }

    public override void OnBeginDrag(PointerEvent e)
    {
        base.OnBeginDrag(e);
        timeline.UnfollowPlayhead();
        erasedTo = timeline.PlaceOf(e.pressPosition);
        if (e.button == 0 && !isOnNumbers)
            timeline.selectionBox.BeginDrag(e.pressPosition);
    }

    public override void OnDrag(PointerEvent e)
    {
        if (e.button != 1 || isOnNumbers)
            return;
        var (from, to) = (erasedTo, timeline.PlaceOf(e.position));
        erasedTo = to;
        if (timeline.selectionBox.isStarted)
            return;
        found.Clear();
        var steps = 1 + (int)(Vector2.Distance(from, to) / EraseStep);
        for (var i = 1; i <= steps; i++)
        {
            var place = Vector2.Lerp(from, to, (float)i / steps);
            // The pointer can leave the timeline, and what is scrolled out of view must stay.
            if (timeline.IsInView(place))
                timeline.FindBlocksAt(place, found);
        }
        if (found.Count == 0)
            return;
        if (!isErasing)
            model.history.SaveState(clearRedo: true);
        // All that one drag erases is one undo step.
        SetErasing(true);
        model.events.DeleteEventControlsFromList(found, sound: false);
        model.Play("sndEditorEventDelete");
    }

    public override void OnEndDrag(PointerEvent e)
    {
        base.OnEndDrag(e);
        SetErasing(false);
    }

    public void OnWheel(PointerEvent e)
    {
        // The lines have a handler of their own.
        if (isOnNumbers)
            timeline.scrollRect.OnWheel(e);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (scnEditor.instance is not null)
            SetErasing(false);
    }

    private void SetErasing(bool on)
    {
        if (isErasing == on)
            return;
        isErasing = on;
        model.history.changingState += on ? 1 : -1;
    }

    private static void ClickOnNumbers(PointerEvent e)
    {
        var column = timeline.ColumnAt(e.position);
        if (e.button == 0)
            editor.ScrubToBar(model.document.bars.PositionAt(Math.Floor(column)).bar, playAfterScrubbing: true);
        else if (e.button == 1)
            model.bookmarks.Toggle(Math.Max(0, Math.Round(column)), ColorStep());
    }

    private static int ColorStep()
    {
        if (Input.shift)
            return 1;
        return ZVInput.controlIsPressed ? -1 : 0;
    }
}
