namespace Zomvara;

/// <summary>What is said to players who fail from this bar on.</summary>
/// <param name="deathVariantInfo">For the first, second ... death, how many texts there are to choose from; -1 says that of the first, -2 that of the last.</param>
public readonly record struct GameOverBarInfo(int bar, int[] deathVariantInfo);
