using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A panel over a dark background. It opens and closes with an animation. A click on the background closes it, or runs <see
/// cref="shadeAction"/>.
/// </summary>
public class Popup : Component
{
    private Tween? running;

    /// <summary>The part that is animated. Null takes this object.</summary>
    public RectTransform? panel { get; set; }

    /// <summary>The dark background that covers everything else.</summary>
    public Image? shade { get; set; }

    public (float seconds, Ease ease) opening { get; set; } = (.15f, Ease.OutBack);
    public (float seconds, Ease ease) closing { get; set; } = (.15f, Ease.InQuad);
    public bool isOpen { get; private set; }
    public Action? onClosed { get; set; }

    /// <summary>Runs at the next click on the background, which then doesn't close the panel.</summary>
    public Action? shadeAction { get; set; }

    public void Show()
    {
        gameObject.SetActive(true);
        shade?.gameObject.SetActive(true);
        if (isOpen)
            return;
        isOpen = true;
        var p = Panel;
        p.localScale = new Vector3(0, 0, 1);
        running?.Kill();
        running = p.TweenScale(Vector3.One, opening.seconds, new() { ease = opening.ease, unscaled = true });
    }

    /// <summary>Closes the panel, and runs the action after the animation.</summary>
    public void Hide(Action? onHidden = null)
    {
        if (!isOpen)
            return;
        isOpen = false;
        shade?.gameObject.SetActive(false);
        running?.Kill();
        running = Panel.TweenScale(
            new Vector3(0, 0, 1),
            closing.seconds,
            new()
            {
                ease = closing.ease,
                unscaled = true,
                onComplete = () =>
                {
                    gameObject.SetActive(false);
                    onHidden?.Invoke();
                    onClosed?.Invoke();
                },
            }
        );
    }

    public void ClickShade()
    {
        if (shadeAction is not { } action)
        {
            Hide();
            return;
        }
        shadeAction = null;
        action();
    }

    private RectTransform Panel => panel ?? (RectTransform)transform;
}
