using System.Diagnostics;

namespace Zomvara;

/// <summary>Small helpers for the whole game, with a file for each subject: files, numbers, colours, objects, texts, sounds.</summary>
public static partial class ZVUtils
{
    private static readonly DateTime[] startingTimes = new DateTime[10];

    /// <summary>Process names of programs that record or stream the screen, by operating system.</summary>
    private static readonly Dictionary<Platform, string[]> recorders = new()
    {
        [Platform.Mac] = ["OBS"],
        [Platform.Windows] = ["obs64", "obs32", "Streamlabs OBS"],
    };

    internal static void ResetStatics() => Array.Clear(startingTimes);

    public static bool IsOBSActive() =>
        recorders.TryGetValue(ZVBase.platform, out var names) && names.Any(n => Process.GetProcessesByName(n).Length > 0);

    // Ten stopwatches

    public static void StartMeasuringTime(int slot = 0) => startingTimes[slot] = DateTime.UtcNow;

    /// <summary>Seconds since the stopwatch was started. It keeps running.</summary>
    public static double StopMeasuringTime(int slot = 0) => (DateTime.UtcNow - startingTimes[slot]).TotalSeconds;

    // Progress

    public static Rank GetRank(Level level) => Persistence.GetLevelRank(level);

    public static bool Passed(Level level) => GetRank(level).passed;

    public static bool Locked(Level level) => (int)GetRank(level) == Rank.NotAvailable;

    // Values of any kind

    /// <summary>Parses a name in any case, or a number. Any other text gives the default.</summary>
    public static T ParseEnum<T>(string? text, T defaultValue = default)
        where T : struct, Enum => ParseEnum<T>(text, out bool found) is var value && found ? value : defaultValue;

    public static T ParseEnum<T>(string? text, out bool found)
        where T : struct, Enum
    {
        // This overload is compiled ahead of time. The generic one would be compiled for each enum while the player waits.
        found = Enum.TryParse(typeof(T), text, ignoreCase: true, out var value) && Enum.IsDefined(typeof(T), value);
        return found ? (T)value! : default;
    }

    public static T[] GetValues<T>()
        where T : struct, Enum => (T[])Enum.GetValues(typeof(T));

    public static T GetRandomItem<T>(this T[] array) => array[RXRandom.Range(0, array.Length)];

    public static Dictionary<K, V> Filter<K, V>(this Dictionary<K, V> map, Func<KeyValuePair<K, V>, bool> predicate)
        where K : notnull => map.Where(predicate).ToDictionary();

    public static string ToArrayString<T>(this T[]? array) =>
        array switch
        {
            null => "",
            [] => "{}",
            _ => $"{{ {string.Join(", ", array)} }}",
        };

    public static void printe(object? value) { }
}
