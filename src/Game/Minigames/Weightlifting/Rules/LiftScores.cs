namespace Zomvara.RozezoZideruzedori;

/// <summary>How a good lift is scored: by the evenness of each player's presses, and by its speed.</summary>
public static class LiftScores
{
    public const int consistencyScoreMin = 0;
    public const int consistencyScoreMax = 50;
    public const int speedScoreMin = 0;
    public const int speedScoreMax = 100;

    /// <summary>The tempo for which the strength of a press is meant.</summary>
    public const float MetronomeBPM = 220;

    private const float FramesASecond = 60;

    /// <summary>At a slow pace a heavy barbell never gets up. Such a lift counts as one of five minutes.</summary>
    private const int MostFrames = 5 * 60 * (int)FramesASecond;

    private const float GravityAFrame = Barbell.originalGravityMultiplier * Barbell.originalMaxDistance / 5000;
    private const float FastestRate = 4.3f;
    private const float FastShare = 1.333f;
    private const float SlowShare = 0.666f;

    /// <param name="seconds">From the first press to the top.</param>
    /// <param name="pushMultiplier">How much weaker presses are in the infinite mode.</param>
    public static int Speed(double seconds, int player1Weight, int player2Weight, float bpm, float pushMultiplier = 1)
    {
        var load = Math.Max(player1Weight, player2Weight);
        var pull = GravityAFrame * (player1Weight + player2Weight);
        var push = Barbell.originalPushStrength * pushMultiplier / load;
        var rate = bpm / MetronomeBPM * load;
        var fast = SecondsAt(Math.Min(FastestRate, rate * FastShare), push, pull);
        var slow = SecondsAt(rate * SlowShare, push, pull);
        return Math.Clamp(Share(seconds, slow, fast, speedScoreMax), speedScoreMin, speedScoreMax);
    }

    /// <summary>Where a value lies between the worst and the best, in points.</summary>
    internal static int Share(double value, double worst, double best, int points)
    {
        var share = (value - worst) / (best - worst) * points;
        return double.IsFinite(share) ? (int)Math.Round(Math.Clamp(share, int.MinValue, int.MaxValue), MidpointRounding.ToEven) : 0;
    }

    /// <summary>How long a lift takes with so many presses a second, in whole frames.</summary>
    internal static float SecondsAt(float rate, float push, float pull)
    {
        var gain = push * rate / FramesASecond - pull;
        var frames = gain <= 0 ? MostFrames : Math.Min(MostFrames, Math.Floor(Barbell.originalMaxDistance / gain) + 1);
        return (float)frames / FramesASecond;
    }
}
