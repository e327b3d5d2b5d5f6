namespace Zomvara.RozezoZideruzedori;

/// <summary>
/// A barbell with two sides, each lifted by presses of its own. The lift is won when both are at the top, and lost when they are too far
/// apart.
/// </summary>
public sealed class Barbell
{
    public const float unbalancedWarningThreshold = 0.5f;
    public const float unbalancedFailThreshold = 1.25f;

    // The whole way up and the strength of a press, in steps. Scores count in the same ones.
    public const float originalMaxDistance = 255;
    public const float originalPushStrength = 50;
    public const float originalGravityMultiplier = 0.8f;
    public const float inconsistentDropRateMultiplier = 12;
    public const float WholeWay = originalMaxDistance + originalPushStrength;

    private const float LowProgress = 0.25f;
    private const float Halfway = 0.5f;

    public readonly Weight p1Weight;
    public readonly Weight p2Weight;

    /// <summary>Which of its two lift sounds a side plays next.</summary>
    public bool p1AltSound;
    public bool p2AltSound;

    /// <summary>How far the lower side has come, from 0 to 1. It only grows until the bar sinks below a quarter.</summary>
    public float progress;
    public float progressPrevious;

    public Failure failure;

    /// <summary>In a pause the bar sinks, but it doesn't topple.</summary>
    public bool isPaused;

    /// <summary>The sides are so far apart that the bar bends.</summary>
    public bool unbalancedWarning;

    /// <summary>In the infinite mode a fast tempo makes each press weaker.</summary>
    public float pushMultiplier = 1;

    public Action<Weight, WeightSound>? onSound;

    /// <summary>Called once when the bar topples.</summary>
    public Action? onTopple;
    public Action? onHalfway;

    public Barbell(float minY, float maxY)
    {
        (this.minY, this.maxY) = (minY, maxY);
        p1Weight = new Weight(this, ZVPlayer.P1);
        p2Weight = new Weight(this, ZVPlayer.P2);
        Reset();
    }

    public float minY { get; }
    public float maxY { get; }
    public float yDistance => maxY - minY;
    public int additiveWeight => p1Weight.CurrentWeight + p2Weight.CurrentWeight;
    public bool completed => p1Y >= maxY && p2Y >= maxY;

    public float p1Y
    {
        get => p1Weight.y;
        set => p1Weight.y = value;
    }

    public float p2Y
    {
        get => p2Weight.y;
        set => p2Weight.y = value;
    }

    /// <summary>How far the lower side is on its way, from 0 to 1.</summary>
    public float LowerShare => yDistance == 0 ? 0 : (Math.Min(p1Y, p2Y) - minY) / yDistance;

    /// <summary>The first press of either player; none when one of them hasn't pressed.</summary>
    public double? FirstPress =>
        p1Weight.hitTimes.Count == 0 || p2Weight.hitTimes.Count == 0 ? null : Math.Min(p1Weight.hitTimes[^1], p2Weight.hitTimes[^1]);

    public void Reset()
    {
        p1Weight.Reset(minY);
        p2Weight.Reset(minY);
        p1AltSound = p2AltSound = false;
        progress = 0;
        failure = Failure.None;
    }

    public void Load(int player1Weight, int player2Weight)
    {
        p1Weight.CurrentWeight = player1Weight;
        p2Weight.CurrentWeight = player2Weight;
    }

    /// <param name="now">Seconds of the game.</param>
    public void Lift(ZVPlayer player, double now)
    {
        var weight = player == ZVPlayer.P1 ? p1Weight : p2Weight;
        ref var isAlt = ref AltSound(weight);
        onSound?.Invoke(weight, isAlt ? WeightSound.AltLift : WeightSound.Lift);
        isAlt = !isAlt;
        weight.Lift(yDistance * originalPushStrength / WholeWay * pushMultiplier, now);
    }

    /// <param name="isOver">The result is shown, and the barbell comes down.</param>
    public void Step(float seconds, bool isOver)
    {
        p1Weight.Step(seconds, isOver);
        p2Weight.Step(seconds, isOver);
        CheckBalance(isOver);
        FollowProgress();
    }

    internal void Land(Weight weight)
    {
        onSound?.Invoke(weight, WeightSound.Drop);
        AltSound(weight) = false;
    }

    private ref bool AltSound(Weight weight) => ref weight.IsP1Weight ? ref p1AltSound : ref p2AltSound;

    private void CheckBalance(bool isOver)
    {
        var isInconsistent = p1Weight.Inconsistency || p2Weight.Inconsistency;
        // Heavy sides move in small steps and must stay closer together.
        var strictness = isInconsistent ? 1 : Math.Max(1, Math.Min(p1Weight.CurrentWeight, p2Weight.CurrentWeight) * 0.5f);
        var tolerance = yDistance * originalPushStrength / originalMaxDistance / strictness;
        var distance = Math.Abs(p1Y - p2Y);
        unbalancedWarning = distance > tolerance * unbalancedWarningThreshold;
        // A lift whose result is shown can't be lost any more.
        if (isOver || isPaused || failure != Failure.None || distance <= tolerance * unbalancedFailThreshold)
            return;
        failure = isInconsistent ? Failure.Consistency : Failure.Speed;
        progress = 0;
        onTopple?.Invoke();
    }

    private void FollowProgress()
    {
        var share = LowerShare;
        if (share <= LowProgress)
        {
            progress = progressPrevious = 0;
            return;
        }
        progress = Math.Max(progress, Math.Min(share, 1));
        if (progressPrevious < Halfway && progress >= Halfway)
            onHalfway?.Invoke();
        progressPrevious = progress;
    }
}
