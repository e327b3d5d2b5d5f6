namespace Zomvara.Engine;

/// <summary>A character of the string: the position of a caret before it, and its width (0 for letters of tags).</summary>
public readonly record struct TextCharacter(float cursorX, float width);
