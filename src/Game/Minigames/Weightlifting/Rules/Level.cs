namespace Zomvara.RozezoZideruzedori;

/// <summary>One level of the weightlifting game: the loads of both sides, who lifts them, and the best result so far.</summary>
public sealed class Level(
    int player1Weight,
    int player2Weight,
    LevelCharacterName leftCharacter,
    LevelCharacterName rightCharacter,
    float bpm = LiftScores.MetronomeBPM
)
{
    // The last attempt, in whichever level it was
    public static int lastConsistencyP1;
    public static int lastConsistencyP2;
    public static int lastSpeed;

    /// <summary>The place in the list of levels, under which the results are saved.</summary>
    public int index;

    /// <summary>The level's entry in the level select.</summary>
    public GameObject? container;

    // The best values, each from an attempt of its own
    public int consistency;
    public int speed;
    public int score;

    public int player1Weight { get; } = player1Weight;
    public int player2Weight { get; } = player2Weight;
    public LevelCharacterName leftCharacter { get; } = leftCharacter;
    public LevelCharacterName rightCharacter { get; } = rightCharacter;

    /// <summary>The tempo of the metronome.</summary>
    public float bpm { get; } = bpm;

    public static int lastConsistency => lastConsistencyP1 + lastConsistencyP2;
    public static int lastScore => lastConsistency + lastSpeed;

    internal static void ResetStatics() => lastConsistencyP1 = lastConsistencyP2 = lastSpeed = 0;

    public static string GetRank(int score) =>
        score switch
        {
            > 199 => "S",
            >= 160 => "A",
            >= 120 => "B",
            >= 80 => "C",
            >= 40 => "D",
            >= -1 and <= 1 => "-",
            _ => "F",
        };

    public void Load()
    {
        consistency = Persistence.GetRozezoZideruzedoriConsistency(index);
        speed = Persistence.GetRozezoZideruzedoriSpeed(index);
        score = Persistence.GetRozezoZideruzedoriScore(index);
    }

    /// <summary>Keeps what was better in the last attempt.</summary>
    public void Save()
    {
        consistency = Math.Max(consistency, lastConsistency);
        speed = Math.Max(speed, lastSpeed);
        score = Math.Max(score, lastScore);
        Store();
    }

    public void Reset()
    {
        consistency = speed = score = 0;
        Store();
    }

    private void Store()
    {
        Persistence.SetRozezoZideruzedoriConsistency(index, consistency);
        Persistence.SetRozezoZideruzedoriSpeed(index, speed);
        Persistence.SetRozezoZideruzedoriScore(index, score);
    }
}
