namespace Zomvara.Content;

/// <summary>What the song clock must know of a sound.</summary>
/// <param name="Seconds">From its first sample to its beat.</param>
/// <param name="BeatsToRepeat">After so many beats the song starts again; 0: never.</param>
public readonly record struct SoundOffset(string Name, string Folder, double Seconds, double Volume, int BeatsToRepeat = 0);
