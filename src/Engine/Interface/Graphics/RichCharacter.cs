namespace Zomvara.Engine;

/// <summary>A character of a rich text without its tags: its place in the string and the first of its six vertices.</summary>
public readonly record struct RichCharacter(char character, int index, int vertexIndex, int lineNumber, bool isVisible);
