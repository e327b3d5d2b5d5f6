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

    private readonly GameObject water;
    private readonly SheetSprite duck;

    public Tide()
    {
        water = new GameObject("Tide", game.rooms[0].transform);
        water.transform.x = -Beyond;
        var waves = Resources.LoadSheet(PlaceBuilder.Folder + "Sea_Water").frames;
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
