using System.Numerics;

namespace Zomvara;

/// <summary>The café: guests at the window, a string of lights, a door with a bell, and a barista who comes when a level calls him.</summary>
public sealed class ZVCoffeeShop : ZVBase
{
    public const float customerAlpha = 1;
    private const float InsideX = -2;
    private const float OutsideX = -50;
    private const float SlideSeconds = 0.5f;
    private const float RiseSeconds = 0.3f;
    private const float DuskSeconds = 4.5f;
    private const float DayFadesSeconds = 5.5f;

    /// <summary>The day's picture of the lights in which none shines.</summary>
    private const int NoLight = 7;
    private const int CupSize = 8;

    public SpriteAnimator door = null!;
    public SpriteAnimator doorbell = null!;
    public SpriteAnimator lights = null!;
    public SpriteAnimator lights_night = null!;
    public SpriteAnimator coffeeMan = null!;

    /// <summary>What stands before the guests and fades together.</summary>
    public SheetSprite[] fgSprites = [];
    public GameObject backgroundContainer = null!;
    public GameObject foregroundContainer = null!;

    /// <summary>The cups of four pyramids on the counter, in the order in which they are stacked. They are hidden at first.</summary>
    public SheetSprite[] cups_4 = [];
    public SheetSprite[] cups_8 = [];
    public SheetSprite[] cups_12 = [];
    public SheetSprite[] cups_20 = [];
    public SheetSprite[] customers = [];
    public SheetSprite[] daySprites = [];
    public SheetSprite[] nightSprites = [];
    public GameObject countertop = null!;
    public GameObject countertopSpecial = null!;
    public GameObject countertopBackground = null!;
    public bool night;

    private PlaceLight inks = null!;

    /// <summary>The barista, the counter and its cups.</summary>
    private Transform bar = null!;

    /// <summary>Lights the bulbs in turn.</summary>
    private Component[] runningLights = [];
    private Tween? colTween;

    public void OpenDoor(bool open, bool slow)
    {
        if (open)
            doorbell.Play("CoffeeShop_Doorbell");
        else
            doorbell.StandOn(0);
        door.Play("CoffeeShop_Door_" + (open ? "open" : "close") + (slow ? "Slow" : ""));
    }

    /// <summary>The barista comes in through the door, or leaves.</summary>
    public void SlideCoffeeMan(bool inside)
    {
        var man = coffeeMan.GetComponent<SheetSprite>()!;
        man.visible = true;
        if (inside)
        {
            OpenDoor(open: true, slow: false);
            coffeeMan.Play("Coffeeman_enter");
            // He needs a counter to stand behind.
            countertop.SetActive(!countertopSpecial.activeSelf);
        }
        Tweens.Kill(coffeeMan.transform);
        coffeeMan.transform.TweenLocalX(
            inside ? InsideX : OutsideX,
            SlideSeconds,
            new()
            {
                ease = inside ? Ease.OutCubic : Ease.InCubic,
                onComplete = () =>
                {
                    man.visible = inside;
                    if (!inside)
                        OpenDoor(open: false, slow: false);
                },
            }
        );
    }

    /// <summary>Moves the counter towards the wall, together with its cups and the barista. Lamps and floor stay.</summary>
    /// <param name="height">How far above its usual place it stands then.</param>
    public void RaiseCounter(float height)
    {
        Tweens.Kill(bar);
        bar.TweenLocalY(height, RiseSeconds, new() { snap = true });
    }

    /// <summary>Night falls over a few seconds.</summary>
    public void TransitionToNight()
    {
        night = true;
        inks.Set(1, DuskSeconds);
        foreach (var sprite in daySprites)
            sprite.TweenAlpha(0, DayFadesSeconds, new() { ease = Ease.Linear });
        foreach (var sprite in nightSprites)
        {
            sprite.gameObject.SetActive(true);
            sprite.color = Color.white.WithAlpha(0);
            sprite.TweenAlpha(1, DuskSeconds, new() { ease = Ease.Linear });
        }
    }

    public void SetNight(bool night)
    {
        this.night = night;
        inks.Set(night ? 1 : 0);
        foreach (var sprite in daySprites)
            sprite.gameObject.SetActive(!night);
        foreach (var sprite in nightSprites)
            sprite.gameObject.SetActive(night);
    }

    /// <summary>By day the number of the bulb that shines, or 0 for none; at night half the number is a pattern.</summary>
    public void SetLights(int lights)
    {
        LetLightsRun(false);
        if (night)
        {
            lights_night.gameObject.SetActive(true);
            lights_night.StandOn(lights / 2);
        }
        else
            this.lights.StandOn(lights == 0 ? NoLight : lights - 1);
    }

    /// <summary>Lights the bulbs with the beat, unless a level has chosen some.</summary>
    public void LetLightsRun(bool run)
    {
        foreach (var running in runningLights)
            running.enabled = run;
    }

    public void SetLightColor(Color color, float alpha, float dur)
    {
        colTween?.Kill();
        colTween = (night ? lights_night : lights).GetComponent<SheetSprite>()!.TweenColor(color.WithAlpha(alpha), dur);
    }

