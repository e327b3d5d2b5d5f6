namespace Zomvara;

/// <summary>A room of the level select that is nothing but its background sounds.</summary>
public sealed class ZVZivuZoro : ZVEnvironment;
