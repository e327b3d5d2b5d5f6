using Zomvara;

namespace ZVLevelEditor;

/// <summary>The rows of the level as authors see them in lists.</summary>
internal static class RowChoices
{
    public static IEnumerable<string> Names =>
        ZVEditorBase.model.document.rowsData.Select(static row => $"{row.GetRowString()} ({RoomChoices.NameOf(row.room)})");

    public static string AllRows => ZVString.Get("editor.TintRows.rows.allRows");
}
