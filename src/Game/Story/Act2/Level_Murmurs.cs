namespace Zomvara;

/// <summary>Zadi sits up with a duck that can't sleep. With every press the water in the café rises by a row of tiles.</summary>
public sealed class Level_Murmurs(ZVLevelData data) : LevelBase(data)
{
    private const float TileHeight = 7;

    /// <summary>The duck floats above the upper row then, where it is seen asleep.</summary>
    private const float HighestWater = 133;
    private const float RiseSeconds = 0.8f;

    /// <summary>Before the pool, and behind the water.</summary>
    private const int SeaOrder = -1;

    private Tide tide = null!;
    private PoolCorner pool = null!;
    private CafeCorner sea = null!;
    private float wanted;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        pool = new PoolCorner();
        sea = new CafeCorner("CafeSea", order: SeaOrder);
        sea.SetNight(true);
        tide = new Tide("Sea_Water");
        tide.Rise(wanted = TileHeight, 0);
        yield return Wait.Frame;
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (hitType == HitType.Hit)
            tide.Rise(wanted = Math.Min(wanted + TileHeight, HighestWater), RiseSeconds);
    }

    [LevelCall]
    public void ShowPool(bool night) => pool.Show(night, 0);

    /// <summary>The duck dreams of the open sea.</summary>
    [LevelCall]
    public void ShowSea(bool show) => sea.Show(show);

    [LevelCall]
    public void LetDuckSleep(bool asleep) => tide.LetSleep(asleep);

    [LevelCall]
    public void DrainWater(float beats) => tide.Rise(wanted = 0, conductor.DurationBeatsToTime(beats));
}
