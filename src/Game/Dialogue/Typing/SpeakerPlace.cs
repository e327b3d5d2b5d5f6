namespace Zomvara;

/// <summary>A place in the picture from which somebody speaks.</summary>
/// <param name="x">On the screen, from 0 (left) to 1. The plate with the name stands there.</param>
/// <param name="speaker">Shows the expression of the line, and may walk. Null for people who are part of a drawn picture.</param>
public readonly record struct SpeakerPlace(float x, ISpeaker? speaker = null);
