namespace Zomvara;

public partial class scrVfxControl
{
    /// <summary>Pictures of the level's folder, by file; they go with the level.</summary>
    public readonly Dictionary<string, CachedTexture> textureCache = [];
}
