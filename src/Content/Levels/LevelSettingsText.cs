/*
 * Writes the inside of a level file's settings object as JSON text. LevelText.Write opens and
 * closes the braces around it and passes the level's own values, which replace the defaults key by
 * key.
 */
using System.Text;

namespace Zomvara.Content;

/// <summary>The settings of a level file with their default values, in file order. A level's text lists only those that differ.</summary>
public static class LevelSettingsText
{
    /// <summary>
    /// Values are finished JSON, so texts carry their quotes. Apart from "mods", a key that isn't
    /// listed here is not written, so a new setting needs a line here. Keys without a value appear
    /// only when the level sets them.
    /// </summary>
    private static readonly (string Key, string Value)[] defaults =
    [
        ("version", "67"),
        ("artist", "\"Zomvara\""),
        ("song", "\"\""),
        ("specialArtistType", "\"AuthorIsArtist\""),
        ("artistPermission", "\"\""),
        ("artistLinks", "\"\""),
        ("author", "\"Zomvara\""),
        ("difficulty", "\"Easy\""),
        ("seizureWarning", "false"),
        ("previewImage", "\"\""),
        ("syringeIcon", "\"\""),
        ("previewSong", "\"\""),
        ("previewSongStartTime", "0"),
        ("previewSongDuration", "10"),
        ("songNameHue", "0"),
        ("songLabelGrayscale", "false"),
        ("description", "\"\""),
        ("tags", "\"\""),
        ("separate2PLevelFilename", "\"\""),
        ("canBePlayedOn", "\"OnePlayerOnly\""),
        ("firstBeatBehavior", "\"RunEventsOnPrebar\""),
        ("customClass", ""),
        ("inkFile", ""),
        ("multiplayerAppearance", "\"HorizontalStrips\""),
        ("levelVolume", "1"),
        ("rankMaxMistakes", "[20, 15, 10, 5]"),
    ];

    private static readonly string[] rankTexts =
    [
        "\"The heart gave up. Listen, count, and try again.\"",
        "\"That was close. The seventh beat is yours.\"",
        "\"They will live. Some beats were missed.\"",
        "\"Discharged in good health!\"",
        "\"A steady hand. Hardly a beat missed.\"",
        "\"Perfect. Not one beat went astray.\"",
    ];

    public static void Write(StringBuilder text, Dictionary<string, string> own, int players)
    {
        foreach (var (key, value) in defaults)
        {
            var written = own.GetValueOrDefault(key, value);
            // The version for two players overrides even a value that the level sets itself.
            if (key == "canBePlayedOn" && players == 2)
                written = "\"TwoPlayerOnly\"";
            if (written != "")
                text.Append($"\t\t\"{key}\": {written}, \n");
        }
        // Every line so far ends with a comma, so something has to follow: the rank texts come
        // last and close the list without one.
        text.Append(own.TryGetValue("mods", out var mods) ? $"\t\t\"mods\": {mods}, \n" : "\n");
        text.Append("\t\t\"rankDescription\":\n\t\t[\n");
        text.AppendJoin(",\n", rankTexts.Select(t => "\t\t\t" + t)).Append("\n\t\t]\n");
    }
}
