using System.Numerics;

namespace Zomvara;

/// <summary>The cups on a café's counter: a press throws the next one onto the stack, and a miss brings the stack down.</summary>
public sealed class CupStack : ZVClass
{
    /// <summary>The barista moves before the cup leaves her hand.</summary>
    public const float LeavesHandAfterSeconds = 1 / 6f;
    public const float ThrowHeight = 60;

    private const float FlySeconds = 0.5f;
    private const float HeightOfMiss = 30;
    private const float FallsAfterSeconds = 0.5f;
    private const float BaristaLeavesAfterSeconds = 0.15f;

    /// <summary>Where a cup leaves the barista's hands.</summary>
    private static readonly Vector3 hands = new(15, 16, 0);

    /// <summary>Each stack by its number of cups, with the places where they stand.</summary>
    private readonly Dictionary<int, (SheetSprite[] Cups, Vector2[] Places)> stacks;
    private readonly ZVCoffeeShop shop;
    private Vector2[] places = [];

    public CupStack(ZVCoffeeShop shop)
    {
        this.shop = shop;
        SheetSprite[][] all = [shop.cups_4, shop.cups_8, shop.cups_12, shop.cups_20];
        stacks = all.ToDictionary(static cups => cups.Length, static cups => (cups, GetCupPositions(cups)));
    }

    /// <summary>Whether presses throw cups now.</summary>
    public bool startedStack { get; private set; }

    /// <summary>Which cup is thrown next. It counts on when another stack is started before the last one was ended.</summary>
    public int currentCup { get; private set; }

    public SheetSprite[] currentStack { get; private set; } = [];

    /// <summary>A miss only flies lower, and the stack goes on.</summary>
    public bool staysUp { get; init; }

    /// <summary>Called when stacking starts or ends; the barista looks different then.</summary>
    public Action? onChange;

    public static Vector2[] GetCupPositions(SheetSprite[] cups) =>
        Array.ConvertAll(cups, static cup => new Vector2(cup.transform.x, cup.transform.y));

    /// <summary>A cup turns twice in the air and lands with a clatter. Places count from its parent.</summary>
    public static void Toss(SheetSprite cup, Vector3 from, Vector3 to, float height, Action? landed = null)
    {
        var flying = cup.transform;
        cup.gameObject.SetActive(true);
        flying.localPosition = from;
        flying.angle = 0;
        flying.TweenJump(
            to,
            height,
            1,
            FlySeconds,
            new() { onComplete = () => flying.TweenShakePosition(0.2f, Vector3.One, o: new() { snap = true }) }
        );
        flying.TweenRotateBy(720, FlySeconds, new() { ease = Ease.InOutCubic, onComplete = landed });
    }

    /// <param name="size">4, 8, 12 or 20 cups; any other number goes on with the last stack.</param>
    public void Start(int size)
    {
        foreach (var cup in currentStack)
        {
            Land(cup);
            cup.gameObject.SetActive(false);
        }
        Choose(size);
        shop.SlideCoffeeMan(true);
        SetStacking(true);
    }

    public void End()
    {
        After(BaristaLeavesAfterSeconds, () => shop.SlideCoffeeMan(false));
        currentCup = 0;
        SetStacking(false);
    }

    /// <summary>False if there is no cup to throw.</summary>
    public bool Throw(bool miss)
    {
        if (!startedStack)
            return false;
        if (currentStack.Length == 0)
            Choose(4);
        if (currentCup >= currentStack.Length)
            return false;
        var (cup, place) = (currentStack[currentCup], places[currentCup]);
        currentCup++;
        After(LeavesHandAfterSeconds, () => Fly(cup, place, miss));
        return true;
    }

    private void Choose(int size)
    {
        if (stacks.TryGetValue(size, out var chosen))
            (currentStack, places) = chosen;
    }

    private void SetStacking(bool on)
    {
        startedStack = on;
        onChange?.Invoke();
    }

    private void Fly(SheetSprite cup, Vector2 place, bool miss)
    {
        Toss(cup, hands, new Vector3(place, 0), miss ? HeightOfMiss : ThrowHeight);
        if (!miss || staysUp)
            return;
        SetStacking(false);
        After(FallsAfterSeconds, Collapse);
    }

    private void Collapse()
    {
        for (var i = 0; i < currentStack.Length; i++)
            Fall(currentStack[i], places[i]);
        shop.coffeeMan.Play("Coffeeman_miss");
    }

    private static void Fall(SheetSprite cup, Vector2 place)
    {
        Land(cup);
        var falling = cup.transform;
        var seconds = RXRandom.Range(0.1f, 0.5f);
        falling.TweenJump(new Vector3(place.X, RXRandom.Range(-60, -30), 0), 10, 1, seconds);
        falling.TweenRotateBy(RXRandom.Range(90, 420), seconds, new() { ease = Ease.Linear });
        cup.TweenAlpha(
            0,
            seconds,
            new()
            {
                ease = Ease.Linear,
                onComplete = () =>
                {
                    falling.y = place.Y;
                    falling.angle = 0;
                    cup.color = cup.color.WithAlpha(1);
                    cup.gameObject.SetActive(false);
                },
            }
        );
    }

    /// <summary>Ends whatever the cup is doing.</summary>
    private static void Land(SheetSprite cup)
    {
        Tweens.Complete(cup.transform, withCallbacks: false);
        Tweens.Complete(cup);
    }

    private void After(float seconds, Action action) => Tween.Call(seconds, action, new() { unscaled = true, target = shop });
}
