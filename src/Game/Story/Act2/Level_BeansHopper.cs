namespace Zomvara;

/// <summary>The Farmer's beans won't stay in the tin: with each press one hops on along the counter, and back to its start after sixteen.</summary>
public sealed class Level_BeansHopper(ZVLevelData data) : LevelBase(data)
{
    private const int HopsInRound = 16;
    private const float FirstX = 60;

    // From the upper edge of the picture. Two beds cover the counter, and the beans hop along the upper one.
    private static float CounterY => GC.twoPlayerMode ? 53 : 59;
    private const float FloorY = 80;

    /// <summary>The tin lies in the row's bed.</summary>
    private const float TinX = 20;
    private const float TinY = 72;

    /// <summary>Each row has its bean. That of the second player follows on the first one's heels.</summary>
    private HoppingBean[] beans = [];
    private readonly int[] hops = new int[2];

    /// <summary>Those who got out later, and how often they have hopped. They hop with the first player's bean.</summary>
    private readonly List<(HoppingBean Bean, int Hops)> followers = [];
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
        hops[row] = Next(hops[row]);
        bean.HopTo(XOf(row, hops[row]), CounterY);
        if (row == 0)
            LetFollow();
    }

    /// <summary>One more gets out, two hops behind the last one.</summary>
    [LevelCall]
    public void LetOut()
    {
        const int most = 3;
        if (followers.Count < most)
            followers.Add((new HoppingBean(order: 1, TinX, TinY), -2 * (beans.Length + followers.Count)));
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
        foreach (var bean in beans.Concat(followers.Select(static follower => follower.Bean)))
            bean.HopTo(TinX, TinY);
    }

    private void LetFollow()
    {
        for (var i = 0; i < followers.Count; i++)
        {
            var (bean, hopped) = followers[i];
            followers[i] = (bean, Next(hopped));
            if (followers[i].Hops > 0)
                bean.HopTo(XOf(0, followers[i].Hops), CounterY);
        }
    }

    private static int Next(int hop) => hop == HopsInRound ? 1 : hop + 1;

    private static float XOf(int row, int hop) => FirstX + (hop - 2 * row) * HoppingBean.HopWidth;
}
