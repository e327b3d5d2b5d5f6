using System.Numerics;

namespace Zomvara;

/// <summary>
/// Vododi has been well for weeks. In the café (the first room) she ends her scarf, while her plans float by in bubbles; in the second room
/// two people sit under one umbrella at sunset.
/// </summary>
public sealed class Level_VododiDuet(ZVLevelData data) : BubbleLevel(data)
{
    private const int SunsetRoom = 1;
    private const int RozuvRow = 1;
    private const int ZuredaRow = 12;
    private const int CupOrder = 30;

    /// <summary>By day, Zureda stands at the left edge with her cups. The dialogue panel begins beside her.</summary>
    private const float ZuredaWidth = 70;

    /// <summary>The bar in which Rozuv comes in.</summary>
    private const int RozuvBar = 8;

    /// <summary>He comes up from there while Vododi makes room. Otherwise his bed would fall through hers.</summary>
    private const int RozuvStartsAt = 57;
    private const float GuestSeconds = 0.3f;

    // From the characters of Zureda and Rozuv
    private static readonly Vector3 hand = new(-15, 16, 0);
    private static readonly Vector3 lap = new(-4, 8, 0);

    private static readonly int[] umbrellaOpens = [1, 2, 3, 4, 5];

    /// <summary>Sunset, city, couple and foreground.</summary>
    private Background[] intimateBackgrounds = [];
    private Background couple = null!;

    // How Zureda is drawn when she isn't behind the counter
    private int zuredaSortingOrder;
    private SortingLayer zuredaSortingLayer;

    private static scrChar zureda => game.rows[ZuredaRow].ent!.character;
    private static scrChar rozuv => game.rows[RozuvRow].ent!.character;
    private static ZVCoffeeShop? cafe => game.rooms[0].coffeeShop;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        LoadBubbleMask();
        ink.panel.leftRoom = ZuredaWidth;
        yield return Wait.Frame;
        intimateBackgrounds =
        [
            AddLayer("IntimateNew_Sunset/0"),
            AddLayer("IntimateNew_CityScape/0"),
            couple = AddLayer("Intimate_CoupleSS/0"),
            AddLayer("IntimateNew_Foreground/0"),
        ];
        SunsetVisible(false);
    }

    public override void preactions()
    {
        // Players' levels that borrow the scenery have other beds, which stay where they are.
        if (conductor.barNumber == RozuvBar && game.rows.ElementAtOrDefault(RozuvRow)?.ent is { rowIsVisible: false } rozuv)
            rozuv.Reposition(RozuvStartsAt, instant: true);
        if (conductor.barNumber != 1)
            return;
        SharpenBubbles();
        game.rooms[0].zadiWard?.showSpectrum = false;
        StoryStage.FindRow(ZuredaRow)?.KeepColors();
    }

    [LevelCall]
    public void SunsetVisible(bool visible)
    {
        foreach (var layer in intimateBackgrounds)
            layer.visible = visible;
    }

    /// <summary>The two open their umbrella.</summary>
    [LevelCall]
    public void SunsetUmbrella(float fps)
    {
        couple.SetAnimation("Intimate_CoupleSS", umbrellaOpens);
        couple.loopAnimation = false;
        couple.SetFPS(fps).PlayAnimation().RewindAnimation();
    }

    /// <summary>Shows the counter with the cake, and Zureda behind it.</summary>
    [LevelCall]
    public void CafeVisible(bool visible)
    {
        if (cafe is not { } shop || zureda.GetComponent<SpriteRenderer>() is not { } drawn)
            return;
        shop.countertopSpecial.SetActive(visible);
        if (!visible)
        {
            (drawn.sortingLayer, drawn.sortingOrder) = (zuredaSortingLayer, zuredaSortingOrder);
            return;
        }
        (zuredaSortingLayer, zuredaSortingOrder) = (drawn.sortingLayer, drawn.sortingOrder);
        var counter = shop.countertopSpecial.GetComponent<SheetSprite>()!;
        drawn.sortingLayer = counter.sortingLayer;
        drawn.sortingOrder = counter.sortingOrder - 1;
    }

    /// <summary>Who looks in at the window, from the first to the last of four. The others stay as they are.</summary>
    [LevelCall]
    public void ShowGuests(int first, int last, bool visible) => cafe?.ShowOrHideCustomers(first, last, hide: !visible, GuestSeconds);

    [LevelCall]
    public void CafeMan(bool visible) => cafe?.SlideCoffeeMan(visible);

    /// <summary>Zureda throws Rozuv a coffee. He drops the cup, which stays clear: there is one for each play.</summary>
    [LevelCall]
    public void ThrowCoffee()
    {
        if (cafe is { } shop)
            Tween.Call(CupStack.LeavesHandAfterSeconds, () => Throw(shop.cups_4[0]), new() { unscaled = true, target = shop });
    }

    [LevelCall]
    public void StopBubbleMask()
    {
        foreach (var system in bubbleMask.bubbles)
            system.Stop();
    }

    [LevelCall]
    public void SetBubbleSpeed(float s)
    {
        foreach (var system in bubbleMask.bubbles)
            system.simulationSpeed = MathF.Max(0, s) * RXRandom.Range(0.8f, 1.2f);
    }

    private static Background AddLayer(string name) => Vfx.AddBg(name, 0, 0, room: SunsetRoom).SetFollowCamera(false);

    private static void Throw(SheetSprite cup)
    {
        var counter = cup.transform.parent!;
        cup.sortingLayer = SortingLayer.Default;
        cup.sortingOrder = CupOrder;
        CupStack.Toss(
            cup,
            counter.InverseTransformPoint(zureda.transform.position + hand),
            counter.InverseTransformPoint(rozuv.transform.position + lap),
            CupStack.ThrowHeight,
            () => Drop(cup)
        );
    }

    private static void Drop(SheetSprite cup)
    {
        const float height = 10;
        const float tilt = -5;
        var seconds = RXRandom.Range(0.1f, 0.5f);
        var even = new TweenOptions { ease = Ease.Linear };
        cup.transform.TweenJump(cup.transform.localPosition + new Vector3(-10, -25, 0), height, 1, seconds, even);
        cup.transform.TweenRotateBy(tilt, seconds, even);
        cup.TweenAlpha(0, seconds, even);
    }
}
