namespace Zomvara;

/// <summary>The ward flies past somebody who runs through it. Whoever misses a beat trips, and takes two seconds to find her feet.</summary>
public sealed class RunningWard : ZVClass
{
    public const float NormalRunningSpeed = 180;
    public const float FastRunningSpeed = 240;
    private const float TripSeconds = 2;
    private const float StopSeconds = 1;

    /// <summary>The runner is back at full speed after a quarter of a second.</summary>
    private const float RecoveryPerSecond = 4;

    /// <summary>In units a second.</summary>
    public float runningSpeed;

    private ZVMainWard ward = null!;
    private scrChar runner = null!;
    private Tween? tripTween;
    private float tripRemainingTime;
    private float multiplier = 1;

    /// <summary>The share of the speed that a trip leaves.</summary>
    public float runningSpeedMultiplier
    {
        get => multiplier;
        set
        {
            multiplier = value;
            ward.scrollSpeed = runningSpeed * value;
        }
    }

    /// <param name="row">The runner's row.</param>
    public void Start(ZVMainWard ward, scrChar runner, int row)
    {
        (this.ward, this.runner) = (ward, runner);
        runningSpeed = NormalRunningSpeed;
        ward.legacyScroll = true;
        scrExecuteOnHit.Add(Trip, HitType.AnyMiss, persistent: true, rowID: row);
        scrExecuteOnUpdate.Add(Update2);
    }

    /// <summary>Runs out.</summary>
    public void Stop() =>
        Tween.To(() => runningSpeed, speed => runningSpeed = speed, 0, StopSeconds, new() { target = ward, ease = Ease.Linear });

    public void Hide() => ward.gameObject.SetActive(false);

    /// <summary>Stands still, with its right edge there.</summary>
    public void Show(float x)
    {
        ward.x = x;
        ward.gameObject.SetActive(true);
    }

    private void Trip()
    {
        Tween.Replace(
            ref tripTween,
            Tween.To(() => runningSpeedMultiplier, share => runningSpeedMultiplier = share, 0, StopSeconds, new() { target = ward })
        );
        tripRemainingTime = TripSeconds;
    }

    private void Update2()
    {
        if (tripRemainingTime > 0)
        {
            tripRemainingTime -= Time.deltaTime;
            if (tripRemainingTime > 0)
                return;
            tripTween?.Kill();
        }
        runningSpeedMultiplier = Math.Clamp(runningSpeedMultiplier + RecoveryPerSecond * Time.deltaTime, 0, 1);
        if (runningSpeedMultiplier == 1 && runner.IsCurrentExpression(GC.MissedExpression))
            runner.PlayExpression(GC.NeutralExpression, ignoreKeep: true);
    }
}
