namespace Zomvara;

/// <summary>Sets and removes the bookmarks of the level, and goes from one to the next.</summary>
public sealed class BookmarkEdits(EditorModel editor)
{
    public const int ColorCount = 5;

    /// <summary>Two positions in the same place can differ by the rounding of their beats.</summary>
    private const double SameColumn = 0.001;

    /// <summary>The next bookmark sounds a tenth higher than usual, and the one before a tenth lower.</summary>
    private const float JumpSemitones = 1.65f;

    private readonly EditorDocument document = editor.document;

    /// <summary>The column of the bookmark to which the author went last, or null.</summary>
    private double? current;

    private List<BookmarkData> bookmarks
    {
        get
        {
            // Bars that are measured anew also move the bookmarks, which mustn't happen while somebody goes through them.
            _ = document.bars;
            return document.bookmarks;
        }
    }

    public bool isFirstCurrent => bookmarks.Count > 0 && IsCurrent(bookmarks[0]);
    public bool isLastCurrent => bookmarks.Count > 0 && IsCurrent(bookmarks[^1]);
    public bool hasCurrent
    {
        get
        {
            foreach (var bookmark in bookmarks)
                if (IsCurrent(bookmark))
                    return true;
            return false;
        }
    }

    public double ColumnOf(BookmarkData bookmark) => document.bars.ColumnOf(bookmark.barAndBeat);

    public bool IsCurrent(BookmarkData bookmark) => current is { } column && Math.Abs(ColumnOf(bookmark) - column) < SameColumn;

    /// <summary>Sets a bookmark, or removes the one that is there.</summary>
    /// <param name="column">The beat, counted from the start of the level.</param>
    /// <param name="colorStep">Gives the one that is there another colour instead.</param>
    public void Toggle(double column, int colorStep = 0)
    {
        using var step = new SaveStateScope(editor.history);
        var found = bookmarks.FindIndex(bookmark => Math.Abs(ColumnOf(bookmark) - column) < SameColumn);
        if (found < 0)
        {
            bookmarks.Add(new BookmarkData(document.bars.PositionAt(column), 0));
            editor.Play("sndEditorBookmarkCreate");
        }
        else if (colorStep != 0)
        {
            var color = bookmarks[found].colorIndex + colorStep;
            bookmarks[found] = bookmarks[found] with { colorIndex = color < 0 ? ColorCount - 1 : color % ColorCount };
            editor.Play("sndEditorBookmarkJump");
        }
        else
        {
            if (IsCurrent(bookmarks[found]))
                current = null;
            bookmarks.RemoveAt(found);
            editor.Play("sndEditorBookmarkDelete");
        }
        document.Tell(EditorChange.Bookmarks);
    }

    /// <summary>Goes to the next bookmark, or with -1 to the one before. Returns its column, or null if there is none.</summary>
    public double? Go(int direction)
    {
        var from = hasCurrent ? current!.Value : 0;
        double? next = null;
        foreach (var column in bookmarks.Select(ColumnOf))
            if ((column - from) * direction > SameColumn && (next is null || (column - next.Value) * direction < 0))
                next = column;
        if (next is null)
        {
            editor.Play("sndEditorErrorSmall");
            if (bookmarks.Count > 0)
                Log.Info("not found");
            return null;
        }
        current = next;
        editor.Play("sndEditorBookmarkJump", direction * JumpSemitones);
        document.Tell(EditorChange.Bookmarks);
        return next;
    }
}
