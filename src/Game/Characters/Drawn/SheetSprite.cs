/*
 * Adds short ways to move, scale, turn and tint a sprite renderer. The look is made only when
 * flash or overlayColor is first set; until then both read as their neutral values. BentSprite
 * hands the same look to its mesh, so a flash also shows on a bowed sprite.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>The game's sprite: shortcuts, a white flash of its own, and an inner part that can bow sideways.</summary>
public sealed partial class SheetSprite : SpriteRenderer
{
    /// <summary>Tweens that the sprite effects started here.</summary>
    public List<Tween> tweens = [];

    public float x => transform.position.X;
    public float y => transform.position.Y;
    /// <summary>
    /// The size stays positive when mirrored: 40 wide at scale -1.5 gives 60. Without a sprite it
    /// is 0.
    /// </summary>
    public float width => (sprite?.width ?? 0) * MathF.Abs(transform.lossyScale.X);
    public float height => (sprite?.height ?? 0) * MathF.Abs(transform.lossyScale.Y);
    public Renderer renderer => this;

    public float flash
    {
        get => look?.flash ?? 0;
        set => (look ??= new SpriteLook()).flash = value;
    }
    public Color overlayColor
    {
        get => look?.overlay ?? Color.clear;
        set => (look ??= new SpriteLook()).overlay = value;
    }

    public void ScaleX(float scale) => transform.localScale = transform.localScale with { X = scale };

    public void ScaleY(float scale) => transform.localScale = transform.localScale with { Y = scale };

    public void ScaleZ(float scale) => transform.localScale = transform.localScale with { Z = scale };

    public void ScaleXY(float scale) => ScaleXY(scale, scale);

    /// <summary>
    /// Unlike ScaleX and ScaleY, this sets Z back to 1.
    /// </summary>
    public void ScaleXY(float scaleX, float scaleY) => transform.localScale = new Vector3(scaleX, scaleY, 1);

    public void Rotate2D(float deg, bool relative = false) => transform.angle = relative ? transform.angle + deg : deg;

    public void KillAllTweens()
    {
        // An onKill callback must not add to this list, or the loop throws.
        foreach (var tween in tweens)
            tween.Kill();
        tweens.Clear();
    }
}
