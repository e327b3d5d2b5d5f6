using ZVLevelEditor;

namespace Zomvara;

/// <summary>Adds, deletes and moves the rows of the level. All that refers to rows by their numbers follows.</summary>
public sealed class RowEdits(EditorModel editor)
{
    private const int None = EditorPlace.NoRow;

    private readonly EditorDocument document = editor.document;

    /// <summary>The rows of the room that the Rows tab shows.</summary>
    public List<LevelEvent_MakeRow> currentPageRowsData => document.rowsData.FindAll(row => row.room == editor.place.PageOf(Tab.Rows));

    /// <summary>The selected row, which new events get.</summary>
    public int lastUsedRow
    {
        get => editor.place.selectedRowIndex;
        set
        {
            if (value == editor.place.selectedRowIndex)
                return;
            editor.place.selectedRowIndex = value;
            document.Tell(EditorChange.Place);
        }
    }

    /// <summary>Beats of one kind mean nothing to a row of the other.</summary>
    public static bool Suits(LevelEventInfo? info, RowType row) =>
        info?.attribute.rowKind switch
        {
            RowKind.Classic => row is RowType.Classic or RowType.Hold,
            RowKind.Oneshot => row == RowType.Oneshot,
            _ => false,
        };

    /// <summary>The row's place among the rows of its room, or -1.</summary>
    public int RowOrderInItsRoom(LevelEvent_MakeRow row)
    {
        var place = document.rowsData.IndexOf(row);
        if (place >= 0)
            return document.rowsData.Take(place).Count(other => other.room == row.room);
        Log.Info("Not found!");
        return -1;
    }

    /// <summary>The last row of the room. Of an empty room, the place before the first row of later rooms; -10 if there is none.</summary>
    public int LastRowOfRoom(int room) => LastOfRoom(document.rowsData, room);

    public void AddNewRow(LevelEvent_MakeRow data)
    {
        using var step = new SaveStateScope(editor.history);
        var last = LastRowOfRoom(data.room);
        var place = last == None ? document.rowsData.Count : last + 1;
        RowNumbers.Change(document, number => number >= place ? number + 1 : number, withPlayers: false);
        document.rowsData.Insert(place, data);
        ChangePlayers(
            place,
            change =>
            {
                change.players = Insert(change.players, ZVPlayer.NoChange);
                change.cpuMarkers = Insert(change.cpuMarkers, Character.Zuda);
            }
        );
        Finish();

        T[] Insert<T>(T[] values, T added) => [.. values[..place], added, .. values[place..^1]];
    }

    /// <summary>Deletes the selected row with all events that are for it.</summary>
    public void DeleteRowClick()
    {
        var place = lastUsedRow;
        if (place == None)
        {
            Log.Info("no row selected, ignoring");
            return;
        }
        using var step = new SaveStateScope(editor.history);
        editor.Play("sndEditorPanelDelete");
        if (place >= document.rowsData.Count)
            return;
        var ofRow = document.eventControls.FindAll(block => block.tab != Tab.Sprites && block.levelEvent.row == place);
        // The author doesn't see the other tabs.
        foreach (var block in ofRow)
            if (block.tab != Tab.Rows)
                Log.Info($"deleting: {block.levelEvent}");
        editor.events.Delete(ofRow);
        foreach (var row in document.rowsData)
            row.mimicsRow &= row.rowToMimic != place;
        foreach (var condition in document.conditionals.OfType<Conditional_LastHit>())
            if (condition.row == place)
                condition.row = Conditional_LastHit.AnyRow;
        document.rowsData.RemoveAt(place);
        // What was aimed at the deleted row is aimed at the one above it.
        RowNumbers.Change(document, number => number >= place ? number - 1 : number, withPlayers: false);
        ChangePlayers(
            place,
            change =>
            {
                change.players = Remove(change.players);
                change.cpuMarkers = Remove(change.cpuMarkers);
            }
        );
        editor.place.selectedRowIndex = None;
        Finish();

        T[] Remove<T>(T[] values) => [.. values[..place], .. values[(place + 1)..], values[^1]];
    }