    /// <summary>Leaves out everything before the guests.</summary>
    public void OnlyBackground() => foregroundContainer.SetActive(false);

    /// <summary>Leaves out the room and its guests.</summary>
    public void OnlyForeground() => backgroundContainer.SetActive(false);

    /// <summary>Shows or hides guests by their numbers, which begin at 1.</summary>
    public void ShowOrHideCustomers(int from, int to, bool hide, float dur)
    {
        for (var number = from; number <= to; number++)
            SetCustomerAlpha(number - 1, hide ? 0 : customerAlpha, dur);
    }

    public void SetCustomerAlpha(int index, float alpha, float dur)
    {
        if (customers.ElementAtOrDefault(index) is not { } customer)
            return;
        Tweens.Complete(customer, withCallbacks: false);
        if (alpha != 0 && !customer.gameObject.activeSelf)
        {
            customer.gameObject.SetActive(true);
            customer.color = customer.color.WithAlpha(0);
        }
        customer.TweenAlpha(
            alpha,
            dur,
            new() { ease = Ease.Linear, onComplete = alpha == 0 ? () => customer.gameObject.SetActive(false) : null }
        );
    }

    /// <summary>Each of these guests stays or leaves by chance.</summary>
    public void RandomizeCustomers(int from, int to, float dur)
    {
        for (var number = from; number <= to; number++)
            SetCustomerAlpha(number - 1, RXRandom.Range(0, 2) == 0 ? 0 : customerAlpha, dur);
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVCoffeeShop>(),
            static root =>
            {
                var place = new PlaceBuilder(root, 0);
                root.AddComponent<ZVCoffeeShop>(cafe => cafe.Furnish(place));
                root.AddComponent<ZVEnvironment>(e => place.Ambience("sndAmbienceCafe", e));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        inks = GetComponent<PlaceLight>()!;
        var back = place.Group("Background");
        backgroundContainer = back.gameObject;
        place.Layer("CoffeeShop_Background", back);
        customers = new SheetSprite[4];
        for (var i = 0; i < customers.Length; i++)
        {
            customers[i] = place.Layer($"CoffeeShop_Customer_{i + 1}", back);
            customers[i].color = Color.white.WithAlpha(customerAlpha);
        }
        countertopBackground = place.Layer("CoffeeShop_CountertopBackground", back).gameObject;

        var front = place.Group("Foreground");
        foregroundContainer = front.gameObject;
        lights = place.Clip("CoffeeShop_Lights", front);
        lights_night = place.Clip("CoffeeShop_LightsNight", front);
        daySprites = [lights.GetComponent<SheetSprite>()!];
        nightSprites = [lights_night.GetComponent<SheetSprite>()!];
        runningLights =
        [
            lights.gameObject.AddComponent<SevenThings>(s => s.things = [daySprites[0]]),
            lights_night.gameObject.AddComponent<BeatFrames>(b =>
            {
                b.frames = [lights_night.sheet!.frames[1], lights_night.sheet.frames[2]];
                b.perBeat = 1;
            }),
        ];
        door = place.Clip("CoffeeShop_Door_open", front);
        doorbell = place.Clip("CoffeeShop_Doorbell", front);

        bar = place.Group("Bar", front);
        var way = place.Group("Barista", bar);
        way.localPosition = new Vector3(-InsideX, 0, 0);
        coffeeMan = place.Clip("Coffeeman_enter", way);
        coffeeMan.transform.x = OutsideX;
        coffeeMan.GetComponent<SheetSprite>()!.visible = false;
        var counter = place.Layer("CoffeeShop_Countertop", bar);
        var special = place.Layer("CoffeeShop_CountertopSpecial", bar);
        countertop = counter.gameObject;
        countertopSpecial = special.gameObject;
        countertop.SetActive(false);
        countertopSpecial.SetActive(false);

        // Cups fly from the barista's hand, so their places count from his middle.
        var cups = place.Group("Cups", bar);
        cups.localPosition = new Vector3(38, -63, 0);
        cups_4 = Pyramid(place, cups, 3, 1);
        cups_8 = Pyramid(place, cups, 4, 3, 1);
        cups_12 = Pyramid(place, cups, 5, 4, 3);
        cups_20 = Pyramid(place, cups, 6, 5, 4, 3, 2);
        fgSprites = [coffeeMan.GetComponent<SheetSprite>()!, counter, special, place.Front("CoffeeShop_Foreground", front)];
        SetNight(false);
    }

    /// <param name="rows">How many cups stand in each row, from the lowest one up.</param>
    private static SheetSprite[] Pyramid(PlaceBuilder place, Transform parent, params int[] rows)
    {
        // The middle of the lowest row
        const float middleX = 13.5f;
        const float lowestY = -18.5f;
        var cups = new List<SheetSprite>();
        for (var row = 0; row < rows.Length; row++)
        for (var i = 0; i < rows[row]; i++)
        {
            var cup = place.Layer("CoffeeShop_Cup", parent);
            cup.transform.localPosition = new Vector3(middleX + CupSize * (i - (rows[row] - 1) / 2f), lowestY + (CupSize - 1) * row, 0);
            cup.gameObject.SetActive(false);
            cups.Add(cup);
        }
        return [.. cups];
    }
}
