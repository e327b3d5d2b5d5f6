using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A panel that grows out of its middle over a shade. A click on the shade closes it, or does what it was told once.</summary>
public class Popup : Component
{
    private Tween? running;

    /// <summary>The part that grows; this object unless told otherwise.</summary>
    public RectTransform? panel { get; set; }

    /// <summary>Covers everything else while it is open.</summary>
    public Image? shade { get; set; }

    public (float seconds, Ease ease) opening { get; set; } = (.15f, Ease.OutBack);
    public (float seconds, Ease ease) closing { get; set; } = (.15f, Ease.InQuad);
    public bool isOpen { get; private set; }
    public Action? onClosed { get; set; }

    /// <summary>Done by the next click on the shade, in place of closing.</summary>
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

    /// <summary>Closes it; the action runs when it is gone.</summary>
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
