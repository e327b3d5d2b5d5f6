namespace Zomvara;

/// <summary>How a repeated picture moves along one axis, in whole pictures: evenly, or in steps on the beat.</summary>
internal sealed class TileMotion
{
    private TilingType? type;
    private float speed;
    private float scrolled;
    private float pulsed;
    private Tween? tween;
    private scrExecuteOnPeriodicBeat? pulse;

    /// <summary>Where the picture is now.</summary>
    public float Advance()
    {
        if (type == TilingType.Scroll)
            scrolled += speed * Time.deltaTime;
        return type switch
        {
            TilingType.Scroll => scrolled,
            TilingType.Pulse => pulsed,
            _ => 0,
        };
    }

    public void Set(float newSpeed, TilingType newType, float duration, Ease ease, float intervalBeats, float startBeat, object owner)
    {
        Stop();
        if (type != newType && newType == TilingType.Pulse)
            pulsed = 0;
        else if (type != newType)
            speed = 0;
        type = newType;
        var options = new TweenOptions { ease = ease, target = owner };
        if (newType == TilingType.Scroll)
        {
            tween = Tween.To(() => speed, v => speed = v, newSpeed, duration, options);
            return;
        }
        speed = newSpeed;
        pulse = scrExecuteOnPeriodicBeat.Add(
            () =>
            {
                // A step that still runs is finished first: none gets lost.
                if (tween is { isActive: true })
                    tween.Complete();
                tween = Tween.To(() => pulsed, v => pulsed = v, pulsed + speed, duration, options);
            },
            intervalBeats,
            startBeat
        );
    }

    public void Stop()
    {
        tween?.Kill();
        tween = null;
        if (pulse is not null)
            pulse.removed = true;
        pulse = null;
    }
}
