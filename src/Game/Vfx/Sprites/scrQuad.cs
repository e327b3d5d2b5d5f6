using System.Numerics;

namespace Zomvara;

/// <summary>A flat rectangle of one colour: covers, flashes and strips. It stands on its top left corner and costs nothing while it is clear.</summary>
public sealed class scrQuad : Entity
{
    public const int DontChangeSortingOrder = -999;

    /// <summary>One unit of white, standing on its top left corner.</summary>
    public static readonly Sprite Unit = Sprite.Of(White(), Vector2.Zero);

    private double flashBegan = double.NegativeInfinity;

    public static scrQuad Make(string name, Transform? parent) =>
        GameObject.Assemble(() =>
        {
            var quad = new GameObject(name, parent);
            quad.AddComponent<SheetSprite>().sprite = Unit;
            return quad.AddComponent<scrQuad>();
        });

    /// <summary>How long ago the quad last changed at once to begin a flash from one colour to another.</summary>
    public float secondsSinceFlash => (float)(Time.time - flashBegan);

    public float alpha
    {
        set => sprite.color = sprite.color.WithAlpha(value);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        isTintable = false;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        sprite.visible = sprite.color.a != 0;
    }

    public void SetSquare(int x1, int y1, int x2, int y2, int layer = DontChangeSortingOrder)
    {
        sprite.ScaleXY(x2 - x1, y2 - y1);
        SetSortingOrder(layer);
        x = x1;
        y = y2;
    }

    public void SetSquareGlobal(int x1, int y1, int x2, int y2, int layer = DontChangeSortingOrder)
    {
        sprite.ScaleXY(x2 - x1, y2 - y1);
        SetSortingOrder(layer);
        xGlobal = x1;
        yGlobal = y2;
    }

    /// <summary>Height comes before width.</summary>
    public void SetSquareCenter(int _x, int _y, int height, int width, int layer = DontChangeSortingOrder)
    {
        SetSortingOrder(layer);
        x = _x;
        y = _y;
        sprite.ScaleXY(width, height);
    }

    public void SetSortingOrder(int layer)
    {
        if (layer != DontChangeSortingOrder)
            sprite.sortingOrder = layer;
    }

    public void SetColor(Color color) => sprite.color = color;

    /// <summary>Shows at once and fades out.</summary>
    public void Flash(float time = 0.5f, float alpha = 1)
    {
        Tweens.Kill(sprite);
        this.alpha = alpha;
        sprite.TweenAlpha(0, time);
    }

    public Tween FlashPartial(float alpha)
    {
        Tweens.Kill(sprite);
        this.alpha = alpha;
        return sprite.TweenAlpha(0, 0.5f);
    }

    /// <summary>Rises from clear.</summary>
    public void ReverseFlash(float time = 0.5f, float alpha = 1)
    {
        this.alpha = 0;
        sprite.TweenAlpha(alpha, time);
    }

    public Tween TweenColorTo(Color color, float time, Ease ease = Ease.Unset)
    {
        Tweens.Kill(sprite, complete: true);
        return sprite.TweenColor(color, time, new() { ease = ease });
    }

    public Tween TweenColorFromTo(Color startColor, Color endColor, float time, Ease ease = Ease.Unset)
    {
        Tweens.Kill(sprite, complete: true);
        flashBegan = Time.time;
        sprite.color = startColor;
        return sprite.TweenColor(endColor, time, new() { ease = ease });
    }

    private static Texture2D White()
    {
        var texture = new Texture2D(1, 1) { name = "white" };
        texture.SetPixel(0, 0, Color.white);
        return texture;
    }
}
