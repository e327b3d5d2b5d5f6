using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// Moves the selected blocks with the pointer, or stretches beats at their edges. All count from where they were at first, so that nothing
/// drifts, however long the drag is. The first change makes the undo step, in which copies are made too.
/// </summary>
public sealed class BlockDrag
{
    private const int MaxLoops = 999;
    private const float GrowingPitch = 1.2f;

    /// <summary>A column that was calculated from a beat can be this far off.</summary>
    private const double Rounding = 1e-4;

    private readonly EditorModel editor;
    private readonly LevelEventControl_Base grabbed;
    private readonly DraggingPosition position;
    private readonly double pressColumn;
    private readonly int pressLine;
    private readonly int denominator;
    private readonly List<Dragged> dragged = [];
    private readonly bool anyRow;

    /// <summary>What was selected, if copies of it are dragged.</summary>
    private readonly LevelEventControl_Base[] originals = [];

    /// <summary>The copies. At the edge of a beat, only some of them are dragged.</summary>
    private readonly LevelEventControl_Base[] copied = [];
    private readonly EditorState? before;
    private double way;
    private int lines;
    private int loops;

    /// <summary>A block as it was at first.</summary>
    /// <param name="Block">The block.</param>
    /// <param name="Column">Where it began.</param>
    /// <param name="FirstColumn">The earliest place for it, because its cue comes before it.</param>
    /// <param name="Line">The line on which it lay; -1 if it can't go to another one.</param>
    /// <param name="Hit">How many beats after its begin a beat is hit.</param>
    private readonly record struct Dragged(LevelEventControl_Base Block, double Column, double FirstColumn, int Line, double Hit);

    /// <summary>Something has moved, and there is an undo step for it.</summary>
    public bool hasChanged { get; private set; }

    /// <summary>How high the last sound is: higher when something grows.</summary>
    public float pitch { get; private set; } = 1;

    /// <summary>The row that can't take one of the blocks, by its line; -1 if there is none.</summary>
    public int refusedLine { get; private set; } = -1;

    /// <param name="editor">The open level.</param>
    /// <param name="grabbed">The block under the pointer. It is selected.</param>
    /// <param name="position">Where the pointer holds it.</param>
    /// <param name="column">Where the pointer was pressed.</param>
    /// <param name="line">The line on which it was pressed.</param>
    /// <param name="denominator">Into how many parts the grid divides a beat.</param>
    /// <param name="anyRow">Rows take events of all kinds.</param>
    /// <param name="copies">What is selected stays, and copies of it are dragged.</param>
    public BlockDrag(
        EditorModel editor,
        LevelEventControl_Base grabbed,
        DraggingPosition position,
        double column,
        int line,
        int denominator,
        bool anyRow = false,
        bool copies = false
    )
    {
        this.editor = editor;
        this.position = position;
        this.denominator = denominator;
        this.anyRow = anyRow;
        pressColumn = column;
        pressLine = line;
        before = editor.history.Capture();
        if (copies)
        {
            originals = [.. editor.selection.selectedControls];
            grabbed = editor.clipboard.Clone(grabbed, skipSaveState: true) ?? grabbed;
            copied = [.. editor.selection.selectedControls.Except(originals)];
        }
        this.grabbed = grabbed;
        editor.document.barsAreHeld = true;
        var bars = editor.document.bars;
        foreach (var block in editor.selection.selectedControls)
            if (position == DraggingPosition.Middle || IsStretchedWith(block))
                dragged.Add(
                    new(
                        block,
                        bars.ColumnOf(block.levelEvent.barAndBeat),
                        OneshotEdits.CueOf(block.levelEvent),
                        LineOf(block),
                        HitOf(block)
                    )
                );
        loops = (grabbed.levelEvent as LevelEvent_AddOneshotBeat)?.loops ?? 0;
    }

    /// <summary>How many blocks move.</summary>
    public int count => dragged.Count;

    /// <summary>The pointer went to another place. Returns the sound of what happened, or null if nothing did.</summary>
    public string? MoveTo(double column, int line)
    {
        if (grabbed.isDeleted)
            return null;
        if (position != DraggingPosition.Middle)
            return Stretch(column);
        var hasMoved = MoveInTime(column);
        hasMoved |= MoveAcrossLines(line - pressLine);
        if (!hasMoved)
            return null;
        return count > 1 ? "sndEditorEventMoveMultiple" : "sndEditorEventMove";
    }

