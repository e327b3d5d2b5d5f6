using Zomvara;

namespace ZVLevelEditor;

/// <summary>The rooms of a level as authors see them. The layer above all rooms counts as one more.</summary>
internal static class RoomChoices
{
    /// <summary>The names of the rooms, without the layer above them.</summary>
    public static string[] Names => [.. Enumerable.Range(0, ZVEditorConstants.RoomCount).Select(NameOf)];

    public static string NameOf(int room) =>
        room == ZVEditorConstants.OnTopIndex ? SignOf(room) : ZVString.Get("editor.roomIndex").Replace("[index]", $"{room + 1}");

    /// <summary>For small buttons and for lists of rooms.</summary>
    public static string SignOf(int room) => room == ZVEditorConstants.OnTopIndex ? ZVString.Get("editor.roomOnTop") : $"{room + 1}";
}
