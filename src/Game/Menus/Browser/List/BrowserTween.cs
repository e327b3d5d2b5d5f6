namespace Zomvara;

/// <summary>The browser moves in real time, whatever the speed at which the last level was played.</summary>
public static class BrowserTween
{
    public static TweenOptions With(Ease ease, float overshoot = 0, float delay = 0, Action? then = null) =>
        new()
        {
            ease = ease,
            overshoot = overshoot,
            delay = delay,
            unscaled = true,
            onComplete = then,
        };
}
