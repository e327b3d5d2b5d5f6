namespace Zomvara;

/// <summary>The picture of a button, and its tint.</summary>
public readonly record struct ButtonInfo(Sprite? sprite, Color color);
