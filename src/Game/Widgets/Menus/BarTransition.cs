namespace Zomvara;

/// <summary>Covers and uncovers a menu with the slats of a blind, one after the other.</summary>
public sealed class BarTransition : ZVBase
{
    private const int BarCount = 11;
    private const float BarHeight = 18;

    /// <summary>From the first to the last that moves.</summary>
    public List<RectTransform> bars = [];
    public Ease ease = Ease.OutCubic;

    /// <summary>Seconds a bar.</summary>
    public float duration = 0.35f;

    /// <summary>Seconds between the starts of two bars.</summary>
    public float delayPerBar = 0.04f;

    /// <summary>Builds the blind over a canvas. It is open at first.</summary>
    public static BarTransition Make(Transform parent)
    {
        var blind = RectTransform.Make("BarTransition", parent).Fill().gameObject.AddComponent<BarTransition>();
        for (var i = 0; i < BarCount; i++)
        {
            // Tiles are cut and not squeezed where the bar is short.
            var bar = Image.Make(blind.transform, "Bar" + i, Resources.LoadSprite("Menus/dialog/bar/0"), ImageType.Tiled);
            bar.catchesPointer = false;
            // The slot of a bar is one unit lower than the bar, whose own height is that unit.
            bar.rectTransform.Put(TextAnchor.UpperLeft, 0, -i * BarHeight, 0, 1);
            bar.rectTransform.anchorMin = new(0, 1 - (BarHeight - 1) / scrVfxControl.CanvasHeight);
            bar.rectTransform.anchorMax = new(0, 1);
            blind.bars.Add(bar.rectTransform);
        }
        return blind;
    }

    public void Show(Action? onComplete) => DoTransition(0, scrVfxControl.CanvasWidth, onComplete);

    public void Hide(Action? onComplete) => DoTransition(scrVfxControl.CanvasWidth, 0, onComplete);

    /// <summary>Moves all bars from one width to another.</summary>
    public void DoTransition(float origin, float target, Action? onComplete)
    {
        for (var i = 0; i < bars.Count; i++)
        {
            var bar = bars[i];
            bar.sizeDelta = bar.sizeDelta with { X = origin };
            Tweens.Kill(bar);
            bar.TweenSize(
                new(target, 1),
                duration,
                new()
                {
                    ease = ease,
                    unscaled = true,
                    delay = i * delayPerBar,
                    onComplete = i == bars.Count - 1 ? onComplete : null,
                }
            );
        }
    }
}
