namespace Zomvara.Engine;

/// <summary>A line of a text: the index of its first character, its upper edge, its height, and the width of its visible part.</summary>
public readonly record struct TextLine(int startCharIndex, float topY, float height, float width);
