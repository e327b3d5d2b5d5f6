using System.Numerics;

namespace Zomvara;

/// <summary>One bar of the tapping game. Its scale is the size of its picture, which keeps whole pixels and its contour.</summary>
public sealed class TapBar : ZVBase
{
    private const float Centre = 0.5f;

    /// <summary>How far the line on which the bars of a chart stand lies below the middle of the row.</summary>
    private const float BaselineDepth = 25;
    private const float SecondsBetweenBars = 0.1f;
    private const float SpreadSeconds = 1.25f;
    private const float BunchedShare = 0.25f;

    public int index;
    public VevuvurManager manager = null!;
    public Image image = null!;

    /// <summary>0.5: the bar grows from its middle; 0: it stands on the line.</summary>
    public float anchorY = Centre;

    private Tween? anchorYTween;
    private Tween? sizeTween;
    private Tween? colorTween;
    private Tween? placeTween;

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>The game time of the tap that lit this bar.</summary>
    public double tapTime => manager.row.TimeOf(index);

    /// <summary>Hides the bar. The row is narrow then, and spreads when it is shown.</summary>
    public void PreInitialize()
    {
        CancelAnimations();
        anchorY = Centre;
        ScaleInstant(manager.startSize with { Y = 0 });
        SetColor(manager.defaultColor, 0, Ease.Linear);
        SetSpacedPosition(0, manager.barSpacing * BunchedShare, Ease.Linear);
    }

    public void Initialize()
    {
        SetSpacedPosition(SpreadSeconds, manager.barSpacing, Ease.OutCubic);
        Scale(manager.startSize, manager.startScaleTime, manager.startScaleEase, index * SecondsBetweenBars);
    }

    public void Scale(Vector2 size, float seconds, Ease ease, float delay = 0) =>
        Tween.Replace(ref sizeTween, transform.TweenScale(new Vector3(size, 1), seconds, Options(ease, delay)));

    public void ScaleInstant(Vector2 size)
    {
        sizeTween?.Kill();
        transform.localScale = new Vector3(size, 1);
    }

    public void SetColor(Color color, float seconds, Ease ease) =>
        Tween.Replace(ref colorTween, image.TweenColor(color, seconds, Options(ease)));

    /// <summary>Lets the bar stand on the line of a chart, or centres it again.</summary>
    public void AnimateAnchorY(bool bottom, float seconds, Ease ease) =>
        Tween.Replace(ref anchorYTween, Tween.To(() => anchorY, v => anchorY = v, bottom ? 0 : Centre, seconds, Options(ease).On(this)));

    public void CancelAnimations()
    {
        sizeTween?.Kill();
        colorTween?.Kill();
        placeTween?.Kill();
        anchorYTween?.Kill();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var size = transform.localScale;
        var baseline = BaselineDepth * Math.Clamp(2 * anchorY, 0, 1) - BaselineDepth;
        var bottom = MathF.Round(baseline - size.Y * anchorY);
        var left = MathF.Round(rectTransform.anchoredX - size.X / 2);
        image.enabled = size.Y >= 1;
        image.rectTransform.anchoredPosition = new Vector2(left, bottom);
        image.rectTransform.sizeDelta = new Vector2(MathF.Round(size.X), MathF.Round(size.Y));
    }

    private void SetSpacedPosition(float seconds, float spacing, Ease ease) =>
        Tween.Replace(
            ref placeTween,
            rectTransform.TweenAnchoredX((index - (manager.bars.Length - 1) * 0.5f) * spacing, seconds, Options(ease))
        );

    private static TweenOptions Options(Ease ease, float delay = 0) =>
        new()
        {
            ease = ease,
            delay = delay,
            unscaled = true,
        };
}
