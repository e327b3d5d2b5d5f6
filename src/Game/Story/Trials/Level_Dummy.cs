namespace Zomvara;

/// <summary>An empty bed.</summary>
public sealed class Level_Dummy : LevelBase;
