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

    /// <summary>Each row has its bean. That of the second player follows on the first one's heels.</summary>
    private HoppingBean[] beans = [];
    private readonly int[] hops = new int[2];
    private CafeCorner pantry = null!;

    public override void Init()
    {
        useScore = true;
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        pantry = new CafeCorner("CafePantry");
        beans = [.. Enumerable.Range(0, GC.twoPlayerMode ? 2 : 1).Select(static row => new HoppingBean(order: 1, XOf(row, 0), CounterY))];
        yield return Wait.Frame;
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        var row = beat.rowID;
        if (beans.ElementAtOrDefault(row) is not { } bean)
            return;
        if (hitType != HitType.Hit)
        {
            bean.Tumble(FloorY);
            return;
        }
        // The hops of all rounds are the score.
        i1++;
        hops[row] = hops[row] == HopsInRound ? 1 : hops[row] + 1;
        bean.HopTo(XOf(row, hops[row]), CounterY);
    }

    [LevelCall]
    public void ShowPantry(bool night)
    {
        pantry.SetNight(night);
        pantry.Show(true);
    }

    [LevelCall]
    public void HopHome()
    {
        foreach (var bean in beans)
            bean.HopTo(TinX, TinY);
    }

    private static float XOf(int row, int hop) => FirstX + (hop - 2 * row) * HoppingBean.HopWidth;
}
