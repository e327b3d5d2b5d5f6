using System.Numerics;

namespace Zomvara;

/// <summary>The Farmer's beans won't stay in the tin: with each press one hops on along the counter, and back to its start after sixteen.</summary>
public sealed class Level_BeansHopper(ZVLevelData data) : LevelBase(data)
{
    private const int HopsInRound = 16;
    private const float FirstX = 60;
    private const float HopWidth = 14;

    /// <summary>The counter under the window, from the upper edge of the picture.</summary>
    private const float CounterY = 46;
    private const float FloorY = 80;
    private const float HopHeight = 16;
    private const float HopSeconds = 0.2f;

    private SheetSprite bean = null!;
    private Sprite[] looks = [];
    private int hops;

    public override void Init()
    {
        hideHandsAfterStart = true;
        useScore = true;
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        looks = [.. Resources.LoadSheet(PlaceBuilder.Folder + "Bean").frames];
        bean = new GameObject("Bean", game.rooms[0].transform).AddComponent<SheetSprite>();
        bean.sprite = looks[0];
        bean.sortingLayer = SortingLayer.Background;
        bean.sortingOrder = 1;
        bean.transform.localPosition = PlaceOf(0);
        yield return Wait.Frame;
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        Tweens.Complete(bean.transform);
        if (hitType != HitType.Hit)
        {
            Tumble();
            return;
        }
        // The hops of all rounds are the score.
        i1++;
        hops = hops == HopsInRound ? 1 : hops + 1;
        bean.sprite = looks[1];
        bean.transform.TweenJump(PlaceOf(hops), HopHeight, 1, HopSeconds, new() { onComplete = () => bean.sprite = looks[0] });
    }

    /// <summary>Off the counter, and up again.</summary>
    private void Tumble()
    {
        var home = PlaceOf(hops);
        bean.transform.TweenJump(
            new Vector3(home.X, scrVfxControl.ZVHeight - FloorY, 0),
            HopHeight / 2,
            1,
            HopSeconds,
            new() { onComplete = () => bean.transform.localPosition = home }
        );
    }

    private static Vector3 PlaceOf(int hop) => new(FirstX + hop * HopWidth, scrVfxControl.ZVHeight - CounterY, 0);
}
