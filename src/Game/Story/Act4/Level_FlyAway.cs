namespace Zomvara;

/// <summary>The washing leaves the roof, a row on each piece.</summary>
public sealed class Level_FlyAway(ZVLevelData data) : LevelBase(data);
