namespace Zomvara;

/// <summary>Runs a level's events bar by bar; story levels derive from it.</summary>
public class LevelBase : ZVClass;
