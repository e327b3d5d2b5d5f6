/*
 * Turns linear progress into eased progress for the tweens, which call Evaluate at their steps.
 * One half of each shape is a formula, and the rest is derived from it: an Out ease is the In ease
 * mirrored as 1 - f(1 - k), and an InOut ease joins both at half size where k is .5. Nothing here
 * keeps state or clamps k, and Back and Elastic results leave the range from 0 to 1 on purpose.
 */
namespace Zomvara.Engine;

/// <summary>Calculates the eases. Each converts the elapsed share of the time, from 0 to 1, to a share of the change.</summary>
public static class Eases
{
    /// <summary>
    /// With this value, InBack dips to about -.1, a tenth of the change, before it rises.
    /// </summary>
    public const float DefaultOvershoot = 1.70158f;

    /// <summary>
    /// Calculates an ease. For "Back" eases, overshoot is how far they swing out; for "Flash" eases, it is the number of flashes. 0 takes
    /// the default.
    /// </summary>
    public static float Evaluate(Ease ease, float k, float overshoot = 0)
    {
        switch (ease)
        {
            case Ease.Linear:
                return k;
            case Ease.InSine:
                return 1 - MathF.Cos(k * (MathF.PI / 2));
            case Ease.OutSine:
                return MathF.Sin(k * (MathF.PI / 2));
            case Ease.InOutSine:
                return (1 - MathF.Cos(k * MathF.PI)) / 2;
            case Ease.InQuad:
                return k * k;
            // A tween without an ease slows down towards its end. Callers that need an even pace,
            // such as Sequence and the shakes, replace Unset by Linear before they get here.
            case Ease.Unset:
            case Ease.OutQuad:
                return k * (2 - k);
            case Ease.InOutQuad:
                return k < .5f ? 2 * k * k : 1 - 2 * (1 - k) * (1 - k);
            case Ease.InCubic:
                return Power(k, 3);
            case Ease.OutCubic:
                return 1 - Power(1 - k, 3);
            case Ease.InOutCubic:
                return BothWays(k, 3);
            case Ease.InQuart:
                return Power(k, 4);
            case Ease.OutQuart:
                return 1 - Power(1 - k, 4);
            case Ease.InOutQuart:
                return BothWays(k, 4);
            case Ease.InQuint:
                return Power(k, 5);
            case Ease.OutQuint:
                return 1 - Power(1 - k, 5);
            case Ease.InOutQuint:
                return BothWays(k, 5);
            case Ease.InExpo:
                return InExpo(k);
            case Ease.OutExpo:
                return 1 - InExpo(1 - k);
            case Ease.InOutExpo:
                return k < .5f ? InExpo(2 * k) / 2 : 1 - InExpo(2 - 2 * k) / 2;
            case Ease.InCirc:
                return InCirc(k);
            case Ease.OutCirc:
                return 1 - InCirc(1 - k);
            case Ease.InOutCirc:
                return k < .5f ? InCirc(2 * k) / 2 : 1 - InCirc(2 - 2 * k) / 2;
            case Ease.InElastic:
                // Elastic and Bounce are written in their Out form, so here the In ease is the
                // mirrored one.
                return 1 - OutElastic(1 - k, .3f);
            case Ease.OutElastic:
                return OutElastic(k, .3f);
            case Ease.InOutElastic:
                return k < .5f ? (1 - OutElastic(1 - 2 * k, .45f)) / 2 : (1 + OutElastic(2 * k - 1, .45f)) / 2;
            case Ease.InBack:
                return InBack(k, Swing(overshoot));
            case Ease.OutBack:
                return 1 - InBack(1 - k, Swing(overshoot));
            case Ease.InOutBack:
                // Each half is drawn at half height, which would halve the swing too. The larger
                // factor makes up for it: 1.70158 becomes about 2.595, and the dip stays near a
                // tenth.
                var s = Swing(overshoot) * 1.525f;
                return k < .5f ? InBack(2 * k, s) / 2 : 1 - InBack(2 - 2 * k, s) / 2;
            case Ease.InBounce:
                return 1 - OutBounce(1 - k);
            case Ease.OutBounce:
                return OutBounce(k);
            case Ease.InOutBounce:
                return k < .5f ? (1 - OutBounce(1 - 2 * k)) / 2 : (1 + OutBounce(2 * k - 1)) / 2;
            case Ease.Flash:
                return Flash(k, overshoot);
            case Ease.InFlash:
                // Flash gives the position within the current leg, and the quad curve then shapes
                // every leg.
                return Evaluate(Ease.InQuad, Flash(k, overshoot));
            case Ease.OutFlash:
                return Evaluate(Ease.OutQuad, Flash(k, overshoot));
            case Ease.InOutFlash:
                return Evaluate(Ease.InOutQuad, Flash(k, overshoot));
            default:
                return k;
        }
    }

