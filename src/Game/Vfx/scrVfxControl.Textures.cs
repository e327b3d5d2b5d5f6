namespace Zomvara;

// Pictures from the folders of levels.
public sealed partial class scrVfxControl
{
    /// <summary>
    /// The pictures of custom levels, by file. They outlive their scene, so that the editor doesn't read them again for each test.
    /// </summary>
    public static readonly Dictionary<string, CachedTexture> textureCache = [];

    /// <summary>
    /// Forgets the pictures that don't belong to the running level. From the library, players go from one level to the next for hours.
    /// </summary>
    public static void ForgetOtherLevels()
    {
        string?[] folders = [ZVEditorUtils.GetCurrentLevelFolderPath(), LevelValidation.CustomCharactersPath];
        foreach (var file in textureCache.Keys)
            if (!Array.Exists(folders, folder => folder is not null && LevelFiles.IsInside(folder, file)))
                textureCache.Remove(file);
    }

    /// <summary>Forgets the sounds and pictures of custom levels.</summary>
    public static void FlushCustomLevelData()
    {
        AudioManager.Instance?.FlushData();
        textureCache.Clear();
    }
}
