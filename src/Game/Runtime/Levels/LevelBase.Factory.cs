namespace Zomvara;

/// <summary>From the text of a level file, or the name of a story level, to the level that plays.</summary>
public partial class LevelBase
{
    /// <summary>Enough of a broken text to know it by; levels can be megabytes long.</summary>
    private const int LongestQuote = 2000;

    /// <summary>The story level of that name; none when it has no class.</summary>
    public static LevelBase? InstantiateLevelClass(Level level) =>
        LevelSelector.GetLevelTypeFromEnum(level) is { } type ? (LevelBase?)Activator.CreateInstance(type) : null;

    /// <summary>The story level's class over a document; a plain level when it cannot take one.</summary>
    public static LevelBase InstantiateLevelClass(Level level, ZVLevelData data)
    {
        var type = LevelSelector.GetLevelTypeFromEnum(level);
        if (type?.GetConstructor([typeof(ZVLevelData)]) is { } build)
            return (LevelBase)build.Invoke([data]);
        Log.Warning($"[LevelBase] The level class \"{level}\" cannot play a level file; it plays as a plain level.");
        return new LevelBase(data);
    }

    /// <summary>The level in this text. A text that cannot be read leads back to the level select, or to an empty level in the editor.</summary>
    public static LevelBase? InstantiateLevelClass(string jsonText)
    {
        if (DecodeLevelData(jsonText) is { } read)
        {
            var level = ZVUtils.ParseEnum(read.settings.customClass, Level.None);
            return level == Level.None ? new LevelBase(read) : InstantiateLevelClass(level, read);
        }
        if (editorMode)
            return new LevelBase { loadingSuccessful = false, multiroom = true };
        scnBase.errorLoadingLevel = true;
        scnBase.GoToLevelSelect();
        return null;
    }

    public static ZVLevelData? DecodeLevelData(string text)
    {
        try
        {
            var read = ZVLevelData.Read(text, onlyActiveEvents: true);
            if (read.errorName != LevelErrorName.LevelSettingsNull)
                return read;
            Log.Error("Error loading level from text:\nits settings cannot be read");
        }
        catch (Exception e)
        {
            Log.Error($"Error loading level from text:\n{e.Message}\n\n{e.StackTrace}\n\n{text.Truncate(LongestQuote)}");
        }
        return null;
    }
}
