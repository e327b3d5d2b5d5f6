namespace Zomvara;

/// <summary>The Farmer's beans won't stay in the tin: with each press one hops on along the counter, and back to its start after sixteen.</summary>
public sealed class Level_BeansHopper(ZVLevelData data) : LevelBase(data)
{
    private const int HopsInRound = 16;
    private const float FirstX = 60;

    // From the upper edge of the picture
    private const float CounterY = 53;
    private const float FloorY = 80;

    /// <summary>The tin lies in the row's bed.</summary>
    private const float TinX = 20;
    private const float TinY = 72;

    private HoppingBean bean = null!;
    private int hops;

    public override void Init()
    {
        hideHandsAfterStart = true;
        useScore = true;
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        bean = new HoppingBean(order: 1, FirstX, CounterY);
        yield return Wait.Frame;
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (hitType != HitType.Hit)
        {
            bean.Tumble(FloorY);
            return;
        }
        // The hops of all rounds are the score.
        i1++;
        hops = hops == HopsInRound ? 1 : hops + 1;
        bean.HopTo(FirstX + hops * HoppingBean.HopWidth, CounterY);
    }

    [LevelCall]
    public void HopHome() => bean.HopTo(TinX, TinY);
}
