namespace Zomvara;

/// <summary>The characters and decorations that the level brings.</summary>
public partial class LevelBase
{
    /// <summary>By the name that the level file gives them.</summary>
    public Dictionary<string, CustomAnimationData> customCharacterData = [];

    /// <summary>Decorations by their ids.</summary>
    public Dictionary<string, CustomSprite> sprites = [];

    /// <summary>Adds a character to the table, unless it is there already. With errors it is not added.</summary>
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
        data.CheckSize(mainTexture.width, mainTexture.height);
        if (data.name == "")
            data.name = name;
        if (data.jsonErrors.Count == 0)
            characterData[name] = data;
        return data.jsonErrors;
    }
}
