namespace Zomvara;

/// <summary>Six eggs hang in the museum, and a surprise. The chart does everything.</summary>
public sealed class Level_Classy(ZVLevelData data) : LevelBase(data)
{
    public override IEnumerator<Wait> LoadBigAssets()
    {
        keepHandsInFront = true;
        yield break;
    }
}
