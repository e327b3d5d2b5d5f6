namespace Zomvara;

/// <summary>How late the player pressed ten times, and what follows from it. All times are seconds.</summary>
public sealed class TapTest
{
    public const int InputTapsNeeded = 10;

    /// <summary>Presses that are farther from the average than this don't count.</summary>
    private const double FarthestFromAverage = 0.2;
    private const int MaxIgnored = 3;
    private const double LargestSpread = 0.1;

    /// <summary>The spread below which a player gets each grade.</summary>
    private static readonly (double Spread, int Rank)[] grades = [(0.01, Rank.S), (0.015, Rank.A), (0.02, Rank.B), (0.025, Rank.C)];

    private readonly List<float> hitOffset = [];

    public int Taps => hitOffset.Count;
    public bool IsFull => hitOffset.Count >= InputTapsNeeded;

    /// <summary>How late the player presses. A stray press changes nothing, unless there are only stray ones.</summary>
    public float Average => (float)Mean(Counted is { Count: > 0 } counted ? counted : hitOffset);

    /// <summary>The player's presses lay close enough to each other to say something about the player.</summary>
    public bool IsConsistent
    {
        get
        {
            var counted = Counted;
            return counted.Count >= InputTapsNeeded - MaxIgnored && Spread(counted) < LargestSpread;
        }
    }

    public Rank Grade
    {
        get
        {
            var spread = Spread(hitOffset);
            foreach (var (limit, rank) in grades)
                if (spread < limit)
                    return rank;
            return Rank.D;
        }
    }

    public void Add(float seconds) => hitOffset.Add(seconds);

    private List<float> Counted
    {
        get
        {
            var average = Mean(hitOffset);
            return hitOffset.FindAll(v => Math.Abs(v - average) < FarthestFromAverage);
        }
    }

    private static double Mean(List<float> values) => values.Select(static v => (double)v).DefaultIfEmpty(0).Average();

    private static double Spread(List<float> values)
    {
        var average = Mean(values);
        return Math.Sqrt(values.Average(v => (v - average) * (v - average)));
    }
}
