namespace Zomvara;

/// <summary>Finds the value and the class of a level by its name.</summary>
public static class LevelSelector
{
    public static Level LevelFromString(string? levelName)
    {
        if (string.IsNullOrEmpty(levelName))
            return Level.None;
        if (levelName.Contains(GC.InternalLevelPrefix, StringComparison.Ordinal))
            return Level.Custom;
        return Enum.TryParse(levelName, ignoreCase: false, out Level level) && level.ToString() == levelName ? level : Level.None;
    }

    /// <summary>The class of a story level, if it has one.</summary>
    public static Type? GetLevelTypeFromEnum(Level level) => GetLevelType(level.ToString());

    /// <summary>The same by name, for tests that have a class and no value.</summary>
    public static Type? GetLevelType(string level)
    {
        // Names of files come here too.
        if (!level.All(static c => char.IsAsciiLetterOrDigit(c) || c == '_'))
            return null;
        var type = typeof(LevelBase).Assembly.GetType($"{nameof(Zomvara)}.{GC.LevelPrefix}{level}");
        return type?.IsSubclassOf(typeof(LevelBase)) == true ? type : null;
    }
}
