namespace Zomvara;

/// <summary>The Miner's whistle is as long as the press. A rattlesnake answers when it ends.</summary>
public sealed class Level_Heldbeats(ZVLevelData data) : LevelBase(data)
{
    private const float OutOfPictureX = 376;

    /// <summary>The snake that sleeps on the train makes room for the chart's own, which is awake.</summary>
    [LevelCall]
    public void MoveSnake() => game.rooms[0].train?.dayContainer.transform.Find("Train_Rattlesnake")?.x = OutOfPictureX;
}
