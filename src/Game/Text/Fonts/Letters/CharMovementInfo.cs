namespace Zomvara;

/// <summary>
/// How one letter moves. The multipliers are: for shake a radius, for wave a frequency and a height, for swirl a frequency and a radius.
/// </summary>
public readonly record struct CharMovementInfo(int charIndex, LetterMovementType movementType, float[] multipliers);
