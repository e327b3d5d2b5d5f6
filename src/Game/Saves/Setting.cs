namespace Zomvara;

/// <summary>One setting of the player: where it is stored, what it is while nothing is stored, and what it can be.</summary>
/// <param name="savesAtOnce">Most settings are written when the menu closes. These can't wait for that.</param>
public sealed class Setting<T>(
    string key,
    T usual,
    Func<PlayerPrefsJson, string, T, T> read,
    Action<PlayerPrefsJson, string, T> write,
    bool savesAtOnce = false
)
{
    public T value
    {
        get => read(Persistence.generalPrefs, key, usual);
        set
        {
            write(Persistence.generalPrefs, key, value);
            if (savesAtOnce)
                Persistence.generalPrefs.Save();
        }
    }

    /// <summary>The player has chosen a value, be it the usual one.</summary>
    public bool isChosen => Persistence.generalPrefs.ContainsKey(key);

    /// <summary>The usual value holds again.</summary>
    public void Reset() => Persistence.generalPrefs.Remove(key);
}

/// <summary>Makes settings.</summary>
public static class Setting
{
    public static Setting<bool> Switch(string key, bool usual, bool savesAtOnce = false) =>
        new(
            key,
            usual,
            static (prefs, key, usual) => prefs.GetBool(key, usual),
            static (prefs, key, value) => prefs.Set(key, value),
            savesAtOnce
        );

    public static Setting<int> Number(string key, int usual, int least = int.MinValue, int most = int.MaxValue, bool savesAtOnce = false) =>
        new(
            key,
            usual,
            (prefs, key, usual) => Math.Clamp(prefs.GetInt(key, usual), least, most),
            static (prefs, key, value) => prefs.Set(key, value),
            savesAtOnce
        );

    public static Setting<int> Volume(string key, int usual) =>
        new(key, usual, static (_, key, usual) => Persistence.GetVolume(key, usual), static (prefs, key, value) => prefs.Set(key, value));

    public static Setting<T> Choice<T>(string key, T usual)
        where T : struct, Enum =>
        new(key, usual, static (prefs, key, usual) => prefs.GetEnum(key, usual), static (prefs, key, value) => prefs.Set(key, value));
}
