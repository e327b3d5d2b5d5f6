namespace Zomvara;

/// <summary>A file of the level's folder, when it had been written, and its picture. Null if it can't be read.</summary>
public readonly record struct CachedTexture(DateTime fileLastAccessed, Texture2D? texture)
{
    /// <summary>
    /// When the description beside the picture had been written, if it can't be used. Thousands of decorations can name the same character.
    /// </summary>
    public DateTime? badDescription { get; init; }
}
