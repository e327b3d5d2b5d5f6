namespace Zomvara;

/// <summary>Each tunnel is longer than the last, and blows out one of Lucia's candles. In the dark, rows are only heard.</summary>
public sealed class Level_Invisible(ZVLevelData data) : LevelBase(data);
