namespace Zomvara;

/// <summary>
/// Remembers on which levels of the library the player works himself. The editor doesn't ask there whether he wants to change a level that he
/// plays.
/// </summary>
public static class OwnLevels
{
    private const string KeyPrefix = "ownLevel:";

    public static bool Contains(string folder) => Preferences.HasKey(KeyOf(folder));

    /// <summary>The player has made a level in this folder, or has decided to change the one that is there.</summary>
    public static void Add(string folder)
    {
        if (IsInLibrary(folder))
            Preferences.SetInt(KeyOf(folder), 1);
    }

    /// <summary>A package is installed in the folder.</summary>
    public static void Remove(string folder) => Preferences.DeleteKey(KeyOf(folder));

    /// <summary>Whether a level in this folder is listed in the library.</summary>
    public static bool IsInLibrary(string folder) =>
        Path.GetDirectoryName(Path.TrimEndingDirectorySeparator(folder))
        == Path.TrimEndingDirectorySeparator(LevelValidation.CustomLevelsPath);

    private static string KeyOf(string folder) => KeyPrefix + Path.TrimEndingDirectorySeparator(folder);
}
