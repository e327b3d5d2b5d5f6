using System.Numerics;

namespace Zomvara;

/// <summary>What comes by in space, behind the rows of the first room: a hen, a cup on its saucer, a bed that got away, a comet, and a planet that sleeps.</summary>
public sealed class PassingThings : ZVClass
{
    private const string Planet = "Space_SleepingPlanet";
    private const int Order = -1;

    private readonly SpriteSheet small = Resources.LoadSheet(PlaceBuilder.Folder + "Space_Passing");
    private readonly SpriteSheet planet = Resources.LoadSheet(PlaceBuilder.Folder + Planet);

    private readonly GameObject company = new("PassingThings", game.rooms[0].transform);

    /// <param name="number">0 to 3, in the order above.</param>
    /// <param name="y">From the upper edge of the picture.</param>
    public void Send(int number, float y, float beats) => Cross(small.frames[number], y, beats, Order);

    public void SendPlanet(float y, float beats) => Cross(planet.frames[0], y, beats, Order - 1);

    /// <summary>Takes away whoever is still on the way.</summary>
    public void Clear() => company.Destroy();

    private void Cross(Sprite picture, float y, float beats, int order)
    {
        var thing = new GameObject("PassingThing", company.transform).AddComponent<SheetSprite>();
        thing.sprite = picture;
        thing.sortingLayer = SortingLayer.Background;
        thing.sortingOrder = order;
        var beyond = picture.width / 2f;
        thing.transform.localPosition = new Vector3(-beyond, scrVfxControl.ZVHeight - y, 0);
        thing.transform.TweenLocalX(
            scrVfxControl.ZVWidth + beyond,
            conductor.DurationBeatsToTime(beats),
            new() { ease = Ease.Linear, onComplete = () => thing.gameObject.Destroy() }
        );
    }
}
