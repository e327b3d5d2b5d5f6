namespace Zomvara;

// Pictures from the folders of levels.
public sealed partial class scrVfxControl
{
    /// <summary>
    /// The pictures of custom levels, by file. They outlive their scene, so that the editor doesn't read them again for each test.
    /// </summary>
    public static readonly Dictionary<string, CachedTexture> textureCache = [];

    /// <summary>Forgets the sounds and pictures of custom levels.</summary>
    public static void FlushCustomLevelData()
    {
        AudioManager.Instance?.FlushData();
        textureCache.Clear();
    }
}
