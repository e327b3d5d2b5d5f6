namespace Zomvara;

/// <summary>The stoker skates after his train. When he turns round, the train does.</summary>
public sealed class Level_Rollerdisco(ZVLevelData data) : LevelBase(data)
{
    private const float TrainY = 130;
    private const float RowsY = -30;

    /// <summary>Seen in the second room.</summary>
    private ZVTrain train = null!;

    /// <summary>The desert without a train, in the first room.</summary>
    private ZVTrain train2 = null!;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        train = LoadTrain(1);
        train2 = LoadTrain(0);
        train2.ToggleTrain(false);
        yield return Wait.Frame;
    }

    [LevelCall]
    public void FlipTrain(bool room1, bool flipped) => (room1 ? train : train2).xReversed = flipped;

    private ZVTrain LoadTrain(int room)
    {
        var loaded = LoadLevelAsset<ZVTrain>();
        loaded.transform.x = room * ZVRoom.RoomsXOffset;
        loaded.transform.y = TrainY;
        game.rooms[room].SetRowContainerY(RowsY);
        loaded.SetNightMode(true);
        return loaded;
    }
}
