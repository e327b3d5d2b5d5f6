using Zomvara.Engine;

namespace Zomvara;

/// <summary>The two halves that close over the picture between levels.</summary>
public sealed class LoadingBlades : ZVBase
{
    private const float OpenAngle = 90;

    public Transform upper = null!, lower = null!;

    public void Show(bool show) => SetVisible(show);

    public void Open()
    {
        SetVisible(true);
        Turn(OpenAngle, gc.bladeRotationDuration, gc.bladeRotationEase, () => SetVisible(false));
    }

    public void Close(Action? then = null)
    {
        PlaySound("sndTransitionShort", 1, ZVUtils.GetMixerGroup("LevelInterface"));
        if (!upper.gameObject.activeSelf) upper.angle = lower.angle = OpenAngle;
        SetVisible(true);
        game.currentLevel.FadeOutMusic(gc.bladeRotationCloseDuration);
        Turn(0, gc.bladeRotationCloseDuration, gc.bladeRotationCloseEase, then);
    }

    private void SetVisible(bool visible)
    {
        upper.gameObject.SetActive(visible);
        lower.gameObject.SetActive(visible);
    }

    private void Turn(float angle, float seconds, Ease ease, Action? then)
    {
        Tweens.Kill(upper);
        Tweens.Kill(lower);
        upper.TweenRotate(angle, seconds, new() { ease = ease, unscaled = true });
        lower.TweenRotate(angle, seconds, new() { ease = ease, unscaled = true, onComplete = then });
    }
}
