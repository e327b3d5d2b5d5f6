namespace Zomvara;

/// <summary>How many dialogues there are for players who fail from this bar on.</summary>
/// <param name="deathVariantInfo">The number of variants for the first, second ... death; -1 plays that of the first death, -2 that of the last.</param>
public readonly record struct GameOverBarInfo(int bar, int[] deathVariantInfo);
