namespace Zomvara.Engine;

/// <summary>A laid-out line: the index of its first character, its upper edge, its height and the width of what it shows.</summary>
public readonly record struct TextLine(int startCharIndex, float topY, float height, float width);
