using Zomvara;

namespace ZVLevelEditor;

/// <summary>The rows of the level as authors see them in lists.</summary>
internal static class RowChoices
{
    public static IEnumerable<string> Names =>
        ZVEditorBase
            .model.document.rowsData.Take(GC.MaxRowCount)
            .Select(static row => $"{row.GetRowString()} ({RoomChoices.NameOf(row.room)})");

    public static string AllRows => ZVString.Get("editor.TintRows.rows.allRows");

    /// <summary>
    /// Fills a list with the rows. One that shows them already stays as it is, since it may be open: the click that opened it also ended the
    /// change of a field.
    /// </summary>
    /// <param name="all">The entry before the first row.</param>
    public static void Fill(Dropdown list, string? all)
    {
        string[] names = all is null ? [.. Names] : [all, .. Names];
        if (list.options.Select(static option => option.text).SequenceEqual(names))
            return;
        list.ClearOptions();
        list.AddOptions(names);
    }
}
