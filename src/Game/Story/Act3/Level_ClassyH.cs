namespace Zomvara;

/// <summary>The museum after closing time. The chart does everything.</summary>
public sealed class Level_ClassyH(ZVLevelData data) : LevelBase(data);
