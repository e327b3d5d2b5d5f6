using System.Globalization;
using System.Text.Json;

namespace Zomvara.Engine;

/// <summary>Small values that the game keeps between runs outside of its save files, such as the window's size.</summary>
public static class Preferences
{
    private const string FileName = "preferences.json";
    private const string LockName = "preferences.lock";
    private const int MillisecondsForLock = 200;

    private static readonly SortedDictionary<string, string> stored = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, string> forThisRun = [];

    /// <summary>The keys whose values aren't saved yet.</summary>
    private static readonly HashSet<string> changed = [];

    private static readonly Task<string[]> nothing = Task.FromResult<string[]>([]);

    /// <summary>Ends with the keys whose values the disk didn't take.</summary>
    private static Task<string[]> writing = nothing;

    private static string FilePath => Path.Combine(App.dataFolder, FileName);

    public static string GetString(string key, string otherwise = "") =>
        forThisRun.TryGetValue(key, out var v) || stored.TryGetValue(key, out v) ? v : otherwise;

    public static int GetInt(string key, int otherwise = 0) =>
        int.TryParse(GetString(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var v) ? v : otherwise;

    public static float GetFloat(string key, float otherwise = 0) =>
        float.TryParse(GetString(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var v) ? v : otherwise;

    public static bool HasKey(string key) => forThisRun.ContainsKey(key) || stored.ContainsKey(key);

    public static void SetString(string key, string value)
    {
        forThisRun.Remove(key);
        if (stored.TryGetValue(key, out var old) && old == value)
            return;
        stored[key] = value;
        changed.Add(key);
    }

    public static void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public static void SetFloat(string key, float value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public static void DeleteKey(string key)
    {
        forThisRun.Remove(key);
        if (stored.Remove(key))
            changed.Add(key);
    }

    public static void DeleteAll()
    {
        forThisRun.Clear();
        changed.UnionWith(stored.Keys);
        stored.Clear();
    }

    /// <summary>Sets a value for this run only. It is never written to the file.</summary>
    public static void SetForThisRun(string key, string value) => forThisRun[key] = value;

    /// <summary>Writes what has changed. All other values stay as another copy of the game may have saved them meanwhile.</summary>
    public static void Save()
    {
        FinishWriting();
        SaveBesideGame();
        FinishWriting();
    }

    /// <summary>The same, but the game goes on while the disk writes.</summary>
    public static void SaveBesideGame()
    {
        if (changed.Count == 0)
            return;
        // Each writing reads the file first, so it needs what the last one wrote.
        FinishWriting();
        string[] keys = [.. changed];
        var latest = new SortedDictionary<string, string>(stored, StringComparer.Ordinal);
        changed.Clear();
        writing = Task.Run(() => TryWrite(keys, latest) ? [] : keys);
    }

    internal static void Load()
    {
        stored.Clear();
        changed.Clear();
        foreach (var (key, value) in Read() ?? [])
            stored[key] = value;
    }

    internal static void Reset()
    {
        FinishWriting();
        stored.Clear();
        forThisRun.Clear();
        changed.Clear();
    }

    private static void FinishWriting()
    {
        var last = writing;
        writing = nothing;
        changed.UnionWith(last.GetAwaiter().GetResult());
    }

    private static bool TryWrite(string[] keys, SortedDictionary<string, string> latest)
    {
        using var taken = FileLock.Take(Path.Combine(App.dataFolder, LockName), MillisecondsForLock);
        var values = Read() ?? latest;
        foreach (var key in keys)
            if (latest.TryGetValue(key, out var value))
                values[key] = value;
            else
                values.Remove(key);
        return SafeFile.TryWrite(FilePath, JsonSerializer.SerializeToUtf8Bytes(values));
    }

    /// <summary>Returns null if there is no file that can be read.</summary>
    private static SortedDictionary<string, string>? Read()
    {
        if (!File.Exists(FilePath))
            return null;
        try
        {
            var values = new SortedDictionary<string, string>(StringComparer.Ordinal);
            var bytes = SafeFile.Insist(static () => File.ReadAllBytes(FilePath));
            foreach (var (key, value) in JsonSerializer.Deserialize<Dictionary<string, string>>(bytes) ?? [])
                if (value is not null)
                    values[key] = value;
            return values;
        }
        catch (Exception e) when (e is IOException or JsonException or UnauthorizedAccessException)
        {
            Log.Warning($"{FileName} cannot be read and is ignored: {e.Message}");
            return null;
        }
    }
}
