using Zomvara.Engine;

namespace Zomvara;

/// <summary>Jitters its object around the place where it stood. A stronger request takes over a running one.</summary>
public sealed class scrThingShake : ZVBase
{
    private const float JittersASecond = 60;

    public float thingJitterAmountX, thingJitterAmountY;
    private float timeLeft;
    private float restX, restY;

    private bool IsJittering => timeLeft > 0;

    public void activateThingJitter(int jitterCount, int jitterAmount)
    {
        if (IsJittering && jitterAmount <= thingJitterAmountX) return;
        Begin(jitterCount / JittersASecond, jitterAmount, jitterAmount);
    }

    public void activateThingJitter(float duration, int amountX, int amountY)
    {
        if (IsJittering && amountX <= thingJitterAmountX && amountY <= thingJitterAmountY) return;
        Begin(duration, amountX, amountY);
    }

    public void StopShake()
    {
        if (!IsJittering) return;
        timeLeft = 0;
        (x, y) = (restX, restY);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsJittering) return;
        timeLeft -= Time.unscaledDeltaTime;
        if (!IsJittering) (x, y) = (restX, restY);
        else (x, y) = (restX + Offset(thingJitterAmountX), restY + Offset(thingJitterAmountY));
    }

    private void Begin(float seconds, float amountX, float amountY)
    {
        if (!IsJittering) (restX, restY) = (x, y);
        (timeLeft, thingJitterAmountX, thingJitterAmountY) = (seconds, amountX, amountY);
    }

    private static float Offset(float amount)
    {
        // Whole units, for pixels that fall between two flicker.
        var size = MathF.Round(Random.Shared.NextSingle() * amount);
        return Random.Shared.NextSingle() < 0.5f ? -size : size;
    }
}
