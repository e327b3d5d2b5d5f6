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

    /// <summary>Fills a list with the rows.</summary>
    /// <param name="all">The entry before the first row.</param>
    public static void Fill(Dropdown list, string? all) => list.SetOptions(all is null ? Names : Names.Prepend(all));
}
