/*
 * Builds a sleeping ball with a dream bubble beside it, and plays the dream inside the bubble in a
 * loop. Make adds the component and calls Build, which creates the sleeper, the bubble and the
 * scene in it, and keeps the bubble, its frames and the thrown ball for OnFrame. OnFrame works out
 * both pictures from Time.time alone, so no progress is stored between frames.
 */
namespace Zomvara;

/// <summary>By night the lucky ball sleeps in the gym. It dreams of the last throw of the perfect game, which never arrives.</summary>
public sealed class LevelSelectDreamBubble : ZVBase
{
    private const float BallX = 440;
    private const float BubbleX = 450;
    private const float BubbleTop = -8;
    private const float ThrowSeconds = 4;
    private const float ThrowFrom = 8;
    private const float ThrowWay = 56;

    private SpriteRenderer bubble = null!;
    /// <summary>
    /// Build must fill this before the first OnFrame, as a count of zero would make the remainder
    /// there throw.
    /// </summary>
    private IReadOnlyList<Sprite> frames = [];
    private Transform thrown = null!;

    public static LevelSelectDreamBubble Make(Transform ward) =>
        GameObject.Assemble(() =>
        {
            var dream = new GameObject("DreamBubble", ward).AddComponent<LevelSelectDreamBubble>();
            dream.Build();
            return dream;
        });

    protected override void OnFrame()
    {
        base.OnFrame();
        // Each picture stays for one second.
        bubble.sprite = frames[(int)Time.time % frames.Count];
        // The ball halves its speed again and again.
        var share = 1 - MathF.Pow(2, -8 * (float)(Time.time % ThrowSeconds) / ThrowSeconds);
        // With 4 seconds a throw, the way left halves every half second: x is 8 at the start, 36
        // after 0.5 s and 50 after 1 s, then jumps back to 8 when the next throw begins.
        thrown.x = MathF.Round(ThrowFrom + ThrowWay * share);
    }

    private void Build()
    {
        var sleeper = WardPerson.Make(transform, "Ball", Character.LuckyBaseball, WardLook.Patients, GC.BarelyExpression);
        sleeper.transform.localPosition = new(BallX, WardLook.PatientFloor, 0);
        sleeper.Outline(WardLook.NightRim);
        sleeper.shadow.color = WardLook.LockedInk;
        bubble = WardLook.Layer(transform, "dreamBubble", BubbleX, WardLook.Top - BubbleTop, WardLook.Dream + 2);
        frames = WardLook.Frames("dreamBubble");
        // Spot and the pitcher count their places from here, so a change to BubbleX moves the
        // dream along with its bubble.
        var inside = new GameObject("Inside", transform)
        {
            transform = { localPosition = new(BubbleX + 99, WardLook.Top - BubbleTop - 59, 0) },
        };
        Spot("Sky", 168, 92, 0, 0, WardLook.Dream).color = WardLook.DaySky;
        Spot("Mound", 90, 14, 0, -34, WardLook.Dream).color = Theme.Yellow;
        var edge = Spot("Thrown", 7, 7, ThrowFrom, 4, WardLook.Dream + 1);
        edge.color = Theme.Ink;
        thrown = edge.transform;
        // As a child of the thrown spot it moves along, one order above it so that the ink shows
        // only as a rim.
        WardLook.Spot(thrown, "Ball", 5, 5, WardLook.Dream + 2);
        var pitcher = scrChar.Create(Character.Athlete, GC.HappyExpression);
        pitcher.transform.SetParent(inside.transform, keepWorldPlace: false);
        pitcher.transform.localPosition = new(-24, -8, 0);
        pitcher.sprite.sortingOrder = WardLook.Dream + 1;

        SpriteRenderer Spot(string name, int width, int height, float x, float y, int order)
        {
            var spot = WardLook.Spot(inside.transform, name, width, height, order);
            spot.transform.localPosition = new(x, y, 0);
            return spot;
        }
    }
}
