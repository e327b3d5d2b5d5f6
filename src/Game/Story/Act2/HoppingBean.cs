using System.Numerics;

namespace Zomvara;

/// <summary>One of the Farmer's beans, in front of the place in the first room. It hops wherever it is told.</summary>
public sealed class HoppingBean : ZVClass
{
    public const float HopWidth = 14;
    private const float HopHeight = 16;
    private const float HopSeconds = 0.2f;

    private readonly Sprite[] looks = [.. Resources.LoadSheet(PlaceBuilder.Folder + "Bean").frames];
    private readonly SheetSprite bean;
    private Vector3 home;

    /// <param name="order">Among the layers of the place.</param>
    /// <param name="y">From the upper edge of the picture to the middle of the bean, here and below.</param>
    public HoppingBean(int order, float x, float y)
    {
        bean = new GameObject("Bean", game.rooms[0].transform).AddComponent<SheetSprite>();
        bean.sprite = looks[0];
        bean.sortingLayer = SortingLayer.Background;
        bean.sortingOrder = order;
        bean.transform.localPosition = home = Place(x, y);
    }

    public void HopTo(float x, float y)
    {
        home = Place(x, y);
        // Near the upper edge it would leave the picture.
        Jump(home, MathF.Min(HopHeight, y / 2), () => bean.sprite = looks[0]);
        bean.sprite = looks[1];
    }

    /// <summary>Falls so deep, and is back where it was.</summary>
    public void Tumble(float y) =>
        Jump(home with { Y = scrVfxControl.ZVHeight - y }, HopHeight / 2, () => bean.transform.localPosition = home);

    private void Jump(Vector3 to, float height, Action landed)
    {
        Tweens.Complete(bean.transform);
        bean.transform.TweenJump(to, height, 1, HopSeconds, new() { onComplete = landed });
    }

    private static Vector3 Place(float x, float y) => new(x, scrVfxControl.ZVHeight - y, 0);
}
