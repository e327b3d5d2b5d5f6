namespace Zomvara;

/// <summary>An arrow beside something that can be changed. It moves every half second, and jumps when a change was made.</summary>
public sealed class MovingArrow : ZVBase
{
    private const float PulseHeight = 3;
    private const float PulseSeconds = 0.25f;
    private const double HalfRoundSeconds = 0.5;

    /// <summary>True for an arrow that points down.</summary>
    public bool invertDirection;

    private float initialY;
    private double startTime;
    private bool isPulsing;

    /// <summary>After a jump the arrow rests until the next half of a round, in which it is down.</summary>
    private bool movedBackAfterPulse = true;
    private Tween? pulseTween;

    protected override void OnStart()
    {
        base.OnStart();
        startTime = Time.time;
        initialY = transform.localPosition.Y;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var isUp = (Time.time - startTime) % (2 * HalfRoundSeconds) < HalfRoundSeconds;
        if (!isUp && !isPulsing)
            movedBackAfterPulse = true;
        if (movedBackAfterPulse)
            MoveTo(isUp ? 1 : 0);
    }

    public void Pulse()
    {
        isPulsing = true;
        movedBackAfterPulse = false;
        MoveTo(PulseHeight);
        Tween.Replace(
            ref pulseTween,
            transform.TweenLocalY(initialY, PulseSeconds, new() { ease = Ease.OutCubic, onComplete = () => isPulsing = false })
        );
    }

    private void MoveTo(float up) => transform.localPosition = transform.localPosition with { Y = initialY + (invertDirection ? -up : up) };
}
