/*
 * Play subscribes StartAnimation to BpmAnimationManager, which hands it the time to the next beat;
 * it then plays the colours as one sequence of tweens. Stop and OnDestroy both unsubscribe and
 * kill that sequence through LeaveClock, and Stop also fades to the default colour.
 */
namespace Zomvara;

/// <summary>Takes an image through some colours in each beat of a preview.</summary>
public sealed class BpmColorAnimation : CLSAnimation
{
    /// <param name="durationPercentage">The share of a beat that the change takes.</param>
    public readonly record struct ColorAnimation(Ease ease, Color color, float durationPercentage);

    public ColorAnimation defaultColor = new(Ease.Linear, Color.white, 1);
    public ColorAnimation[] colors = [];

    private Image image = null!;
    private Sequence? movementSequence;
    private float lastBeatDuration;

    public override void Play()
    {
        base.Play();
        BpmAnimationManager.Follow(StartAnimation, follow: true);
    }

    public override void Stop()
    {
        base.Stop();
        // Must come before the fade, or the running sequence would go on colouring the same image.
        LeaveClock();
        image.TweenColor(defaultColor.color, lastBeatDuration * defaultColor.durationPercentage, new() { ease = defaultColor.ease });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        image = GetComponent<Image>()!;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        LeaveClock();
    }

    private void StartAnimation(float timeToNextBeat)
    {
        lastBeatDuration = timeToNextBeat;
        // A sequence whose shares add up to more than 1 is still running when the next one starts.
        movementSequence?.Kill();
        movementSequence = Sequence.Play(
            sequence =>
            {
                // With 0.5 seconds to the next beat, a share of 0.25 lasts 0.125 seconds.
                foreach (var step in colors)
                    sequence.Append(image.TweenColor(step.color, step.durationPercentage * timeToNextBeat, new() { ease = step.ease }));
            },
            new() { target = this }
        );
    }

    private void LeaveClock()
    {
        BpmAnimationManager.Follow(StartAnimation, follow: false);
        movementSequence?.Kill();
    }
}
