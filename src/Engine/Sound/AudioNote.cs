namespace Zomvara.Engine;

/// <summary>A sound that began: what tests look at instead of samples. The time is the game's clock.</summary>
public readonly record struct AudioNote(string Name, double Time, float Volume, float Pitch, float Pan, string Group);
