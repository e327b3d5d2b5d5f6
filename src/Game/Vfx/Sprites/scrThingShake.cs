namespace Zomvara;

/// <summary>Jitters its object around the place where it stood. A stronger request takes over a running one.</summary>
public sealed class scrThingShake : ZVBase
{
    private const float JittersASecond = 60;

    /// <summary>With reduced flashing things only tremble, because a picture that jumps far in each frame flickers.</summary>
    internal const float CalmAmount = 2;

    public float thingJitterAmountX;

    public float thingJitterAmountY;
    public float thingJitterTime;
    private float saveThingX;
    private float saveThingY;
    private ZVCamera? shakenCamera;

    private bool IsJittering => thingJitterTime > 0;

    /// <summary>A shake ends up to two frames after its beat. One that begins on this beat and isn't stronger must not be lost.</summary>
    private bool HoldsOn => thingJitterTime > 2 * Time.unscaledDeltaTime;

    public void activateThingJitter(int jitterCount, int jitterAmount)
    {
        if (HoldsOn && jitterAmount <= thingJitterAmountX)
            return;
        Begin(jitterCount / JittersASecond, jitterAmount, jitterAmount);
    }

    public void activateThingJitter(float duration, int amountX, int amountY)
    {
        if (HoldsOn && amountX <= thingJitterAmountX && amountY <= thingJitterAmountY)
            return;
        Begin(duration, amountX, amountY);
    }

    public void StopShake()
    {
        if (!IsJittering)
            return;
        thingJitterTime = 0;
        Shift(0, 0);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsJittering)
            return;
        thingJitterTime -= Time.unscaledDeltaTime;
        if (IsJittering)
            Shift(Offset(thingJitterAmountX), Offset(thingJitterAmountY));
        else
            Shift(0, 0);
    }

    private void Begin(float seconds, float amountX, float amountY)
    {
        if (!IsJittering)
        {
            shakenCamera = GetComponent<ZVCamera>();
            var place = transform.steadyPosition;
            (saveThingX, saveThingY) = (place.X, place.Y);
            transform.settle = StopShake;
        }
        thingJitterTime = seconds;
        thingJitterAmountX = amountX;
        thingJitterAmountY = amountY;
    }

    private void Shift(float byX, float byY)
    {
        // A camera may move or shake in another way meanwhile.
        if (shakenCamera is not null)
            shakenCamera.Jolt(byX, byY);
        else
            (x, y) = (saveThingX + byX, saveThingY + byY);
    }

    private static float Offset(float amount)
    {
        if (game is { reducedFlash: true })
            amount = MathF.Min(amount, CalmAmount);
        // Whole units, for pixels that fall between two flicker.
        var size = MathF.Round(Random.Shared.NextSingle() * amount);
        return Random.Shared.NextSingle() < 0.5f ? -size : size;
    }
}
