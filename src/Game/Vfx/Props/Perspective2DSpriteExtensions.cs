/*
 * Tweens the room position and scale of a sprite, not its transform, because Perspective2DSprite
 * works out the transform from these two at the end of each frame. The room hides a sprite with a
 * Y below 0 or an X or Y scale that isn't above 0, so a scale tween to 0 ends with the sprite
 * unseen.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Movements within a <see cref="Perspective2DRoom"/>.</summary>
public static class Perspective2DSpriteExtensions
{
    public static Tween DOMove(this Perspective2DSprite target, Vector3 endValue, float duration, bool snapping = false) =>
        Tween.To(
            () => target.position,
            v => target.position = v,
            endValue,
            duration,
            new()
            {
                snap = snapping,
                ease = Ease.Linear,
                target = target,
            }
        );

    /// <summary>Moves in jumps that all reach the same height above the way.</summary>
    public static Tween DOJump(
        this Perspective2DSprite target,
        Vector3 endValue,
        float jumpPower,
        int numJumps,
        float duration,
        bool snapping = false,
        Ease ease = Ease.Linear
    )
    {
        // Filled at the first step, so the jump starts from where the sprite is then, not where it
        // was at the call.
        Vector3? begin = null;
        // 0 or less still gives one jump, which also keeps the arc below from vanishing.
        var jumps = Math.Max(numJumps, 1);
        return Tween.Run(
            duration,
            share =>
            {
                var start = begin ??= target.position;
                // The share within the present jump: with 2 jumps, 0.25 of the way gives 0.5, the
                // top of the first. At the end it is 0, so the sprite lands on endValue.
                var jump = share >= 1 ? 0 : share * jumps % 1;
                var place = Vector3.Lerp(start, endValue, share);
                // 4 * j * (1 - j) is 0 at both ends of a jump and 1 in its middle, so jumpPower is
                // the full height.
                place.Y = float.Lerp(start.Y, endValue.Y, Eases.Evaluate(Ease.OutQuad, share)) + 4 * jumpPower * jump * (1 - jump);
                target.position = snapping ? new Vector3(MathF.Round(place.X), MathF.Round(place.Y), MathF.Round(place.Z)) : place;
            },
            new() { ease = ease, target = target }
        );
    }

    public static Tween DOScale(this Perspective2DSprite target, Vector3 endValue, float duration) =>
        Tween.To(() => target.scale, v => target.scale = v, endValue, duration, new() { target = target });

    public static Tween DOScale(this Perspective2DSprite target, float endValue, float duration) =>
        target.DOScale(new Vector3(endValue), duration);

    public static Tween DOShakePosition(
        this Perspective2DSprite target,
        float duration,
        float strength = 1,
        int vibrato = 10,
        float randomness = 90,
        bool fadeOut = true
    ) =>
        Shakes.Shake(
            () => target.position,
            v => target.position = v,
            duration,
            new Vector3(strength),
            vibrato,
            randomness,
            fadeOut,
            new() { target = target }
        );
}
