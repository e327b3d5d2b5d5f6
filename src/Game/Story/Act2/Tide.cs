using System.Numerics;

namespace Zomvara;

/// <summary>Water that rises in the first room, before its place and behind its rows, with Rodney's duck on it.</summary>
public sealed class Tide : ZVClass
{
    private const float DuckX = 300;
    private const float DuckFloats = 8;
    private const int Order = 1;

    /// <summary>How far the waves stand out of the water.</summary>
    private const float Crest = 9;

    /// <summary>The water is wider than the picture, for cameras that shake.</summary>
    private const float Beyond = 88;

    /// <summary>Who lives in it: their first picture, where, how deep, and how far they swim to the right and back.</summary>
    private static readonly (string Name, int Frame, float X, float Depth, float Way)[] life =
    [
        ("Fish", 0, 24, 60, 40),
        ("Jelly", 0, 292, 62, 0),
        ("Fish", 2, 150, 84, 70),
        ("CupFish", 0, 60, 112, 0),
        ("Fish", 0, 190, 118, 110),
    ];

    private const float SwimSeconds = 9;

    private readonly GameObject water;
    private readonly SheetSprite duck;

    /// <param name="sheet">The water: by night, one sees through it; by day, it is as bright as the pool behind the window.</param>
    public Tide(string sheet)
    {
        water = new GameObject("Tide", game.rooms[0].transform);
        water.transform.x = -Beyond;
        var waves = Resources.LoadSheet(PlaceBuilder.Folder + sheet).frames;
        var body = Add("Water", 0, Order);
        body.sprite = waves[0];
        body.mode = SpriteMode.Tiled;
        body.size = new Vector2(scrVfxControl.ZVWidth + 2 * Beyond, waves[0].height);
        body.gameObject.AddComponent<BeatFrames>(b =>
        {
            b.frames = [.. waves];
            b.perBeat = 0.5f;
        });
        duck = Add("Duck", DuckX + Beyond, Order + 1);
        duck.transform.y = DuckFloats - Crest;
        LetSleep(false);
        foreach (var (name, frame, x, depth, way) in life)
            AddLife(name, frame, x, depth, way);
        Place(0);
    }

    /// <summary>How high the water stands, from the lower edge of the picture. 0 is dry.</summary>
    public float height { get; private set; }

    public void Rise(float to, float seconds)
    {
        Tweens.Kill(water);
        Tween.To(() => height, Place, Math.Clamp(to, 0, scrVfxControl.ZVHeight), seconds, new() { ease = Ease.InOutSine, target = water });
    }

    public void LetSleep(bool asleep) => duck.sprite = Resources.LoadSheet(PlaceBuilder.Folder + "Duck").frames[asleep ? 1 : 0];

    /// <summary>Two pictures a beat. They come up with the water, and turn round where their way ends.</summary>
    private void AddLife(string name, int frame, float x, float depth, float way)
    {
        var one = Add(name, x + Beyond, Order + 1);
        one.transform.y = -depth;
        var looks = Resources.LoadSheet(PlaceBuilder.Folder + name).frames;
        one.sprite = looks[frame];
        one.gameObject.AddComponent<BeatFrames>(b =>
        {
            b.frames = [looks[frame], looks[frame + 1]];
            b.perBeat = 2;
        });
        if (way > 0)
            Swim(one, x + Beyond, way, toRight: true);
    }

    private static void Swim(SheetSprite fish, float from, float way, bool toRight)
    {
        fish.flipX = !toRight;
        fish.transform.TweenLocalX(
            toRight ? from + way : from,
            SwimSeconds,
            new() { ease = Ease.InOutSine, onComplete = () => Swim(fish, from, way, !toRight) }
        );
    }

    private SheetSprite Add(string name, float x, int order)
    {
        var part = new GameObject(name, water.transform) { transform = { x = x } }.AddComponent<SheetSprite>();
        part.sortingLayer = SortingLayer.Background;
        part.sortingOrder = order;
        return part;
    }

    private void Place(float to)
    {
        height = to;
        water.SetActive(to > 0);
        water.transform.y = to + Crest;
    }
}