    private static float Power(float k, int n)
    {
        var p = k;
        for (var i = 1; i < n; i++)
            p *= k;
        return p;
    }

    /// <summary>
    /// For n = 3, a k of .25 gives .5³ / 2 = .0625, and .75 gives 1 - .0625 = .9375.
    /// </summary>
    private static float BothWays(float k, int n) => k < .5f ? Power(2 * k, n) / 2 : 1 - Power(2 - 2 * k, n) / 2;

    /// <summary>
    /// The power alone would give 1/1024 at 0, so the lower end is set by hand to start without a
    /// jump.
    /// </summary>
    private static float InExpo(float k) =>
        k switch
        {
            <= 0 => 0,
            >= 1 => 1,
            _ => MathF.Pow(2, 10 * (k - 1)),
        };

    private static float InCirc(float k) => 1 - MathF.Sqrt(MathF.Max(0, 1 - k * k));

    private static float Swing(float overshoot) => overshoot == 0 ? DefaultOvershoot : overshoot;

    /// <summary>
    /// The result is negative while k is below s / (s + 1), about .63 for the default, and exactly
    /// 1 at k = 1.
    /// </summary>
    private static float InBack(float k, float s) => k * k * ((s + 1) * k - s);

    /// <summary>
    /// A fading sine around 1. The shift by a quarter period makes the sine -1 at k = 0, so the
    /// curve starts at 0. With a period of .3, it peaks at about 1.35 near k = .15.
    /// </summary>
    private static float OutElastic(float k, float period) =>
        k switch
        {
            <= 0 => 0,
            >= 1 => 1,
            _ => MathF.Pow(2, -10 * k) * MathF.Sin((k - period / 4) * (2 * MathF.PI) / period) + 1,
        };

    /// <summary>
    /// Four parabolas that each touch 1 where they meet. As 7.5625 is 2.75², the first gets there
    /// at k = 1 / 2.75.
    /// </summary>
    private static float OutBounce(float k)
    {
        const float strength = 7.5625f;
        if (k < 1 / 2.75f)
            return strength * k * k;
        // The subtraction changes k before the second factor is read, so both factors are the
        // distance from the lowest point of this arc, where the value is .75.
        if (k < 2 / 2.75f)
            return strength * (k -= 1.5f / 2.75f) * k + .75f;
        if (k < 2.5f / 2.75f)
            return strength * (k -= 2.25f / 2.75f) * k + .9375f;
        return strength * (k -= 2.625f / 2.75f) * k + .984375f;
    }

    /// <summary>Goes from 0 to 1 and back, once for each leg. One leg is a plain change from 0 to 1.</summary>
    private static float Flash(float k, float legs)
    {
        // An overshoot of 0 gives one leg. An odd number of legs ends at 1, an even one back at 0.
        var n = MathF.Max(1, MathF.Round(legs));
        var at = k * n;
        // Keeps k = 1 in the last leg. With two legs, k = .75 gives at = 1.5 and leg 1, so the
        // result is .5 on the way back.
        var leg = MathF.Min(MathF.Floor(at), n - 1);
        return leg % 2 == 0 ? at - leg : 1 - (at - leg);
    }
}
