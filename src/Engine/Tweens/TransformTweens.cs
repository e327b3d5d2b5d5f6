/*
 * Binds the tweens of the engine to a Transform by passing lambdas that read and write one of its
 * properties. The start value is read when a tween starts and not when it is made, so a tween in a
 * Sequence goes on from where the steps before it left the object. Each method passes its options
 * through On, which makes the Transform the target unless the caller chose another. Simple changes
 * go to Tween.To, while those that need several start values or a path of their own use Tween.Run
 * or Shakes.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Tweens for the position, rotation and scale of an object.</summary>
public static class TransformTweens
{
    public static Tween TweenLocalMove(this Transform t, Vector3 to, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.localPosition, v => t.localPosition = v, to, seconds, o.On(t));

    public static Tween TweenLocalX(this Transform t, float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.x, v => t.x = v, to, seconds, o.On(t));

    public static Tween TweenLocalY(this Transform t, float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.y, v => t.y = v, to, seconds, o.On(t));

    public static Tween TweenMove(this Transform t, Vector3 to, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.position, v => t.position = v, to, seconds, o.On(t));

    /// <summary>
    /// The setter reads the position anew at every step and replaces X alone, so a tween of Y can
    /// run at the same time. TweenMove writes all axes and would overwrite both.
    /// </summary>
    public static Tween TweenX(this Transform t, float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.position.X, v => t.position = t.position with { X = v }, to, seconds, o.On(t));

    public static Tween TweenY(this Transform t, float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.position.Y, v => t.position = t.position with { Y = v }, to, seconds, o.On(t));

    public static Tween TweenScaleX(this Transform t, float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.localScale.X, v => t.localScale = t.localScale with { X = v }, to, seconds, o.On(t));

    public static Tween TweenScaleY(this Transform t, float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.localScale.Y, v => t.localScale = t.localScale with { Y = v }, to, seconds, o.On(t));

    public static Tween TweenScale(this Transform t, Vector3 to, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.localScale, v => t.localScale = v, to, seconds, o.On(t));

    /// <summary>
    /// Sets z to the same scale as x and y.
    /// </summary>
    public static Tween TweenScale(this Transform t, float to, float seconds, TweenOptions o = default) =>
        t.TweenScale(new Vector3(to), seconds, o);

    /// <summary>Rotates around z to an angle, in the shorter direction.</summary>
    public static Tween TweenRotate(this Transform t, float degrees, float seconds, TweenOptions o = default)
    {
        // Both are filled when the tween starts, as the shorter direction depends on the angle at
        // that time.
        var (start, way) = (0f, 0f);
        return Tween.Run(
            () =>
            {
                start = t.angle;
                // The remainder lies between -180 and 180. From 350 to 10 degrees, -340 becomes
                // 20, so the angle runs up to 370 and not back through 180.
                way = MathF.IEEERemainder(degrees - t.angle, 360);
            },
            k => t.angle = start + way * k,
            seconds,
            o.On(t)
        );
    }

    /// <summary>Rotates around z by some degrees, which can be more than a full turn.</summary>
    public static Tween TweenRotateBy(this Transform t, float degrees, float seconds, TweenOptions o = default)
    {
        var start = 0f;
        // The tween runs over the turned degrees, from 0, and the setter adds the angle saved by
        // the getter. From 30, a turn by 720 ends at 750, which keeps both full turns.
        return Tween.To(
            () =>
            {
                start = t.angle;
                return 0f;
            },
            k => t.angle = start + k,
            degrees,
            seconds,
            o.On(t)
        );
    }

    /// <summary>Rotates through all angles between the current and the final ones, and not in the shorter direction.</summary>
    public static Tween TweenRotateFully(this Transform t, Vector3 eulerDegrees, float seconds, TweenOptions o = default) =>
        Tween.To(() => t.localEulerAngles, v => t.localEulerAngles = v, eulerDegrees, seconds, o.On(t));

    /// <summary>Shakes around the place where it stands. A shake that is still running ends there first.</summary>
    public static Tween TweenShakePosition(
        this Transform t,
        float seconds,
        Vector3 strength,
        int vibrato = 10,
        float randomness = 90,
        bool fadeOut = true,
        TweenOptions o = default
    )
    {
        // Declared before the call because Start captures it. A shake without length or delay can
        // start and end inside the call, while this is still null.
        Tween? shake = null;
        return shake = Shakes.Shake(Start, v => t.localPosition = v, seconds, strength, vibrato, randomness, fadeOut, o.On(t));

        // The order matters. Completing the old shake puts the object back in its place and runs
        // that shake's callbacks, and only then is the position read. Read earlier, it would
        // include an offset of the old shake, and the object would stay displaced.
        Vector3 Start()
        {
            t.shake?.Complete();
            t.settle?.Invoke();
            t.shake = shake;
            return t.shakenPlace = t.localPosition;
        }
    }

    /// <summary>
    /// The swings get weaker until the scale is back at its start. With 10 swings and an elasticity
    /// of 1, the offsets are punch times 1, -.9, .8 and so on; a lower elasticity shrinks only the
    /// negative ones.
    /// </summary>
    public static Tween TweenPunchScale(
        this Transform t,
        Vector3 punch,
        float seconds,
        int vibrato = 10,
        float elasticity = 1,
        TweenOptions o = default
    ) => Shakes.Punch(() => t.localScale, v => t.localScale = v, seconds, punch, vibrato, elasticity, o.On(t));

    /// <summary>Moves to a position in hops, each with this height.</summary>
    public static Tween TweenJump(this Transform t, Vector3 to, float height, int hops, float seconds, TweenOptions o = default)
    {
        var start = Vector3.Zero;
        // Unset would slow the later hops down, as Eases treats it as OutQuad. The options are a
        // copy, so the caller's stay as they were.
        o.ease = o.ease == Ease.Unset ? Ease.Linear : o.ease;
        return Tween.Run(
            () => start = t.localPosition,
            k =>
            {
                // The share of the current hop that is done. With 3 hops, k = .5 gives 1.5 % 1 =
                // .5, the top of the second hop.
                var hop = k * hops % 1;
                // The parabola is 0 at both ends of a hop and equals height in its middle, as 4 *
                // .5 * .5 is 1. It is added to the straight line between the two places. From k =
                // 1 on there is no hop, so the object lands on the line.
                var place = Vector3.Lerp(start, to, k) + new Vector3(0, k >= 1 ? 0 : 4 * height * hop * (1 - hop), 0);
                // Tween.Run turns snap off in its own options, so the rounding has to happen here.
                t.localPosition = o.snap ? Vector3Math.Round(place) : place;
            },
            seconds,
            o.On(t)
        );
    }

    /// <summary>Adds a target to the options, unless they have one.</summary>
    public static TweenOptions On(this TweenOptions options, object target)
    {
        // A target set by the caller wins. In a sequence, a tween ends once its target is gone, so
        // another target also changes what the tween depends on.
        options.target ??= target;
        return options;
    }
}
