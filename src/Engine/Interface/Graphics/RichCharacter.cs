namespace Zomvara.Engine;

/// <summary>A visible character of a rich text: its index in the string with tags, and the index of its first of six vertices.</summary>
public readonly record struct RichCharacter(char character, int index, int vertexIndex, int lineNumber, bool isVisible);
