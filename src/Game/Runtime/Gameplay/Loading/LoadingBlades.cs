using System.Numerics;

namespace Zomvara;

/// <summary>The curtain that closes over the picture between two levels. Its two halves swing aside when a level starts.</summary>
public sealed class LoadingBlades : ZVBase
{
    private const float HalfWidth = 260;
    private const float Height = 460;

    /// <summary>While a level waits for its first press, the signs are in front of the curtain.</summary>
    private const int WaitingOrder = 20;

    /// <summary>When a level is left, the curtain covers everything.</summary>
    private const int ClosingOrder = 60;

    public Canvas canvas = null!;
    public RectTransform left = null!;
    public RectTransform right = null!;

    /// <summary>Makes both halves. They are closed and hidden.</summary>
    public static LoadingBlades Make(Canvas canvas) =>
        GameObject.Assemble(() =>
        {
            canvas.sortingOrder = WaitingOrder;
            return canvas.gameObject.AddComponent<LoadingBlades>(blades =>
            {
                blades.canvas = canvas;
                blades.left = Half(0);
                blades.right = Half(1);
            });

            // Each half hangs from its upper outer corner, which is far outside of the picture. A quarter turn takes it out of sight.
            RectTransform Half(int index)
            {
                var half = Image
                    .Make(canvas.transform, "Blade" + index, Resources.LoadSprite("Effects/Blade", index.ToString()))
                    .rectTransform;
                half.Put(TextAnchor.MiddleCenter, 0, 0, HalfWidth, Height);
                half.pivot = new Vector2(index, 1);
                half.anchoredPosition = new Vector2(index == 0 ? -HalfWidth : HalfWidth, Height / 2);
                half.gameObject.SetActive(false);
                return half;
            }
        });

    public void Show(bool show)
    {
        Tweens.Kill(left);
        Tweens.Kill(right);
        left.gameObject.SetActive(show);
        right.gameObject.SetActive(show);
    }

    public void Open(bool instant)
    {
        Show(true);
        if (instant)
            Turn(gc.bladeSpritesFinalAngle, 0, Ease.Linear);
        else
            Turn(gc.bladeSpritesFinalAngle, gc.bladeRotationDuration, gc.bladeRotationEase, () => Show(false));
    }

    /// <summary>Closes the curtain over everything.</summary>
    public void Close(float seconds)
    {
        var wasHidden = !left.gameObject.activeSelf;
        Show(true);
        if (wasHidden)
            Turn(gc.bladeSpritesFinalAngle, 0, Ease.Linear);
        canvas.sortingOrder = ClosingOrder;
        Turn(0, seconds, gc.bladeRotationCloseEase);
    }

    private void Turn(float angle, float seconds, Ease ease, Action? then = null)
    {
        left.TweenRotate(-angle, seconds, new() { ease = ease, unscaled = true });
        right.TweenRotate(
            angle,
            seconds,
            new()
            {
                ease = ease,
                unscaled = true,
                onComplete = then,
            }
        );
    }
}
