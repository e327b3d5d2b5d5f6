/*
 * Builds the JSON of small levels from parts that a test passes in. Write fills the parts into a
 * fixed frame, Read parses the result, and Event picks the one event of the wanted type.
 */
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

/// <summary>Small level files for tests.</summary>
internal static class LevelTexts
{
    /// <summary>
    /// VERSION is no valid JSON; Write puts the number in its place.
    /// </summary>
    public const string Settings =
        "\"settings\": { \"version\": VERSION, \"rankMaxMistakes\": [20, 15, 10, 5], "
        + "\"rankDescription\": [\"f\", \"d\", \"c\", \"b\", \"a\", \"s\"], \"songNameHue\": 0.5 }";

    /// <summary>
    /// If "more" is empty, a comma stays before the last brace, so the reader has to accept one
    /// there.
    /// </summary>
    public static string Write(int version, string events = "", string rows = "", string decorations = "", string more = "") =>
        $"{{ {Settings.Replace("VERSION", $"{version}")}, \"rows\": [{rows}], \"decorations\": [{decorations}], \"events\": [{events}], {more} }}";

    public static ZVLevelData Read(int version, string events = "", string rows = "", string decorations = "", string more = "") =>
        ZVLevelData.Read(Write(version, events, rows, decorations, more));

    /// <summary>Reads one event of a file of that version.</summary>
    public static T Event<T>(int version, string members, string decorations = "")
        where T : LevelEvent_Base
    {
        // Cuts the prefix off the class name: LevelEvent_FinishLevel gives "FinishLevel".
        var type = typeof(T).Name["LevelEvent_".Length..];
        var level = Read(version, $"{{ \"type\": \"{type}\", {members} }}", decorations: decorations);
        return level.levelEvents.OfType<T>().Single();
    }
}
