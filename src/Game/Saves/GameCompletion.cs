namespace Zomvara;

/// <summary>How much of the story a slot holds.</summary>
public sealed record GameCompletion(float passedLevels, float starLevels, float perfectLevels, float percentCompletion);
