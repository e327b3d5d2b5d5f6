namespace Zomvara;

/// <summary>How one letter moves: shake takes a radius, wave a frequency and a height, swirl a frequency and a radius, all as factors.</summary>
public readonly record struct CharMovementInfo(int charIndex, LetterMovementType movementType, float[] multipliers);
