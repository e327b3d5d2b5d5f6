using System.Text;

namespace Zomvara;

/// <summary>
/// What the game knows about installed levels, so that it doesn't read their files again. The file is written beside the old one; a damaged
/// one only costs time. One thread at a time may use it.
/// </summary>
public sealed class LevelCache(string file)
{
    private const int FirstCapacity = 100_000;

    /// <summary>An entry without this member comes from an incomplete cache.</summary>
    private const string RequiredKey = "firstSongOffset";

    private readonly Dictionary<string, ZVLevelSettings> levels = [];
    private readonly HashSet<string> usedKeys = [];

    public int Count => levels.Count;

    /// <summary>Reads the file. Entries before the first damaged one are kept.</summary>
    public void Read()
    {
        levels.Clear();
        usedKeys.Clear();
        JsonValue root = default;
        try
        {
            if (!File.Exists(file) || ZVFile.ReadAllText(file) is not { Length: > 0 } text)
                return;
            root = JsonValue.Parse(text);
            // Caches of earlier versions have whole texts of installed levels.
            root.BelongsTo(new LevelReading(new ZVLevelData(), ReadingPurpose.Play));
            if (root.Kind != JsonKind.Object)
                throw new FormatException("The text is no list of levels.");
            foreach (var member in root.Members)
            {
                var value = member.Value;
                if (value.Kind != JsonKind.Object)
                    throw new FormatException($"\"{member.Key}\" is {value}.");
                if (!value.Has(RequiredKey))
                    continue;
                var settings = default(ZVLevelSettings);
                settings.Decode(value);
                levels[member.Key] = settings;
            }
        }
        catch (Exception e)
        {
            Log.Error($"3 - Error loading cache levels {file}: {e.Message}");
        }
        finally
        {
            if (root.Exists)
                root.Release();
        }
    }

    public bool TryGet(string key, out ZVLevelSettings settings) => levels.TryGetValue(key, out settings);

    /// <summary>Keeps the settings of a level that exists.</summary>
    public void AddOrUpdate(string key, ZVLevelSettings settings)
    {
        usedKeys.Add(key);
        levels[key] = settings;
    }

    /// <summary>Forgets the levels that were not seen since the file was read, or since the last call.</summary>
    public void RemoveUnused()
    {
        foreach (var key in levels.Keys.Except(usedKeys).ToList())
            levels.Remove(key);
        usedKeys.Clear();
    }

    public void Save()
    {
        var text = new LevelText(FirstCapacity);
        text.Add('{').Line();
        foreach (var (key, settings) in levels)
        {
            text.Tabs(1).AddQuoted(key).Add(':').Line();
            text.Tabs(1).Add('{').Line();
            settings.Encode(text, includeCacheData: true);
            text.Tabs(1).Add("},").Line();
        }
        text.DropLastComma();
        text.Add('}').Line();
        SafeFile.TryWrite(file, Encoding.UTF8.GetBytes(text.ToString()));
    }
}
