namespace Zomvara;

// Loads the images and texts that a level names: files in its folder or, for the game's own levels, resources beside its document.
public static partial class ZVEditorUtils
{
    /// <summary>The folder of the running level's file. Null for the game's own levels.</summary>
    public static string? GetCurrentLevelFolderPath() =>
        scnGame.currentLevelPath is { Length: > 0 } path ? Path.GetDirectoryName(Path.GetFullPath(path)) : null;

    /// <summary>Loads images of the running level. Each missing one is null.</summary>
    public static Texture2D?[] LoadLevelTextures(string[] images) =>
        Array.ConvertAll(images, static image => LoadLevelTexture(scnGame.levelToLoadSource, image));

    /// <summary>
    /// Loads an image of the running level. It is loaded again only when its file has changed or couldn't be opened. Null when it is missing or
    /// can't be read.
    /// </summary>
    public static Texture2D? LoadLevelTexture(
        LevelSource levelSource,
        string? image,
        string subFolder = "",
        bool fromCustomCharactersFolder = false
    )
    {
        if (string.IsNullOrEmpty(image))
            return null;
        if (levelSource != LevelSource.ExternalPath)
            return Resources.FindTexture(ResourceOf(image, subFolder));
        if (FileOf(image, subFolder, fromCustomCharactersFolder) is not { } file)
            return null;
        var cache = scrVfxControl.textureCache;
        var written = SafeFile.WrittenAt(file);
        if (!cache.TryGetValue(file, out var known) || known.fileLastAccessed != written)
        {
            known = new CachedTexture(written, PictureFile.Find(file, image, out var isDamaged));
            if (known.texture is not null || isDamaged)
                cache[file] = known;
        }
        if (known.texture is not { } texture || scnGame.instance is not { currentLevel: { } level })
            return known.texture;
        // Only the header is read until now, so a picture that doesn't fit costs nothing.
        return level.budget.AddPicture(file, texture.width, texture.height) ? texture : null;
    }

    /// <summary>Reads a text file of the running level. Empty when there is no such file, or when it can't be read.</summary>
    public static string LoadLevelText(
        LevelSource levelSource,
        string textFilename,
        string subFolder = "",
        bool fromCustomCharactersFolder = false
    )
    {
        if (levelSource != LevelSource.ExternalPath)
            return Resources.ReadText(ResourceOf(textFilename, subFolder)) ?? "";
        try
        {
            return FileOf(textFilename, subFolder, fromCustomCharactersFolder) is { } file ? LevelFiles.ReadText(file) : "";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{textFilename} cannot be read: {e.Message}");
            return "";
        }
    }

    /// <summary>Finds a folder inside the level's folder.</summary>
    public static bool LevelHasFolder(LevelSource levelSource, string name) =>
        levelSource == LevelSource.ExternalPath
        && GetCurrentLevelFolderPath() is { } folder
        && LevelFiles.FindDirectory(folder, name) is not null;

    public static bool LevelHasFile(LevelSource levelSource, string name, string subFolder = "") =>
        FindLevelFile(levelSource, name, subFolder) is not null;

    /// <summary>The path of a file in the running level's folder. Null if there is none, and for the game's own levels.</summary>
    public static string? FindLevelFile(LevelSource levelSource, string name, string subFolder = "") =>
        levelSource == LevelSource.ExternalPath ? FileOf(name, subFolder, fromCustomCharactersFolder: false) : null;

    private static string? FileOf(string name, string subFolder, bool fromCustomCharactersFolder)
    {
        if ((fromCustomCharactersFolder ? LevelValidation.CustomCharactersPath : GetCurrentLevelFolderPath()) is { } folder)
            return LevelFiles.Find(folder, Path.Combine(subFolder, name));
        return null;
    }

    private static string ResourceOf(string name, string subFolder) =>
        Path.Combine(Path.GetDirectoryName(scnGame.currentLevelPath) ?? "", subFolder, Path.GetFileNameWithoutExtension(name))
            .Replace('\\', '/');
}
