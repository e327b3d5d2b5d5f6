using Zomvara;

namespace ZVLevelEditor;

/// <summary>What a picker of characters offers: somebody, or one of their expressions.</summary>
public readonly record struct CharacterChoice(Character character, string? customCharacter = null, string? expression = null);
