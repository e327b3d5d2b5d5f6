namespace Zomvara.RozezoZideruzedori;

/// <summary>The champions that the player has to beat with the sum of all levels.</summary>
public static class HighScores
{
    public static readonly ScoreEntry[] highScores =
    [
        new(Character.Zir, "rozezoZideruzedori.initialsZir", 2350),
        new(Character.SmokinBarista, "rozezoZideruzedori.initialsSmokinBarista", 2050),
        new(Character.Miner, "rozezoZideruzedori.initialsMiner", 1850),
        new(Character.Samurai, "rozezoZideruzedori.initialsSamurai", 1100),
        new(Character.Vuzuz, "rozezoZideruzedori.initialsVuzuz", 650),
        new(Character.Politician, "rozezoZideruzedori.initialsPolitician", 20),
    ];

    /// <summary>The ranks of the first places. All others get the last one.</summary>
    private static readonly Rank[] ranks = [Rank.Splus, Rank.Aplus, Rank.Bplus, Rank.Cplus, Rank.Dplus];

    /// <summary>An equal score is enough here, but not for the place on the scoreboard.</summary>
    public static Rank GetFinalRank(int score)
    {
        var place = Array.FindIndex(highScores, entry => entry.score <= score);
        return place < 0 ? ranks[^1] : ranks[Math.Min(place, ranks.Length - 1)];
    }

    /// <summary>All champions and the player, the best first. With equal scores the champion stands above the player.</summary>
    public static ScoreEntry[] With(int playerScore) =>
        [
            .. highScores
                .Append(new ScoreEntry(Character.Athlete, "rozezoZideruzedori.initialsAthlete", playerScore))
                .OrderByDescending(static entry => entry.score),
        ];
}
