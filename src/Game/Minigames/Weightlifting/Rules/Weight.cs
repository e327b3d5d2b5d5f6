namespace Zomvara.RozezoZideruzedori;

/// <summary>
/// One side of the barbell. Each press pushes it up by a step, its load pulls it down, and a press that comes too late makes it sink fast.
/// </summary>
public sealed class Weight(Barbell barbell, ZVPlayer player)
{
    /// <summary>The next press may take this many times as long as the one before it.</summary>
    public const float intervalWaitMultiplierThreshold = 1.5f;

    // The spread of the presses that gives no points, and the one that gives all of them
    public const float globalSdMin = 0.5f;
    public const float globalSdMax = 0.1f;
    private const float SdShareOfRate = 0.25f;

    // How fast a side sinks
    private const float Gravity = Barbell.originalGravityMultiplier * Barbell.originalMaxDistance;
    private const float GravityDivisor = 5000;
    private const float GravityDivisorWhenOver = 25;
    private const float StepsASecond = 1000 / 16f;
    private const float HeavyLoad = 60;

    /// <summary>A side may rise a little over the top, so that it stays there until the other side has come up too.</summary>
    private const float RoomOverTop = 1;

    /// <summary>When the player pressed, in seconds of the game, the newest first.</summary>
    public readonly List<double> hitTimes = [];

    /// <summary>Seconds until the next press is late.</summary>
    public float hitTimer;
    public float lastY;

    private float height;
    private int load = 1;

    /// <summary>Called with each change of the height.</summary>
    public Action? onMoved;

    /// <summary>Called with each change of the load.</summary>
    public Action? onLoaded;

    public ZVPlayer player { get; } = player;
    public bool IsP1Weight => player == ZVPlayer.P1;
    public Weight otherWeight => IsP1Weight ? barbell.p2Weight : barbell.p1Weight;

    /// <summary>True when this side has lost its pace. It stays so until the side lies on the floor.</summary>
    public bool Inconsistency { get; private set; }
    public bool ShouldUpdate => lastY != height;

    public float y
    {
        get => height;
        set
        {
            lastY = height;
            height = Math.Clamp(value, barbell.minY, barbell.maxY + RoomOverTop);
            onMoved?.Invoke();
        }
    }

    /// <summary>The load in plates of 10 kg.</summary>
    public int CurrentWeight
    {
        get => load;
        set
        {
            if (load == value)
                return;
            load = value;
            onLoaded?.Invoke();
        }
    }

    public void Reset(float minY)
    {
        y = minY;
        Inconsistency = false;
        hitTimes.Clear();
    }

    /// <param name="now">Seconds of the game.</param>
    public void Lift(float push, double now)
    {
        y += push / load;
        hitTimes.Insert(0, now);
        if (hitTimes.Count > 1)
            hitTimer = (float)(hitTimes[0] - hitTimes[1]) * intervalWaitMultiplierThreshold;
    }

    public void Step(float seconds, bool isOver)
    {
        if (height > barbell.minY)
            Sink(seconds, isOver);
        if (hitTimes.Count > 1 && !isOver)
            FollowPace(seconds);
    }

    /// <summary>How evenly the player pressed: 50 and more for an even pace, 0 and less for none.</summary>
    /// <param name="firstPress">The first press of either player.</param>
    public int CalculateConsistency(double firstPress, double now)
    {
        if (hitTimes.Count < 3 || now <= firstPress)
            return 0;
        var rate = (float)(hitTimes.Count / (now - firstPress));
        var none = Math.Max(globalSdMin, rate * globalSdMin * SdShareOfRate);
        var all = Math.Max(globalSdMax, rate * globalSdMax * SdShareOfRate);
        return LiftScores.Share(SpreadOfPace(), none, all, LiftScores.consistencyScoreMax);
    }

    private void Sink(float seconds, bool isOver)
    {
        var pull = barbell.additiveWeight * Gravity / (isOver ? GravityDivisorWhenOver : GravityDivisor);
        var factor = Inconsistency && !isOver ? InconsistentFactor(barbell.additiveWeight * 10) : 1;
        y -= barbell.yDistance * seconds * pull * factor * StepsASecond / Barbell.WholeWay;
        if (height > barbell.minY)
            return;
        Inconsistency = false;
        hitTimes.Clear();
        barbell.Land(this);
    }

    /// <summary>A light barbell would take too long to fall.</summary>
    private static float InconsistentFactor(float kilograms) =>
        kilograms < HeavyLoad
            ? (2.5f - 0.025f * kilograms) * Barbell.inconsistentDropRateMultiplier
            : Barbell.inconsistentDropRateMultiplier;

    private void FollowPace(float seconds)
    {
        if (hitTimer > 0)
            hitTimer -= seconds;
        if (hitTimer > 0 || Inconsistency)
            return;
        Inconsistency = true;
        barbell.onSound?.Invoke(this, WeightSound.Wobble);
    }

    /// <summary>The standard deviation of how much longer or shorter each interval was than the one before it.</summary>
    private double SpreadOfPace()
    {
        var count = hitTimes.Count - 2;
        var sum = 0.0;
        var squares = 0.0;
        for (var i = 0; i < count; i++)
        {
            var newer = hitTimes[i] - hitTimes[i + 1];
            var older = hitTimes[i + 1] - hitTimes[i + 2];
            var change = older / newer - 1;
            sum += change;
            squares += change * change;
        }
        var mean = sum / count;
        return Math.Sqrt(Math.Max(0, squares / count - mean * mean));
    }
}
