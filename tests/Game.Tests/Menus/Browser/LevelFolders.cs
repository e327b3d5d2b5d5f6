/*
 * Text builds the JSON of a level, Write puts it with a picture into a folder, and Pack puts files
 * into a zip archive. Write and Pack return the path they were given, so calls can be nested.
 */
using System.IO.Compression;
using System.Text;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Small levels, as folders and as packages.</summary>
public static class LevelFolders
{
    /// <summary>
    /// Values go into the JSON as they are, so callers must escape quotes themselves. Whatever
    /// replaces "more" has to end with a comma.
    /// </summary>
    public static string Text(string song, string artist = "Pip", string more = "\"previewImage\": \"cover.png\",") =>
        $$"""
            {
            	"settings": {
            		"version": 67, "artist": "{{artist}}", "song": "{{song}}", "author": "Hen", {{more}}
            		"tags": "a", "canBePlayedOn": "OnePlayerOnly", "previewSongDuration": 10,
            		"rankMaxMistakes": [20, 15, 10, 5], "rankDescription": ["", "", "", "", "", ""]
            	},
            	"rows": [],
            	"events": [{ "bar": 1, "beat": 1, "type": "PlaySong", "filename": "song.ogg", "offset": 12, "bpm": 123, "volume": 100 }]
            }
            """;

    /// <summary>Writes a level's folder: its main file and a picture.</summary>
    public static string Write(string folder, string text, string mainFile = "main.zvlevel")
    {
        // An existing folder is kept, so a second call with another mainFile leaves both level
        // files there.
        Directory.CreateDirectory(folder);
        File.WriteAllText(Path.Combine(folder, mainFile), text);
        // One pixel takes four bytes.
        File.WriteAllBytes(Path.Combine(folder, "cover.png"), PictureFile.EncodePng(new byte[4], 1, 1));
        return folder;
    }

    public static string Pack(string package, params (string Name, string Text)[] files)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(package)!);
        // Create fails if the package already exists.
        using var archive = ZipFile.Open(package, ZipArchiveMode.Create);
        foreach (var (name, text) in files)
        {
            // The entry is closed before the next one begins, because an archive being created
            // allows one open entry at a time.
            using var entry = archive.CreateEntry(name).Open();
            entry.Write(Encoding.UTF8.GetBytes(text));
        }
        return package;
    }

    /// <summary>A package that can be installed.</summary>
    public static string Pack(string package, string song) => Pack(package, ("main.zvlevel", Text(song)), ("cover.png", "x"));
}
