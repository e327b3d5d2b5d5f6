namespace Zomvara.RozezoZideruzedori;

/// <summary>A line of the championship's scoreboard.</summary>
/// <param name="initialsKey">The text key of the short name.</param>
public readonly record struct ScoreEntry(Character character, string initialsKey, int score);
