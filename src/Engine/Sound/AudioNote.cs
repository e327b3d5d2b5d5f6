namespace Zomvara.Engine;

/// <summary>The start of a sound, at a time of the game's clock. Tests check these instead of samples.</summary>
public readonly record struct AudioNote(string Name, double Time, float Volume, float Pitch, float Pan, string Group);
