/*
 * Builds level JSON from room numbers and event bodies. A fixed PlaySong event at 120 beats per
 * minute comes first, so a beat lasts half a second.
 */
namespace Zomvara.Game.Tests.Rooms;

/// <summary>The text of a small level: rows, each named by its room, and events.</summary>
internal static class RoomLevel
{
    /// <summary>
    /// The position in roomsOfRows becomes the row number. Events come without their outer braces,
    /// which are added here together with the comma. A test in RoomTests replaces the exact text of
    /// a row number, so the spacing matters.
    /// </summary>
    public static string Text(int[] roomsOfRows, params string[] events) =>
        $$"""
            { "settings": { "version": 67, "song": "Rooms", "rankMaxMistakes": [20, 15, 10, 5], "rankDescription": ["", "", "", "", "", ""] },
            "rows": [{{string.Join(
                ',',
                roomsOfRows.Select(
                    static (room, i) =>
                        $$"""{ "rooms": [{{room}}], "row": {{i}}, "rowType": "Classic", "player": "P1", "character": "{{patients[i % patients.Length]}}", "pulseSound": "Shaker" }"""
                )
            )}}],
            "decorations": [],
            "events": [{ "bar": 1, "y": 0, "type": "PlaySong", "song": { "filename": "sndTutorial" }, "bpm": 120 }{{string.Concat(
                events.Select(static e => ", { " + e + " }")
            )}}],
            "conditionals": [], "bookmarks": [], "colorPalette": [] }
            """;

    /// <summary>
    /// Rows beyond the fifth start again from the first name.
    /// </summary>
    private static readonly string[] patients = ["Samurai", "Farmer", "Girl", "HoodieBoy", "Politician"];
}
