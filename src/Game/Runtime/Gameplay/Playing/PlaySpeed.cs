namespace Zomvara;

/// <summary>The speed of everything that moves. The song has a speed of its own, <see cref="ZVTime.speed"/>.</summary>
public sealed class PlaySpeed
{
    /// <summary>1 is normal. It includes the speed of the level.</summary>
    public float visualSpeed = 1;

    /// <summary>Some oneshots slow everything down for a moment: below 1 then.</summary>
    public float slowdown = 1;

    private Tween? change;
    private bool isPaused;

    /// <param name="speed">A factor on the speed of the level.</param>
    public void SetVisualSpeed(float speed)
    {
        change?.Kill();
        Apply(speed);
    }

    /// <summary>The speed reaches this factor after some seconds. A change that is still running ends where it is.</summary>
    /// <param name="seconds">As the picture counts them at the speed of the level.</param>
    public void ChangeVisualSpeed(float speed, float seconds, Ease ease, scnGame scene)
    {
        var now = visualSpeed / ZVTime.speed;
        // The change takes real time: it would slow itself down otherwise.
        Tween.Replace(
            ref change,
            Tween.To(
                () => now,
                Apply,
                speed,
                seconds / ZVTime.speed,
                new()
                {
                    ease = ease,
                    unscaled = true,
                    target = scene,
                }
            )
        );
    }

    /// <summary>Stops everything that moves.</summary>
    public void Pause()
    {
        change?.Pause();
        isPaused = true;
        SetSlowdown(slowdown);
    }

    public void Resume()
    {
        change?.Play();
        isPaused = false;
        SetSlowdown(slowdown);
    }

    public void SetSlowdown(float factor)
    {
        slowdown = factor;
        Time.timeScale = isPaused ? 0 : visualSpeed * factor;
    }

    private void Apply(float speed)
    {
        // Some eases swing below their end, but time can't run backwards.
        visualSpeed = ZVTime.speed * MathF.Max(speed, 0);
        SetSlowdown(slowdown);
    }
}
