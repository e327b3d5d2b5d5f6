using Zomvara;

namespace ZVLevelEditor;

/// <summary>The rows of the level as authors see them in lists.</summary>
internal static class RowChoices
{
    public static IEnumerable<string> Names =>
        ZVEditorBase.model.document.rowsData.Select(static (row, i) => $"{i + 1}  {NameOf(row)} ({RoomChoices.NameOf(row.room)})");

    public static string AllRows => ZVString.Get("editor.TintRows.rows.allRows");

    public static string NameOf(LevelEvent_MakeRow row) =>
        row.customCharacterName ?? ZVString.Get($"enum.{nameof(Character)}.{row.character}.short");
}
