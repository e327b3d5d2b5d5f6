namespace Zomvara;

/// <summary>Mrs. Rizodovoz runs an ice stall after lights-out. The chart does everything.</summary>
public sealed class Level_Lounge(ZVLevelData data) : LevelBase(data);
