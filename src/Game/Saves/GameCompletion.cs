namespace Zomvara;

/// <summary>How much of the story is completed in a save slot.</summary>
public sealed record GameCompletion(float passedLevels, float starLevels, float perfectLevels, float percentCompletion);