    public void End()
    {
        DropCopies();
        editor.document.barsAreHeld = false;
        refusedLine = -1;
        if (!hasChanged)
            return;
        foreach (var (block, _, _, _, _) in dragged)
        {
            if (block.isDeleted)
                continue;
            (block.levelEvent as LevelEvent_AddOneshotBeat)?.Validate();
            block.UpdateUI();
        }
    }

    /// <summary>Copies that went nowhere, or came back, would lie unseen on the events.</summary>
    private void DropCopies()
    {
        if (copied.Length == 0)
            return;
        var changed = dragged.FindAll(HasChanged).ConvertAll(static one => one.Block).ToHashSet();
        var unseen = Array.FindAll(copied, block => !block.isDeleted && !changed.Contains(block));
        if (unseen.Length == 0)
            return;
        using var step = new SaveStateScope(editor.history, skipSaving: true);
        editor.events.Delete(unseen);
        if (unseen.Length == copied.Length)
            editor.selection.SelectEventControls(originals);
    }

    private bool HasChanged(Dragged one) =>
        hasChanged
        && !one.Block.isDeleted
        && (
            Math.Abs(editor.document.bars.ColumnOf(one.Block.levelEvent.barAndBeat) - one.Column) >= Rounding
            || Math.Abs(HitOf(one.Block) - one.Hit) >= Rounding
            || LineOf(one.Block) != one.Line
        );

    /// <summary>The grabbed block stays in the cell under the pointer, and the others keep their distances.</summary>
    private bool MoveInTime(double column)
    {
        var start = dragged.Find(one => one.Block == grabbed).Column;
        var cell = Math.Floor((pressColumn - start) * denominator + Rounding);
        var inside = (column - start - way) * denominator - cell;
        if (inside is >= 0 and <= 1)
            return false;
        var next = Math.Floor(column * denominator - cell + Rounding) / denominator - start;
        // No block goes to before the start of the level.
        next = Math.Max(next, -dragged.Min(static one => one.Column));
        if (Math.Abs(next - way) < Rounding)
            return false;
        way = next;
        MarkChange();
        foreach (var (block, from, first, _, _) in dragged)
            if (!block.isDeleted)
                PutAt(block, Math.Max(from + way, first));
        return true;
    }

    private bool MoveAcrossLines(int by)
    {
        if (by == lines || dragged.Exists(one => one.Line >= 0 && !IsLine(one.Line + by)))
            return false;
        lines = by;
        refusedLine = -1;
        var hasMoved = false;
        foreach (var (block, _, _, from, _) in dragged)
            if (from >= 0 && !block.isDeleted)
                hasMoved |= PutOnLine(block, from + by);
        return hasMoved;
    }

    private bool IsLine(int line) =>
        line >= 0
        && line
            < grabbed.tab switch
            {
                Tab.Rooms or Tab.Windows => ZVEditorConstants.RoomCount,
                Tab.Sprites => editor.sprites.currentPageSpritesData.Count,
                Tab.Rows => Math.Max(1, editor.rows.currentPageRowsData.Count),
                _ => editor.grid.usedRowCount,
            };

    private bool PutOnLine(LevelEventControl_Base block, int line)
    {
        var (document, levelEvent) = (editor.document, block.levelEvent);
        if (block.tab is Tab.Rows or Tab.Sprites)
        {
            var row =
                block.tab == Tab.Rows
                    ? document.rowsData.IndexOf(editor.rows.currentPageRowsData[line])
                    : document.spritesData.IndexOf(editor.sprites.currentPageSpritesData[line]);
            if (row == levelEvent.row)
                return false;
            if (block.tab == Tab.Rows && !anyRow && !RowEdits.Suits(levelEvent.info, document.rowsData[row].rowType))
            {
                refusedLine = line;
                return false;
            }
            MarkChange();
            levelEvent.y = line;
            document.MoveToRow(block, row);
            if (block == grabbed)
                editor.selection.UseRowOf(block);
            block.UpdateUI();
            return true;
        }
        if (levelEvent.y == line)
            return false;
        MarkChange();
        editor.events.PutOnLine(block, line);
        return true;
    }

