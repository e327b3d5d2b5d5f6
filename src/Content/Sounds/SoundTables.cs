/*
 * Writes the sound index, the table of offsets and volumes, and the table that gives each role in
 * the game its sound. Make turns the notes in the step's output into BuiltSound values, fills the
 * index from their entries, and checks the names in game-sounds.txt against that index. Offsets
 * and GameSounds only describe the contents of their tables; Json wraps both in an outer object
 * and returns the text. A bad line stops the step with an error that names its place.
 */
using System.Text;
using System.Text.Json;

namespace Zomvara.Content;

/// <summary>Writes the tables by which the game finds and places its sounds.</summary>
public static class SoundTables
{
    /// <summary>The volume of each group. Songs and sounds use the full range, so their sum needs headroom.</summary>
    private const double GlobalVolume = .5;

    private const string GameSoundsPath = SoundPlaces.SoundFolder + "game-sounds.txt";

    /// <summary>
    /// A fixed line end keeps the files the same on all platforms; the writer would otherwise use
    /// that of the system.
    /// </summary>
    private static readonly JsonWriterOptions options = new() { Indented = true, NewLine = "\n" };

    public static IEnumerable<Step> List(Source source)
    {
        if (source.Has(GameSoundsPath))
            yield return new Step("sound tables", [GameSoundsPath], typeof(SoundTables), output => Make(source, output))
            {
                ReadsNotes = true,
            };
    }

    private static void Make(Source source, StepOutput output)
    {
        // Made into an array because the sounds are gone through twice, for the index and for the
        // offsets.
        var sounds = output.Notes.Select(BuiltSound.FromNote).ToArray();
        var index = new SoundIndex();
        foreach (var sound in sounds)
            index.Add(sound.Entry);
        output.Write(SoundIndex.FileName, index.Write());
        output.Write("ZVSongOffsets.json", Offsets(sounds.Select(s => s.Offset)));
        // The index must be full by now, since each name is looked up in it while the table is
        // written.
        output.Write("ZVGameSounds.json", GameSounds(SoundPlaces.Lines(source, GameSoundsPath), name => index.Find(name, out _)));
    }

    private static string Offsets(IEnumerable<SoundOffset> sounds) =>
        Json(json =>
        {
            // Gives keys such as "GlobalSongVolumeDebug".
            foreach (var name in (string[])["Song", "Beatsound", "NonBeatSound", "QoruSound", "HandPopSound"])
                json.WriteNumber($"Global{name}VolumeDebug", GlobalVolume);
            json.WriteStartArray("misc");
            // Sorted by name, so the order in which the notes arrive doesn't change the file.
            foreach (var sound in sounds.OrderBy(s => s.Name, StringComparer.Ordinal))
            {
                json.WriteStartObject();
                json.WriteString("name", sound.Name);
                // A sample lasts about .00002 s, so six decimals still tell neighbouring samples
                // apart.
                json.WriteNumber("offset", Math.Round(sound.Seconds, 6));
                json.WriteNumber("volume", sound.Volume);
                if (sound.BeatsToRepeat > 0)
                    json.WriteNumber("numberOfBeatsFromSongStart", sound.BeatsToRepeat);
                json.WriteString("folder", sound.Folder);
                json.WriteEndObject();
            }
            json.WriteEndArray();
        });

    /// <summary>
    /// Each line: the role, the sound that plays it, and volume, pitch (or minPitch and maxPitch) and pan where they differ.
    /// </summary>
    private static string GameSounds(IEnumerable<SourceLine> lines, Func<string, bool> exists) =>
        Json(json =>
        {
            json.WriteStartArray("sounds");
            foreach (var line in lines)
            {
                var settings = new SoundSettings();
                // Take keeps the pairs and returns the rest: "jump Hop volume=.8" leaves the two
                // words "jump" and "Hop".
                var words = settings.Take(line.Words);
                if (words.Length != 2)
                    throw line.Error("expected a role and the name of its sound");
                if (!exists(words[1]))
                    throw line.Error($"there is no sound \"{words[1]}\"");
                // "pitch" stands in for whichever limit is missing: "pitch=1.2" alone sets both to
                // 1.2, and adding "minPitch=.9" gives .9 to 1.2.
                var pitch = settings.Get("pitch", 1);
                json.WriteStartObject();
                json.WriteString("type", words[0]);
                json.WriteString("filename", words[1]);
                json.WriteNumber("volume", settings.Get("volume", 1));
                json.WriteNumber("minPitch", settings.Get("minPitch", pitch));
                json.WriteNumber("maxPitch", settings.Get("maxPitch", pitch));
                json.WriteNumber("pan", settings["pan"]);
                json.WriteEndObject();
            }
            json.WriteEndArray();
        });

    private static string Json(Action<Utf8JsonWriter> write)
    {
        using var bytes = new MemoryStream();
        // The writer must be disposed before the bytes are read, as it holds back output until it
        // is flushed.
        using (var json = new Utf8JsonWriter(bytes, options))
        {
            json.WriteStartObject();
            write(json);
            json.WriteEndObject();
        }
        return Encoding.UTF8.GetString(bytes.ToArray()) + "\n";
    }
}
