using System.Text.Json;
using Zomvara.Engine;

namespace Zomvara;

/// <summary>The table of the game's songs and sounds.</summary>
public sealed class ZVSongOffsets
{
    private const string TableName = "ZVSongOffsets";
    private const string SoundPrefix = "snd";

    private static readonly JsonSerializerOptions options = new() { IncludeFields = true };
    private static ZVSongOffsets? loaded;

    public float GlobalSongVolumeDebug = 1, GlobalBeatsoundVolumeDebug = 1, GlobalNonBeatSoundVolumeDebug = 1;
    public float GlobalQoruSoundVolumeDebug = 1, GlobalHandPopSoundVolumeDebug = 1;
    public List<SongOffset> misc = [];
    private Dictionary<string, SongOffset> data = [];

    public static ZVSongOffsets instance => loaded ??= Load();

    /// <summary>The entry of a name, with or without "snd" and ".ogg"; a harmless one for a name that isn't there.</summary>
    public SongOffset Get(string name)
    {
        if (name.EndsWith(".ogg", StringComparison.Ordinal)) name = name.Replace(".ogg", "");
        return data.GetValueOrDefault(name) ?? data.GetValueOrDefault(SoundPrefix + name) ?? new SongOffset { name = name, dummy = true };
    }

    private static void ResetStatics() => loaded = null;

    private static ZVSongOffsets Load()
    {
        var table = Resources.LoadText(TableName) is { } text ? JsonSerializer.Deserialize<ZVSongOffsets>(text, options)! : new ZVSongOffsets();
        foreach (var entry in table.misc) table.data.TryAdd(entry.name, entry);
        return table;
    }
}
