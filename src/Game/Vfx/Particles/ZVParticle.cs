namespace Zomvara;

/// <summary>A sprite that crosses a room for a <see cref="ZVParticleSystem"/>, which uses it again when it has ended.</summary>
public sealed class ZVParticle : Entity
{
    public ZVParticleSystem mSystem = null!;

    /// <summary>Units a second; below 0 it flies to the left.</summary>
    public float speed;

    /// <summary>Degrees a second.</summary>
    public float angularSpeed;
    private float? lifetime;
    private float mTimeElapsed;

    public bool isDead { get; private set; }

    /// <param name="seconds">Null ends it at the edge of the picture.</param>
    public void Begin(float newSpeed, float newAngularSpeed, float? seconds)
    {
        speed = newSpeed;
        angularSpeed = newAngularSpeed;
        lifetime = seconds;
        mTimeElapsed = 0;
        isDead = false;
        gameObject.SetActive(true);
    }

    public void Kill()
    {
        isDead = true;
        gameObject.SetActive(false);
    }

    public void SetColor(Color color) => SetOverlayColor(color);

    protected override void OnCreate()
    {
        base.OnCreate();
        isTintable = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        transform.x += Time.deltaTime * speed * mSystem.speedMultiplier;
        transform.angle += angularSpeed * Time.deltaTime;
        mTimeElapsed += Time.deltaTime;
        if (lifetime is { } seconds ? mTimeElapsed > seconds : HasPassedScreen())
            Kill();
    }

    private bool HasPassedScreen() => speed > 0 ? transform.x > scrVfxControl.ZVWidth + sprite.width : transform.x < -sprite.width;
}
