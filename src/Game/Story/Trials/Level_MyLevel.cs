namespace Zomvara;

/// <summary>A spare bed with plain sevens, for whoever tries something out.</summary>
public sealed class Level_MyLevel(ZVLevelData data) : LevelBase(data);
