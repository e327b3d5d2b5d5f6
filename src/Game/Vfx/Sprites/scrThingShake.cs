namespace Zomvara;

/// <summary>Jitters its object around the place where it stood. A stronger request takes over a running one.</summary>
public sealed class scrThingShake : ZVBase
{
    private const float JittersASecond = 60;

    public float thingJitterAmountX,
        thingJitterAmountY;
    public float thingJitterTime;
    private float saveThingX,
        saveThingY;

    private bool IsJittering => thingJitterTime > 0;

    public void activateThingJitter(int jitterCount, int jitterAmount)
    {
        if (IsJittering && jitterAmount <= thingJitterAmountX)
            return;
        Begin(jitterCount / JittersASecond, jitterAmount, jitterAmount);
    }

    public void activateThingJitter(float duration, int amountX, int amountY)
    {
        if (IsJittering && amountX <= thingJitterAmountX && amountY <= thingJitterAmountY)
            return;
        Begin(duration, amountX, amountY);
    }

    public void StopShake()
    {
        if (!IsJittering)
            return;
        thingJitterTime = 0;
        (x, y) = (saveThingX, saveThingY);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsJittering)
            return;
        thingJitterTime -= Time.unscaledDeltaTime;
        if (!IsJittering)
            (x, y) = (saveThingX, saveThingY);
        else
            (x, y) = (saveThingX + Offset(thingJitterAmountX), saveThingY + Offset(thingJitterAmountY));
    }

    private void Begin(float seconds, float amountX, float amountY)
    {
        if (!IsJittering)
            (saveThingX, saveThingY) = (x, y);
        (thingJitterTime, thingJitterAmountX, thingJitterAmountY) = (seconds, amountX, amountY);
    }

    private static float Offset(float amount)
    {
        // Whole units, for pixels that fall between two flicker.
        var size = MathF.Round(Random.Shared.NextSingle() * amount);
        return Random.Shared.NextSingle() < 0.5f ? -size : size;
    }
}
