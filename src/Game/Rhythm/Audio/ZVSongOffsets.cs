using System.Text.Json;

namespace Zomvara;

/// <summary>The table of the songs and sounds of the game.</summary>
public sealed class ZVSongOffsets
{
    private const string TableName = "ZVSongOffsets";
    private const string SoundPrefix = "snd";

    private static readonly JsonSerializerOptions options = new() { IncludeFields = true };
    private static ZVSongOffsets? loaded;

    public float GlobalSongVolumeDebug = 1;

    public float GlobalBeatsoundVolumeDebug = 1;

    public float GlobalNonBeatSoundVolumeDebug = 1;
    public float GlobalQoruSoundVolumeDebug = 1;
    public float GlobalHandPopSoundVolumeDebug = 1;
    public List<SongOffset> misc = [];
    private readonly Dictionary<string, SongOffset> data = [];

    public static ZVSongOffsets instance => loaded ??= Load();

    /// <summary>Prepares the search by name. If two entries have the same name, the first one counts.</summary>
    public void Setup()
    {
        foreach (var entry in misc)
            data.TryAdd(entry.name, entry);
    }

    /// <summary>
    /// Finds an entry by its name, with or without "snd" and ".ogg". If there is none, the answer is an entry with usual values.
    /// </summary>
    public SongOffset Get(string name)
    {
        if (name.EndsWith(".ogg", StringComparison.Ordinal))
            name = name.Replace(".ogg", "");
        return data.GetValueOrDefault(name) ?? data.GetValueOrDefault(SoundPrefix + name) ?? new SongOffset { name = name, dummy = true };
    }

    /// <summary>A tool for authors: adds entries for new sound files in a folder, and corrects the paths of the others.</summary>
    public void UpdateData(string audioFolder)
    {
        foreach (
            var path in Directory.EnumerateFiles(audioFolder, "*", SearchOption.AllDirectories).Where(ZVUtils.HasAudioFileExtension).Order()
        )
        {
            var name = Path.GetFileNameWithoutExtension(path);
            var folder = Path.GetRelativePath(audioFolder, Path.GetDirectoryName(path)!).Replace('\\', '/');
            if (folder == ".")
                folder = "";
            if (data.TryGetValue(name, out var known))
            {
                known.folder = folder;
                continue;
            }
            Log.Info("Added: " + name);
            misc.Add(data[name] = new SongOffset { name = name, folder = folder });
        }
    }

    /// <summary>
    /// A tool for authors: reads offsets and volumes from lines of "name, offset, volume". An empty field stands for the usual value.
    /// </summary>
    public void ImportFromCSV(string text)
    {
        foreach (var line in text.Split('\n'))
        {
            var fields = line.Split(',');
            if (fields.Length < 3)
                continue;
            var name = fields[0].LastIndexOf('.') is >= 0 and var dot ? fields[0][..dot] : fields[0];
            if (name == "Filename")
                Log.Info("skipping header");
            else if (!data.TryGetValue(name, out var entry))
                Log.Warning("Not Found: " + name);
            else
            {
                entry.offset = Number(fields[1], 0);
                entry.volume = Number(fields[2], 1);
            }
        }

        static float Number(string field, float usual) => string.IsNullOrWhiteSpace(field) ? usual : float.Parse(field);
    }

    public void ExportToCSV() =>
        File.WriteAllText(
            Path.Combine(App.dataFolder, "ExportedSongOffsets.csv"),
            "Filename, Offset, Volume\n" + string.Concat(misc.Select(e => $"{e.name}, {e.offset}, {e.volume}\n"))
        );

    internal static void ResetStatics() => loaded = null;

    private static ZVSongOffsets Load()
    {
        var table = Resources.LoadText(TableName) is { } text
            ? JsonSerializer.Deserialize<ZVSongOffsets>(text, options)!
            : new ZVSongOffsets();
        table.Setup();
        return table;
    }
}
