namespace Zomvara;

/// <summary>What was made of a sheet; no outline where the character brings its own.</summary>
public readonly record struct ZVTextureEffects(Texture2D blur, Texture2D? outline);
