/*
 * Plays a list of movements on each beat that BpmAnimationManager reports. Play subscribes to that
 * clock, and every beat kills the running sequence and builds a new one that fits into the time to
 * the next beat. Stop and OnDestroy both unsubscribe, and Stop also moves the part back to its
 * default place.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Moves a part of the interface through some places in each beat of a preview.</summary>
public sealed class BpmMovementAnimation : CLSAnimation
{
    /// <param name="snapping">Only whole units.</param>
    public readonly record struct MovementAnimation(Ease ease, Vector2 position, float durationPercentage = 1, bool snapping = false);

    /// <summary>How often the movement is made within one beat.</summary>
    public int repetitionsPerBeat = 1;
    public bool playOnAwake;
    public MovementAnimation defaultPositionMovement = new(Ease.Linear, Vector2.Zero);
    public MovementAnimation[] movements = [];

    private Sequence? movementSequence;
    /// <summary>
    /// Stays 0 until the first beat, so a Stop before that asks for a way back of length 0.
    /// </summary>
    private float lastBeatDuration;

    private RectTransform rectTransform => (RectTransform)transform;

    public override void Play()
    {
        base.Play();
        // Follow removes the handler before it adds it, so playing twice doesn't move twice per
        // beat. Without a clock nothing is subscribed.
        BpmAnimationManager.Follow(StartAnimation, follow: true);
    }

    public override void Stop()
    {
        base.Stop();
        // The sequence must end first, or it would pull against the movement back.
        LeaveClock();
        rectTransform.TweenAnchoredPosition(
            defaultPositionMovement.position,
            lastBeatDuration * defaultPositionMovement.durationPercentage,
            new() { ease = defaultPositionMovement.ease }
        );
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (playOnAwake)
            Play();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The clock's event would otherwise keep calling a destroyed animation.
        LeaveClock();
    }

    private void StartAnimation(float timeToNextBeat)
    {
        lastBeatDuration = timeToNextBeat;
        movementSequence?.Kill();
        movementSequence = Sequence.Play(
            sequence =>
            {
                // At 120 beats per minute a beat lasts 0.5 seconds. With two repetitions, a step
                // of 0.5 takes 0.125 seconds. Steps that add up to more than 1 are cut off by the
                // next beat.
                for (var i = 0; i < repetitionsPerBeat; i++)
                    foreach (var step in movements)
                        sequence.Append(
                            rectTransform.TweenAnchoredPosition(
                                step.position,
                                step.durationPercentage * timeToNextBeat / repetitionsPerBeat,
                                new() { ease = step.ease, snap = step.snapping }
                            )
                        );
            },
            new() { unscaled = true, target = this }
        );
    }

    private void LeaveClock()
    {
        BpmAnimationManager.Follow(StartAnimation, follow: false);
        movementSequence?.Kill();
    }
}
