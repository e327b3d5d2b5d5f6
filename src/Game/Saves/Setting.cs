namespace Zomvara;

/// <summary>One setting of the player: where it is stored, what it is while nothing is stored, and what it can be.</summary>
public sealed class Setting<T>(string key, T usual, Func<PlayerPrefsJson, string, T, T> read, Action<PlayerPrefsJson, string, T> write)
{
    public T value
    {
        get => read(Persistence.generalPrefs, key, usual);
        set => write(Persistence.generalPrefs, key, value);
    }

    /// <summary>The usual value holds again.</summary>
    public void Reset() => Persistence.generalPrefs.Remove(key);
}

/// <summary>Makes settings. Most are written when the menu closes; those that <c>savesAtOnce</c> can't wait for that.</summary>
public static class Setting
{
    public static Setting<bool> Switch(string key, bool usual, bool savesAtOnce = false) =>
        new(
            key,
            usual,
            static (prefs, key, usual) => prefs.GetBool(key, usual),
            (prefs, key, value) =>
            {
                prefs.Set(key, value);
                if (savesAtOnce)
                    prefs.Save();
            }
        );

    public static Setting<int> Number(string key, int usual, int least = int.MinValue, int most = int.MaxValue, bool savesAtOnce = false) =>
        new(
            key,
            usual,
            (prefs, key, usual) => Math.Clamp(prefs.GetInt(key, usual), least, most),
            (prefs, key, value) =>
            {
                prefs.Set(key, value);
                if (savesAtOnce)
                    prefs.Save();
            }
        );

    public static Setting<int> Volume(string key, int usual) => Number(key, usual, 0, 11);

    public static Setting<T> Choice<T>(string key, T usual)
        where T : struct, Enum =>
        new(key, usual, static (prefs, key, usual) => prefs.GetEnum(key, usual), static (prefs, key, value) => prefs.Set(key, value));
}
