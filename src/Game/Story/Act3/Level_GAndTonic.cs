namespace Zomvara;

/// <summary>Zureda serves ice in the night garden. The chart does everything.</summary>
public sealed class Level_GAndTonic(ZVLevelData data) : LevelBase(data);
