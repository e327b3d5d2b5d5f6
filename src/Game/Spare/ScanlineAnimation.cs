/*
 * Compares unscaled time with the planned time of the next run; once that has passed, it tweens
 * the line to bottomY, puts it back at topY on completion and plans another run.
 */
namespace Zomvara;

/// <summary>A line that runs down the screen now and then.</summary>
public sealed class ScanlineAnimation : ZVBase
{
    public RectTransform rectTransform = null!;
    public float topY;
    public float bottomY;
    public float duration = 1;
    public float minDelay;
    public float maxDelay;
    private double time;

    protected override void OnCreate()
    {
        base.OnCreate();
        time = Time.unscaledTime;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Time.unscaledTime <= time)
            return;
        Tween.To(
            () => rectTransform.anchoredY,
            v => rectTransform.anchoredY = v,
            bottomY,
            duration,
            new()
            {
                ease = Ease.Linear,
                snap = true,
                unscaled = true,
                target = rectTransform,
                onComplete = () => rectTransform.anchoredY = topY,
            }
        );
        // The random pause counts from the end of this run: with duration 1, minDelay 2 and
        // maxDelay 4, the next starts 3 to 5 seconds from now.
        time = Time.unscaledTime + duration + minDelay + Random.Shared.NextSingle() * (maxDelay - minDelay);
    }
}
