namespace Zomvara;

/// <summary>Zureda stacks cups to stay awake: a cup a press. With each stack one more customer is there to look.</summary>
public sealed class Level_Smokin(ZVLevelData data) : LevelBase(data)
{
    private const float CustomersSeconds = 2;
    private const float ZadiLeavesSeconds = 4.5f;
    private const float BubbleSeconds = 2;

    /// <summary>The room and its guests stand in the second room, the counter in the third.</summary>
    private ZVCoffeeShop coffeeShopBg = null!;
    private ZVCoffeeShop coffeeShopFg = null!;
    private StackingBarista zureda = null!;
    private bool doingLongCue;
    private bool playedRea;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        coffeeShopBg = LoadLevelAsset<ZVCoffeeShop>();
        coffeeShopBg.x += ZVRoom.RoomsXOffset;
        coffeeShopBg.OnlyBackground();
        coffeeShopFg = LoadLevelAsset<ZVCoffeeShop>();
        coffeeShopFg.x = coffeeShopBg.x + ZVRoom.RoomsXOffset;
        coffeeShopFg.OnlyForeground();
        coffeeShopFg.SetLights(0);
        // When the curtain opens, the counter waits for Zureda, and nobody looks yet.
        coffeeShopFg.countertop.SetActive(true);
        ShowOrHide(1, coffeeShopBg.customers.Length, hide: true, seconds: 0);
        zureda = new StackingBarista(this, coffeeShopFg, 2, 3);
        yield return Wait.Frame;
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (zureda.playedHitActionThisFrame || beat.rowID > 1)
            return;
        var miss = hitType != HitType.Hit;
        zureda.Throw(miss);
        if (miss)
            FlashBubble();
    }

    // The string of lights counts in

    public override void BeepReady(float beepPeriod, bool fromTop = false, int[]? rooms = null)
    {
        doingLongCue = true;
        coffeeShopFg.SetLights(playedRea ? 2 : 1);
        playedRea = true;
    }

    public override void BeepGet(float beepPeriod, bool fromTop = false, int[]? rooms = null) =>
        coffeeShopFg.SetLights(doingLongCue ? 3 : 2);

    public override void BeepSet(float beepPeriod, bool fromTop = false, int[]? rooms = null) => coffeeShopFg.SetLights(4);

    public override void BeepGo(float beepPeriod, bool fromTop = false, int[]? rooms = null)
    {
        coffeeShopFg.SetLights(0);
        doingLongCue = playedRea = false;
    }

    // What the chart calls

    [LevelCall]
    public void SetTiredness(int t) => zureda.tiredness = t;

    /// <param name="newStack">4, 8 or 12 cups; any other number goes on with the last stack.</param>
    [LevelCall]
    public void StartStack(int newStack) => zureda.StartStack(newStack);

    [LevelCall]
    public void EndStack() => zureda.EndStack();

    [LevelCall]
    public void FastBeatTrigger(bool isFast) => zureda.FastBeatTrigger(isFast);

    [LevelCall]
    public void SetWaveSize(float width, float height) => zureda.SetWaveSize(width, height);

    /// <param name="from">Customers are counted from 1.</param>
    [LevelCall]
    public void ShowCustomers(int from, int count) => ShowOrHide(from, count, hide: false, CustomersSeconds);

    [LevelCall]
    public void HideCustomers(int from, int count) => ShowOrHide(from, count, hide: true, CustomersSeconds);

    [LevelCall]
    public void HideZadi(int from) => ShowOrHide(from, 1, hide: true, ZadiLeavesSeconds);

    [LevelCall]
    public void ChangeCountertopLayer()
    {
        coffeeShopFg.countertop.SetActive(false);
        coffeeShopFg.countertopSpecial.SetActive(true);
        coffeeShopBg.countertopBackground.SetActive(true);
    }

    /// <summary>With two beds in the picture, Zureda and her cups are only seen above them if her counter stands higher.</summary>
    [LevelCall]
    public void RaiseCounter(float height) => coffeeShopFg.RaiseCounter(height);

    [LevelCall]
    public void TransitionToNight()
    {
        coffeeShopBg.TransitionToNight();
        coffeeShopFg.TransitionToNight();
    }

    [LevelCall]
    public void DisableNightLights() => coffeeShopFg.lights_night.gameObject.SetActive(false);

    [LevelCall]
    public void OpenDoor() => coffeeShopFg.OpenDoor(open: true, slow: false);

    /// <summary>The door belongs to the counter's room, and would hang in the air while that is all one sees of the café.</summary>
    [LevelCall]
    public void DoorVisible(bool visible)
    {
        coffeeShopFg.door.gameObject.SetActive(visible);
        coffeeShopFg.doorbell.gameObject.SetActive(visible);
    }

    private void ShowOrHide(int from, int count, bool hide, float seconds)
    {
        // There are few customers, and a chart may ask for any number.
        var to = Math.Min((long)from + count - 1, coffeeShopBg.customers.Length);
        foreach (var shop in (ReadOnlySpan<ZVCoffeeShop>)[coffeeShopBg, coffeeShopFg])
            shop.ShowOrHideCustomers(Math.Max(from, 1), (int)to, hide, seconds);
    }

    /// <summary>The picture of the first room shows for a moment.</summary>
    private static void FlashBubble()
    {
        var room = game.rooms[0];
        if (room.quadMaterial is not { } shown)
            return;
        room.quad.opacityTween?.Kill();
        shown.SetFloat(ZVShaderProperties.OpacityProperty, 1);
        room.quad.opacityTween = shown.TweenFloat(
            ZVShaderProperties.OpacityProperty,
            0,
            BubbleSeconds,
            new() { ease = Ease.InSine, target = room }
        );
    }
}
