namespace Zomvara;

/// <summary>The store has noted an achievement, or the progress towards it.</summary>
/// <param name="maxProgress">0 when the achievement is unlocked.</param>
public readonly record struct StoredAchievement(ulong game, string name, uint progress, uint maxProgress);
