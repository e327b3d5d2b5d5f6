/*
 * Plays a short show on one text that Make creates hidden. Play starts two tweens side by side, an
 * endless one for the colour and one of two seconds for the path. When the path ends, Leave fades
 * the text out, stops the colour and puts the text back at its resting place for the next Play.
 */
namespace Zomvara.RozezoZideruzedori;

/// <summary>Says in all colours that the player has won a life, and floats away.</summary>
public sealed class ExtraLifeBanner : ZVBase
{
    private const float Seconds = 2;
    private const float FadeSeconds = 0.3f;
    private const float Swing = 8;
    private const float Swings = 3;
    private const float Rise = 30;

    public Text text = null!;

    /// <summary>
    /// Float counts from this place, so repeated shows don't drift.
    /// </summary>
    private float restX;
    private float restY;

    public static ExtraLifeBanner Make(Transform parent, float y)
    {
        var text = MenuWords.Make(parent, "ExtraLife", 76, y, 200, Color.white);
        return text.gameObject.AddComponent<ExtraLifeBanner>(banner =>
        {
            banner.text = text;
            (banner.restX, banner.restY) = (text.rectTransform.anchoredX, text.rectTransform.anchoredY);
            text.gameObject.SetActive(false);
        });
    }

    public void Play()
    {
        // A second call during a show begins it anew instead of running two at once.
        Tweens.Kill(this);
        MenuWords.Set(text, ZVString.Get("rozezoZideruzedori.extraLife").ToUpperInvariant(), scale: 2);
        text.gameObject.SetActive(true);
        // The last fade left alpha at 0, and the colour tween keeps whatever alpha it finds.
        text.color = Color.white;
        Tween.Run(
            1,
            hue => text.color = Rainbow(hue).WithAlpha(text.color.a),
            new()
            {
                ease = Ease.Linear,
                loops = -1,
                target = this,
            }
        );
        Tween.Run(
            Seconds,
            Float,
            new()
            {
                ease = Ease.Linear,
                target = this,
                onComplete = Leave,
            }
        );
    }

    /// <summary>A full colour of the wheel, from red (0) over green and blue back to red (1).</summary>
    private static Color Rainbow(float hue)
    {
        // Hue 0 gives the channels 1, 0, 0, which is red; hue 1/3 gives 0, 1, 0, which is green.
        return new(Channel(0), Channel(4), Channel(2));

        float Channel(int start) => Math.Clamp(MathF.Abs((hue * 6 + start) % 6 - 3) - 1, 0, 1);
    }

    private void Float(float share)
    {
        // Three whole swings end where they began, so the text fades out right above its resting
        // place.
        text.rectTransform.anchoredX = restX + Swing * MathF.Sin(2 * MathF.PI * Swings * share);
        text.rectTransform.anchoredY = restY + Rise * share;
    }

    private void Leave() =>
        Tween.To(
            () => text.color.a,
            a => text.color = text.color.WithAlpha(a),
            0,
            FadeSeconds,
            new()
            {
                ease = Ease.Linear,
                target = this,
                onComplete = () =>
                {
                    // The colour tween loops without end and stops only here or at the next Play.
                    Tweens.Kill(this);
                    Float(0);
                    text.gameObject.SetActive(false);
                },
            }
        );
}
