namespace Zomvara;

/// <summary>Zir's heart comes in half a beat early. The way to the head of the bed leads round one cactus.</summary>
public sealed class Level_KnowYou(ZVLevelData data) : LevelBase(data);
