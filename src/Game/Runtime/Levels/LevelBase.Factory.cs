namespace Zomvara;

// Makes the level that plays, from the text of a level file or from a story level's class.
public partial class LevelBase
{
    /// <summary>The log quotes so much of a text that can't be read: levels can be megabytes long.</summary>
    private const int MaxQuoteLength = 2000;

    /// <summary>Makes a story level that is written in code alone. Null when its class needs a document.</summary>
    public static LevelBase? InstantiateLevelClass(Type codedLevel) => (LevelBase?)codedLevel.GetConstructor([])?.Invoke(null);

    /// <summary>Makes a story level with its document. When its class takes no document, the document plays as a plain level.</summary>
    public static LevelBase InstantiateLevelClass(Level level, ZVLevelData data)
    {
        var type = LevelSelector.GetLevelTypeFromEnum(level);
        if (type?.GetConstructor([typeof(ZVLevelData)]) is { } build)
            return (LevelBase)build.Invoke([data]);
        Log.Warning($"[LevelBase] No level class for {level}; using base LevelBase.");
        return new LevelBase(data);
    }

    /// <summary>
    /// Makes the level in this text. When it can't be read, the game returns to the level select, and the editor gets an empty level.
    /// </summary>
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

    /// <inheritdoc cref="ZVLevelData.FlipScreenFix"/>
    public static string FlipScreenFix(string text) => ZVLevelData.FlipScreenFix(text);

    public static ZVLevelData? DecodeLevelData(string text)
    {
        try
        {
            var read = ZVLevelData.ReadToPlay(text);
            if (read.errorName != LevelErrorName.LevelSettingsNull)
                return read;
            Log.Error("Error loading level from text:\nits settings cannot be read");
        }
        catch (Exception e)
        {
            Log.Error($"Error loading level from text:\n{e.Message}\n\n{e.StackTrace}\n\n{text.Truncate(MaxQuoteLength)}");
        }
        return null;
    }

    /// <summary>
    /// Reads a level's own character and adds it to the table. A character with errors isn't added; the errors are returned.
    /// </summary>
    public static List<JsonError> LoadCustomCharacter(
        Dictionary<string, CustomAnimationData> characterData,
        string name,
        string jsonData,
        Texture mainTexture,
        Texture? outlineTexture,
        Texture? glowTexture,
        Texture? freezeTexture
    )
    {
        if (characterData.ContainsKey(name))
            return [];
        var data = new CustomAnimationData();
        data.Setup(jsonData, mainTexture, outlineTexture, glowTexture, freezeTexture);
        // Players cut the lower edge of their sheets, also of those with a single row.
        data.CheckSize(mainTexture.width, int.MaxValue);
        if (data.name == "")
            data.name = name;
        if (data.jsonErrors.Count == 0)
            characterData[name] = data;
        return data.jsonErrors;
    }
}
