using System.Numerics;

namespace Zomvara;

/// <summary>
/// Another corner of the café, drawn whole, over the places of a room. Its picture repeats to both sides, so it can slide by. It is hidden until a chart shows it.
/// </summary>
public sealed class CafeCorner : ZVClass
{
    private readonly GameObject corner;
    private readonly SheetSprite atNight;
    private readonly float width;
    private float slid;
    private float speed;
    private bool hasSlid;

    /// <param name="order">The picture takes this order and the next. What levels put before their places, such as water, lies above 0.</param>
    public CafeCorner(string picture, int room = 0, int order = -2)
    {
        corner = new GameObject(picture, game.rooms[room].transform) { transform = { y = scrVfxControl.ZVHeight } };
        Add(picture, order);
        atNight = Add(picture + "_Night", order + 1);
        atNight.color = Color.white.WithAlpha(0);
        width = atNight.sprite!.width;
        Place();
        Show(false);

        SheetSprite Add(string name, int inOrder)
        {
            var part = new GameObject(name, corner.transform).AddComponent<SheetSprite>();
            part.sprite = Resources.LoadSprite(PlaceBuilder.Folder + name);
            part.mode = SpriteMode.Tiled;
            part.size = new Vector2(3 * part.sprite.width, part.sprite.height);
            part.sortingLayer = SortingLayer.Background;
            part.sortingOrder = inOrder;
            return part;
        }
    }

    public bool isShown => corner.activeSelf;

    public void Show(bool show) => corner.SetActive(show);

    public void SetNight(bool night, float seconds = 0)
    {
        Tweens.Kill(atNight);
        atNight.TweenAlpha(night ? 1 : 0, seconds, new() { ease = Ease.Linear });
    }

    /// <param name="speed">In pixels a second, to the left.</param>
    public void Slide(float speed, float seconds)
    {
        if (!hasSlid)
            scrExecuteOnUpdate.Add(Move);
        hasSlid = true;
        Tweens.Kill(corner);
        Tween.To(() => this.speed, v => this.speed = v, speed, seconds, new() { ease = Ease.InOutSine, target = corner });
    }

    private void Move()
    {
        slid = (slid + speed * Time.deltaTime) % width;
        Place();
    }

    private void Place() => corner.transform.x = -width - MathF.Round(slid);
}