    /// <summary>Exchanges the row with the next one of its room. False if it is already the first or last.</summary>
    public bool MoveRowVertically(LevelEvent_MakeRow row, VerticalDirection direction)
    {
        if (lastUsedRow == None)
        {
            Log.Info("no row was selected");
            return false;
        }
        if (NextOfRoom(document.rowsData, row, direction) is not { } other)
            return false;
        Log.Info($"RowToSwap: {other.characterText}");
        using var step = new SaveStateScope(editor.history);
        editor.place.selectedRowIndex = document.rowsData.IndexOf(other);
        SwapRowPositions(row, other);
        return true;
    }

    /// <summary>Makes the row the last one of another room, and shows that room.</summary>
    public void MoveToRoom(LevelEvent_MakeRow row, int room)
    {
        using var step = new SaveStateScope(editor.history);
        var from = document.rowsData.IndexOf(row);
        document.rowsData.RemoveAt(from);
        row.room = room;
        var last = LastRowOfRoom(room);
        var to = last == None ? document.rowsData.Count : last + 1;
        document.rowsData.Insert(to, row);
        RowNumbers.Change(document, Moved, withPlayers: true);
        editor.place.selectedRowIndex = to;
        editor.place.SetPage(Tab.Rows, room);
        Finish();

        int Moved(int number)
        {
            if (number == from)
                return to;
            if (number > from && number <= to)
                return number - 1;
            return number >= to && number < from ? number + 1 : number;
        }
    }

    /// <summary>Moves the selected row up or down by one place.</summary>
    public void MoveRowClick(VerticalDirection direction)
    {
        if (document.rowsData.ElementAtOrDefault(lastUsedRow) is not { } row)
            return;
        MoveRowVertically(row, direction);
        editor.PlayMove(direction);
    }

    public void SwapRowPositions(LevelEvent_MakeRow a, LevelEvent_MakeRow b)
    {
        var (p, q) = (document.rowsData.IndexOf(a), document.rowsData.IndexOf(b));
        (document.rowsData[p], document.rowsData[q]) = (b, a);
        RowNumbers.Change(document, Exchanged, withPlayers: true);
        Finish();

        int Exchanged(int number)
        {
            if (number == p)
                return q;
            return number == q ? p : number;
        }
    }

    internal static int LastOfRoom<T>(List<T> all, int room)
        where T : LevelEvent_Base
    {
        var last = all.FindLastIndex(item => item.room == room);
        if (last >= 0)
            return last;
        var later = all.FindIndex(item => item.room > room);
        return later < 0 ? None : later - 1;
    }

    internal static T? NextOfRoom<T>(List<T> all, T item, VerticalDirection direction)
        where T : LevelEvent_Base
    {
        var place = all.IndexOf(item);
        var next =
            direction == VerticalDirection.Up
                ? all.Take(place).LastOrDefault(other => other.room == item.room)
                : all.Skip(place + 1).FirstOrDefault(other => other.room == item.room);
        if (next is null)
            Log.Info($"Can't move further in the {direction} direction.");
        return next;
    }

    /// <summary>Who plays a row, and whose marker it has when the computer does, stays with that row.</summary>
    private void ChangePlayers(int place, Action<LevelEvent_ChangePlayersRows> change)
    {
        if (place >= GC.MaxRowCount)
            return;
        foreach (var levelEvent in document.EventsOf<LevelEvent_ChangePlayersRows>())
        {
            change(levelEvent);
            LevelSnapshots.Changed(levelEvent);
        }
    }

    private void Finish()
    {
        document.Regroup();
        document.Tell(EditorChange.Rows | EditorChange.Blocks | EditorChange.Place);
    }
}
