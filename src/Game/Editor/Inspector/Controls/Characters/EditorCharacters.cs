using Zomvara;

namespace ZVLevelEditor;

/// <summary>The characters that the open level can name, with their clips.</summary>
public sealed class EditorCharacters(scnEditor editor)
{
    private readonly Dictionary<string, CustomAnimationData> own = [];
    private string? loadedFrom;

    /// <summary>Everybody who can talk: the characters of rows, each followed by those who only talk.</summary>
    public static IReadOnlyList<Character> ForDialogues { get; } =
    [
        .. ZVEditorConstants.AvailableCharacters.SelectMany(static character =>
            (Character[])[character, .. ZVEditorConstants.AvailableDialogueCharacters.GetValueOrDefault(character, [])]
        ),
    ];

    public static IReadOnlyList<Character> ForSprites { get; } =
    [Character.Beans, .. ForDialogues, .. ZVEditorConstants.AvailableSpriteCharacters];

    /// <summary>The level's own characters: a picture and a description of the same name, in its folder or in one of that name.</summary>
    public IEnumerable<string> ownNames =>
        ownSheets.Select(static sheet => Path.GetFileNameWithoutExtension(sheet)).Distinct().Order(StringComparer.OrdinalIgnoreCase);

    /// <summary>The pictures of the level's own characters.</summary>
    public IEnumerable<string> ownSheets
    {
        get
        {
            if (editor.levelFolder is not { } folder || !Directory.Exists(folder))
                return [];
            return Directory
                .EnumerateFiles(folder, "*.json")
                .Concat(Directory.EnumerateDirectories(folder).Select(static sub => Path.Combine(sub, Path.GetFileName(sub) + ".json")))
                .Where(static file => File.Exists(file))
                .Select(static file => Path.ChangeExtension(file, ".png"))
                .Where(static sheet => File.Exists(sheet));
        }
    }

    /// <summary>The character's clips, or null if it can't be loaded.</summary>
    /// <param name="character">Custom stands for one of the level's own.</param>
    /// <param name="customCharacter">The name of that one, or of a picture.</param>
    public CustomAnimationData? Find(Character character, string? customCharacter)
    {
        if (character != Character.Custom)
            return scrChar.baseCharacterAnimations.GetValueOrDefault(character);
        if (string.IsNullOrEmpty(customCharacter))
            return null;
        if (loadedFrom != editor.openedFilePath)
            own.Clear();
        loadedFrom = editor.openedFilePath;
        if (own.TryGetValue(customCharacter, out var known))
            return known;
        if (LevelFiles.IsImageFile(customCharacter))
            return LevelEvent_MakeSprite.LoadPicture(customCharacter, own, LevelSource.ExternalPath) ? own[customCharacter] : null;
        if (!ownNames.Contains(customCharacter))
            return FindInstalled(customCharacter);
        return LevelEvent_MakeRow.UpdateCustomCharacter(customCharacter, own, LevelSource.ExternalPath) ? own[customCharacter] : null;
    }

    /// <summary>The next look at a character reads its files again.</summary>
    public void Forget() => own.Clear();

    /// <summary>A character of the author's collection, which the level doesn't have yet.</summary>
    private static CustomAnimationData? FindInstalled(string name)
    {
        var file = CharacterImport.PathOfInstalled(name);
        if (!File.Exists(file) || PictureFile.Find(Path.ChangeExtension(file, ".png"), name) is not { } sheet)
            return null;
        var data = new CustomAnimationData();
        try
        {
            data.Setup(LevelFiles.ReadText(file), sheet, null, null, null);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{name}: {e.Message}");
            return null;
        }
        data.CheckSize(sheet.width, sheet.height);
        return data.jsonErrors.Count == 0 ? data : null;
    }
}
