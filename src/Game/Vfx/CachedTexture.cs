namespace Zomvara;

/// <summary>A picture of the level's folder, and when its file had been written.</summary>
public readonly record struct CachedTexture(DateTime fileLastAccessed, Texture2D texture);
