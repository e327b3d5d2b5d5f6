using ZVLevelEditor;

namespace Zomvara;

/// <summary>Lets the pointer select a block, and drag it with all others that are selected.</summary>
public sealed class LevelEventControlEventTrigger : ZVEditorBase, IPointerClick, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Where each dragged block was at first.</summary>
    private readonly List<(LevelEventControl_Base Block, double Column, int Line)> dragged = [];
    private LevelEventControl_Base? held;
    private int lineAtFirst;

    private LevelEventControl_Base? block => GetComponent<BlockElement>()!.block;

    public void OnPointerClick(PointerEvent e)
    {
        if (block is not { } clicked)
            return;
        if (e.button == 1)
            model.events.DeleteEventControl(clicked, selectControlToTheLeft: false, sound: true);
        else if (e.button == 0 && e.clickCount == 2)
            clicked.OnDoubleClick(model);
        else if (e.button == 0 && (Input.control || Input.shift))
            model.selection.AddEventControlToSelection(clicked, sound: true);
        else if (e.button == 0)
            model.selection.SelectEventControl(clicked, sound: true);
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (e.button != 0 || block is not { } grabbed)
            return;
        if (!grabbed.selected)
            model.selection.SelectEventControl(grabbed, sound: true);
        model.history.SaveState(clearRedo: true);
        model.document.barsAreHeld = true;
        held = grabbed;
        GetComponent<BlockElement>()!.isHeld = true;
        dragged.Clear();
        foreach (var other in model.selection.selectedControls)
            dragged.Add((other, model.document.bars.ColumnOf(other.levelEvent.barAndBeat), other.levelEvent.y));
        lineAtFirst = editor.timelineScript.CellAt(e.pressPosition).y;
    }

    public void OnDrag(PointerEvent e)
    {
        if (held is null)
            return;
        var column = dragged.Find(one => one.Block == held).Column;
        var way = editor.timelineScript.ColumnAt(e.position) - editor.timelineScript.ColumnAt(e.pressPosition);
        // The block under the pointer stays on the grid, and the others keep their distances.
        way = editor.Snap(column + way) - column;
        way = Math.Max(way, -dragged.Min(static one => one.Column));
        var lines = editor.timelineScript.CellAt(e.position).y - lineAtFirst;
        lines = Math.Max(lines, -dragged.Min(static one => one.Line));
        foreach (var (other, from, line) in dragged)
            Move(other, from + way, line + lines);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (held is null)
            return;
        held = null;
        GetComponent<BlockElement>()!.isHeld = false;
        model.document.barsAreHeld = false;
        model.Play(dragged.Count > 1 ? "sndEditorEventMoveMultiple" : "sndEditorEventMove");
    }

    private static void Move(LevelEventControl_Base other, double column, int line)
    {
        var place = model.document.bars.PositionAt(column);
        var isFreeLine = other.tab is Tab.Song or Tab.Actions;
        if (!other.levelEvent.usesBeat)
            place = new BarAndBeat(place.bar, 1);
        if (place == other.levelEvent.barAndBeat && (!isFreeLine || line == other.levelEvent.y))
            return;
        other.levelEvent.barAndBeat = place;
        if (isFreeLine)
            other.levelEvent.y = line;
        other.UpdateUI();
    }
}