    /// <summary>Moves one end of all beats by the same way, while the other end stays.</summary>
    private string? Stretch(double column)
    {
        var start = dragged.Find(one => one.Block == grabbed);
        if (position == DraggingPosition.TopRight)
            return Repeat(column - pressColumn);
        var edge = position == DraggingPosition.Left ? start.Column : start.Column + start.Hit;
        var next = Math.Round((edge + column - pressColumn) * denominator) / denominator - edge;
        if (Math.Abs(next - way) < Rounding)
            return null;
        way = next;
        MarkChange();
        foreach (var one in dragged)
            if (!one.Block.isDeleted)
                Stretch(one);
        return "sndEditorEventStretch";
    }

    private void Stretch(Dragged one)
    {
        var (block, from, _, _, hit) = one;
        var oneshot = block.levelEvent as LevelEvent_AddOneshotBeat;
        var rest = oneshot is null ? 0 : oneshot.interval * oneshot.loops + LevelEventControl_AddClassicBeat.ActualDelay(oneshot);
        var begin = from;
        var end = from + hit;
        // Like the hit, the cue of a frozen or held shot stays where it is.
        var first = oneshot is { freezeBurnMode: FreezeBurnMode.Burnshot } ? oneshot.interval : 0;
        // The loops keep their distances, so only the first tick can become shorter.
        var last = end - rest;
        if (position == DraggingPosition.Left)
            begin = Math.Clamp(from + way, Math.Min(first, last), last);
        else
            end = Math.Max(end + way, begin);
        if (position == DraggingPosition.Left)
            PutAt(block, begin);
        if (block.levelEvent is LevelEvent_AddClassicBeat classic)
        {
            var ticks = classic.GetLength - 1 + ((LevelEventControl_AddClassicBeat)block).SyncoOffset(editor.grid);
            // A pattern of one beat has no length.
            if (ticks <= 0)
                return;
            classic.tick = (float)((end - begin) / ticks);
            classic.Validate();
        }
        else if (oneshot is not null)
        {
            oneshot.tick = (float)Math.Max(0, end - begin - rest);
            // The cue of a frozen or held shot needs room before it.
            if (oneshot.freezeBurnMode != FreezeBurnMode.Burnshot && OneshotEdits.CueOf(oneshot) > begin)
                oneshot.tick = (float)(oneshot.interval - begin);
            oneshot.Validate();
        }
        block.UpdateUI();
    }

    private string? Repeat(double by)
    {
        if (grabbed.levelEvent is not LevelEvent_AddOneshotBeat { interval: > 0 } first)
            return null;
        var next = (int)Math.Clamp(Math.Round(loops + by / first.interval), 0, MaxLoops);
        if (next == first.loops)
            return null;
        pitch = next > first.loops ? GrowingPitch : 1;
        MarkChange();
        foreach (var (block, _, _, _, _) in dragged)
        {
            if (block.isDeleted || block.levelEvent is not LevelEvent_AddOneshotBeat oneshot)
                continue;
            oneshot.loops = next;
            block.UpdateUI();
        }
        return "sndEditorEventLoop";
    }

    private void PutAt(LevelEventControl_Base block, double column)
    {
        var place = editor.document.bars.PositionAt(column);
        if (!block.levelEvent.usesBeat)
            place = new BarAndBeat(place.bar, 1);
        if (place == block.levelEvent.barAndBeat)
            return;
        block.levelEvent.barAndBeat = place;
        block.UpdateUI();
    }

    private void MarkChange()
    {
        if (hasChanged)
            return;
        hasChanged = true;
        editor.history.Remember(before);
    }

    private bool IsStretchedWith(LevelEventControl_Base block) =>
        block.levelEvent.type == grabbed.levelEvent.type && block.levelEvent.row == grabbed.levelEvent.row;

    /// <summary>Blocks of other tabs and pages keep their lines, and so do those that cover all of them.</summary>
    private int LineOf(LevelEventControl_Base block)
    {
        if (block.tab != grabbed.tab || position != DraggingPosition.Middle)
            return -1;
        var place = block.Measure(editor.grid);
        return BlockLayer.IsOnPage(editor, block) && place.height <= editor.grid.cellHeight ? (int)(place.y / editor.grid.cellHeight) : -1;
    }

    private double HitOf(LevelEventControl_Base block) =>
        block.levelEvent switch
        {
            LevelEvent_AddClassicBeat classic => classic.tick
                * (classic.GetLength - 1 + ((LevelEventControl_AddClassicBeat)block).SyncoOffset(editor.grid)),
            LevelEvent_AddOneshotBeat oneshot => oneshot.tick
                + LevelEventControl_AddClassicBeat.ActualDelay(oneshot)
                + oneshot.interval * oneshot.loops,
            _ => 0,
        };
}
