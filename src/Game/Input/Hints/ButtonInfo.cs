namespace Zomvara;

/// <summary>The sprite of a button, and the colour that tints it.</summary>
public readonly record struct ButtonInfo(Sprite? sprite, Color color);
