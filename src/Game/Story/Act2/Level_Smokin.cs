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
    private CupStack cups = null!;
    private int _tiredness;
    private bool doingLongCue;
    private bool playedRea;
    private bool playedHitActionThisFrame;

    public RowEntity? oneshotRow => game.rows[2].ent;
    public RowEntity? otherOneshotRow => game.rows[3].ent;

    /// <summary>0 is fresh, 1 tired, anything else very tired.</summary>
    public int tiredness
    {
        get => _tiredness;
        set
        {
            _tiredness = value;
            SetExpressions();
        }
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        coffeeShopBg = LoadLevelAsset<ZVCoffeeShop>();
        coffeeShopBg.x += ZVRoom.RoomsXOffset;
        coffeeShopBg.OnlyBackground();
        coffeeShopFg = LoadLevelAsset<ZVCoffeeShop>();
        coffeeShopFg.x = coffeeShopBg.x + ZVRoom.RoomsXOffset;
        coffeeShopFg.OnlyForeground();
        coffeeShopFg.SetLights(0);
        cups = new CupStack(coffeeShopFg) { onChange = SetExpressions };
        yield return Wait.Frame;
    }

    public override void Update() => playedHitActionThisFrame = false;

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (playedHitActionThisFrame || beat.rowID > 1)
            return;
        playedHitActionThisFrame = true;
        var miss = hitType != HitType.Hit;
        cups.Throw(miss);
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
    public void SetTiredness(int t) => tiredness = t;

    /// <param name="newStack">4, 8 or 12 cups; any other number goes on with the last stack.</param>
    [LevelCall]
    public void StartStack(int newStack)
    {
        FastBeatTrigger(true);
        cups.Start(newStack);
    }

    [LevelCall]
    public void EndStack()
    {
        cups.End();
        FastBeatTrigger(false);
    }

    /// <summary>Fast beats have smaller waves, which don't run into each other.</summary>
    [LevelCall]
    public void FastBeatTrigger(bool isFast)
    {
        var size = isFast ? 0.75f : 1;
        SetWaveSize(size, size);
        foreach (var row in (ReadOnlySpan<int>)[2, 3])
            SetOneshotType(row, isFast ? nameof(WaveType.Spring) : nameof(WaveType.BoomAndRush));
    }

    [LevelCall]
    public void SetWaveSize(float width, float height)
    {
        foreach (var row in (ReadOnlySpan<RowEntity?>)[oneshotRow, otherOneshotRow])
        {
            if (!row.Exists())
                continue;
            row.oneshotRowController.waveWidthMultiplier = width;
            row.oneshotRowController.waveHeightMultiplier = height;
        }
    }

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

    private void ShowOrHide(int from, int count, bool hide, float seconds)
    {
        // There are few customers, and a chart may ask for any number.
        var to = Math.Min((long)from + count - 1, coffeeShopBg.customers.Length);
        foreach (var shop in (ReadOnlySpan<ZVCoffeeShop>)[coffeeShopBg, coffeeShopFg])
            shop.ShowOrHideCustomers(Math.Max(from, 1), (int)to, hide, seconds);
    }

    private void SetExpressions()
    {
        if (!oneshotRow.Exists())
            return;
        var barista = oneshotRow.character;
        var suffix = tiredness switch
        {
            0 => "",
            1 => "Tired",
            _ => "VeryTired",
        };
        barista.neutralAnimName = GC.NeutralExpression + suffix;
        barista.happyAnimName = cups.startedStack ? "throw" + suffix : barista.neutralAnimName;
        barista.noHappy = !cups.startedStack;
        barista.noMiss = tiredness != 0;
    }

    /// <summary>The picture of the first room shows for a moment.</summary>
    private static void FlashBubble()
    {
        var room = game.rooms[0];
        if (room.quadMaterial is not { } shown)
            return;
        room.opacityTween?.Kill();
        shown.SetFloat(ZVShaderProperties.OpacityProperty, 1);
        room.opacityTween = shown.TweenFloat(
            ZVShaderProperties.OpacityProperty,
            0,
            BubbleSeconds,
            new() { ease = Ease.InSine, target = room }
        );
    }
}
