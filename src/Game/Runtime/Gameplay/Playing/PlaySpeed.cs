namespace Zomvara;

/// <summary>The speed of everything that moves. The song has a speed of its own, <see cref="ZVTime.speed"/>.</summary>
public sealed class PlaySpeed
{
    /// <summary>1 is normal. It includes the speed of the level.</summary>
    public float visualSpeed = 1;

    /// <summary>Some oneshots slow everything down for a moment: below 1 then.</summary>
    public float slowdown = 1;

    /// <param name="speed">A factor on the speed of the level.</param>
    public void SetVisualSpeed(float speed)
    {
        visualSpeed = ZVTime.speed * speed;
        Time.timeScale = visualSpeed * slowdown;
    }

    public void SetSlowdown(float factor)
    {
        slowdown = factor;
        Time.timeScale = visualSpeed * factor;
    }
}
