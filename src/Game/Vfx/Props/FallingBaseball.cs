using System.Numerics;

namespace Zomvara;

/// <summary>A ball that falls into a room, bounces to some side, spins, and fades away a second later.</summary>
public sealed class FallingBaseball : ZVBase
{
    private const float SidewaysKick = 0.25f;
    private const float FadeSeconds = 0.5f;
    private const float SecondsOnFloor = 1;

    /// <summary>From this height on, a ball has no shadow.</summary>
    private const float ShadowHeight = 100;

    /// <summary>Speeds are given for 1/60 s.</summary>
    private const float SpeedUnit = 60;

    /// <summary>By how much the ball gets faster in a second.</summary>
    public float gravity = 10;
    public Perspective2DSprite perspective2DSprite = null!;

    /// <summary>The share of its speed that the ball keeps after a bounce.</summary>
    public float bounciness = 0.6f;
    public Vector3 velocity;

    /// <summary>Degrees a second.</summary>
    public float angularVelocity;
    public Action? onDestroy;

    private bool firstBounce;
    private float origShadowAlpha;

    protected override void OnCreate()
    {
        base.OnCreate();
        angularVelocity = Random.Shared.NextSingle() * 360;
        origShadowAlpha = perspective2DSprite.shadowColor.a;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        onDestroy?.Invoke();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var ball = perspective2DSprite;
        velocity.Y -= gravity * Time.deltaTime;
        ball.position += velocity * Time.deltaTime * SpeedUnit;
        if (ball.position.Y <= 0 && velocity.Y < 0)
            Bounce();
        transform.angle -= (velocity.X < 0 ? -1 : 1) * angularVelocity * Time.deltaTime;
        var nearFloor = Math.Clamp((ShadowHeight - ball.position.Y) / ShadowHeight, 0, 1);
        ball.shadowColor = ball.shadowColor.WithAlpha(origShadowAlpha * nearFloor);
    }

    private void Bounce()
    {
        if (!firstBounce)
        {
            firstBounce = true;
            var (sin, cos) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
            velocity += new Vector3(sin, 0, cos) * SidewaysKick;
            perspective2DSprite.sprite.TweenAlpha(
                0,
                FadeSeconds,
                new()
                {
                    ease = Ease.InSine,
                    delay = SecondsOnFloor,
                    onComplete = () => gameObject.Destroy(),
                }
            );
        }
        velocity.Y *= -bounciness;
        perspective2DSprite.position.Y = velocity.Y;
        angularVelocity *= 1 - bounciness;
    }
}
