/*
 * Moves its object a little in each frame, by a step measured in sprite sizes, and leaves it alone
 * while there is no sprite.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Scrolls a repeating sprite that is part of a template.</summary>
public sealed class BackgroundAddon : ZVBase
{
    /// <summary>In pictures a second.</summary>
    public Vector2 velocity;
    private SpriteRenderer tiledSprite = null!;

    public static float FlooredDivision(float a, float n) => RXMath.FlooredDivision(a, n);

    protected override void OnCreate()
    {
        base.OnCreate();
        tiledSprite = GetComponent<SpriteRenderer>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (tiledSprite.sprite is not { } sprite)
            return;
        var size = new Vector2(sprite.width, sprite.height);
        // Independent of the frame rate: velocity 0.5, a width of 200 and a frame of 0.02 seconds
        // give 2.
        var step = velocity * Time.deltaTime * size;
        transform.localPosition = new Vector3(FlooredDivision(x, size.X) + step.X, FlooredDivision(y, size.Y) + step.Y, 0);
    }
}
