using System.Globalization;
using System.Text.Json;

namespace Zomvara.Engine;

/// <summary>Small values that the game keeps between runs outside of its save files, such as the window's size.</summary>
public static class Preferences
{
    private const string FileName = "preferences.json";

    private static readonly SortedDictionary<string, string> stored = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, string> forThisRun = [];
    private static bool changed;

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
        changed = true;
    }

    public static void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public static void SetFloat(string key, float value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public static void DeleteKey(string key)
    {
        forThisRun.Remove(key);
        changed |= stored.Remove(key);
    }

    public static void DeleteAll()
    {
        forThisRun.Clear();
        changed |= stored.Count > 0;
        stored.Clear();
    }

    /// <summary>Sets a value for this run only. It is never written to the file.</summary>
    public static void SetForThisRun(string key, string value) => forThisRun[key] = value;

    public static void Save()
    {
        if (!changed)
            return;
        if (SafeFile.TryWrite(FilePath, JsonSerializer.SerializeToUtf8Bytes(stored)))
            changed = false;
    }

    internal static void Load()
    {
        stored.Clear();
        changed = false;
        if (!File.Exists(FilePath))
            return;
        try
        {
            foreach (var (key, value) in JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(FilePath)) ?? [])
                if (value is not null)
                    stored[key] = value;
        }
        catch (Exception e) when (e is IOException or JsonException or UnauthorizedAccessException)
        {
            Log.Warning($"{FileName} cannot be read and is ignored: {e.Message}");
        }
    }

    internal static void Reset()
    {
        stored.Clear();
        forThisRun.Clear();
        changed = false;
    }
}
