/*
 * Drives an endless run of lifts by drawing each round's loads from four shuffled pools and
 * setting its tempo. A run must be started first, because that fills the pools and a draw from an
 * empty one throws. After that each round is set up from the round number, and a win raises this
 * number, so the win must be counted before the next round is set up. A pool is walked through by
 * its own index and shuffled again at its end, while pairs of equal loads leave it once drawn.
 */
using static Zomvara.RozezoZideruzedori.LevelCharacterName;

namespace Zomvara.RozezoZideruzedori;

/// <summary>A run without end: each round has loads drawn at random, later rounds heavier ones, and the player has three lives.</summary>
public sealed class InfiniteMode
{
    public const int infiniteModeMaxLives = 3;

    private const int LastRoundAtUsualTempo = 16;
    private const int TempoStep = 5;
    private const float FastestTempo = 260;

    // The first rounds that draw from the harder pools
    private const int FirstMediumRound = 6;
    private const int FirstHardRound = 12;
    private const int FirstExtremeRound = 18;

    /// <summary>
    /// This class only refills lives and adds them; a lost round doesn't lower the count here.
    /// </summary>
    public int infiniteModeCurrentLives = infiniteModeMaxLives;

    /// <summary>Counts from 1.</summary>
    public int currentInfiniteModeRound = 1;
    public Level? infiniteModeCurrentLevel;
    public Level? previousInfiniteModeLevel;

    /// <summary>The tempo of this round. The faster it is, the weaker is each press.</summary>
    public float infiniteModeEffectiveBpm = LiftScores.MetronomeBPM;

    /// <summary>The next round begins with the news of a life that was won.</summary>
    public bool hasEarnedExtraLife;

    /// <summary>This run has passed the saved best round.</summary>
    public bool hasObtainedBestRound;

    public List<Level> easyLevels = [];
    public List<Level> mediumLevels = [];
    public List<Level> hardLevels = [];
    public List<Level> extremeLevels = [];
    public int easyIndex;
    public int mediumIndex;
    public int hardIndex;
    public int extremeIndex;

    public void StartRun()
    {
        infiniteModeCurrentLives = infiniteModeMaxLives;
        currentInfiniteModeRound = 1;
        hasObtainedBestRound = hasEarnedExtraLife = false;
        InitializeInfiniteModeLevels();
    }

    public void StartRound()
    {
        infiniteModeCurrentLevel = GetRandomInfiniteModeLevel();
        // Round 16 adds nothing and round 17 adds 5. A level of 220 reaches the limit of 260 in
        // round 24, as (24 - 16) * 5 = 40.
        var faster = Math.Max(0, (currentInfiniteModeRound - LastRoundAtUsualTempo) * TempoStep);
        infiniteModeEffectiveBpm = Math.Min(FastestTempo, infiniteModeCurrentLevel.bpm + faster);
    }

    /// <summary>Counts a round that was won. A perfect one gives back a life.</summary>
    public void WinRound(string rank, int bestRound)
    {
        // The number is raised before the comparison, so winning round 4 sets the flag if the best
        // round is 4 or less.
        currentInfiniteModeRound++;
        if (bestRound < currentInfiniteModeRound)
            hasObtainedBestRound = true;
        // Only a run with one or two lives left gains one: a full count stays full, and a run at
        // zero isn't revived.
        if (rank != "S" || infiniteModeCurrentLives is not (> 0 and < infiniteModeMaxLives))
            return;
        infiniteModeCurrentLives++;
        hasEarnedExtraLife = true;
    }

    public void InitializeInfiniteModeLevels()
    {
        easyLevels = Pool((1, 1, 220), (1, 2, 220), (2, 1, 220), (2, 2, 220));
        mediumLevels = Pool((3, 3, 220), (2, 3, 220), (3, 2, 220), (4, 4, 220), (1, 3, 220), (3, 1, 220));
        hardLevels = Pool((4, 4, 220), (4, 2, 220), (2, 4, 220), (4, 3, 220), (3, 4, 220), (5, 5, 185), (5, 1, 185), (1, 5, 185));
        extremeLevels = Pool(
            (4, 3, 220),
            (3, 4, 220),
            (5, 5, 185),
            (5, 2, 185),
            (2, 5, 185),
            (5, 3, 185),
            (3, 5, 185),
            (6, 6, 165),
            (6, 1, 165),
            (1, 6, 165),
            (6, 2, 165),
            (2, 6, 165)
        );
        previousInfiniteModeLevel = null;
        easyIndex = mediumIndex = hardIndex = extremeIndex = 0;
    }

    /// <summary>Two equal loads come only once in a run.</summary>
    public Level GetRandomInfiniteModeLevel()
    {
        // Rounds 1 to 5 draw from the easy pool, 6 to 11 from the medium one, 12 to 17 from the
        // hard one, and later rounds from the extreme one.
        var level = currentInfiniteModeRound switch
        {
            < FirstMediumRound => NextFromPool(easyLevels, ref easyIndex),
            < FirstHardRound => NextFromPool(mediumLevels, ref mediumIndex),
            < FirstExtremeRound => NextFromPool(hardLevels, ref hardIndex),
            _ => NextFromPool(extremeLevels, ref extremeIndex),
        };
        if (level.player1Weight == level.player2Weight)
        {
            RemoveAndAdjustIndex(easyLevels, level, ref easyIndex);
            RemoveAndAdjustIndex(mediumLevels, level, ref mediumIndex);
            RemoveAndAdjustIndex(hardLevels, level, ref hardIndex);
            RemoveAndAdjustIndex(extremeLevels, level, ref extremeIndex);
        }
        previousInfiniteModeLevel = level;
        return level;
    }

    public Level NextFromPool(List<Level> pool, ref int index)
    {
        // Four easy draws remove both equal pairs, which leaves two levels and an index of 2, so
        // round 5 shuffles again.
        if (index >= pool.Count)
        {
            RXRandom.Shuffle(pool);
            index = 0;
            // A new shuffle could begin with the loads just lifted. The loads within a pool
            // differ, so swapping the first level with the last prevents the repeat.
            if (pool.Count > 1 && HasLoadsOf(pool[0], previousInfiniteModeLevel))
                (pool[0], pool[^1]) = (pool[^1], pool[0]);
        }
        return pool[index++];
    }

    public static void RemoveAndAdjustIndex(List<Level> pool, Level level, ref int index)
    {
        var place = pool.IndexOf(level);
        if (place < 0)
            return;
        pool.RemoveAt(place);
        // Removing a level that was already drawn moves the later ones down by one. With an index
        // of 3 and the level at place 2, the next level slides to place 2, and an unchanged index
        // would skip it.
        if (place < index)
            index--;
    }

    private static bool HasLoadsOf(Level level, Level? other) =>
        other is not null && level.player1Weight == other.player1Weight && level.player2Weight == other.player2Weight;

    private List<Level> Pool(params (int Player1, int Player2, float Bpm)[] loads)
    {
        var pool = loads.Select(static l => new Level(l.Player1, l.Player2, zir, zir, l.Bpm)).ToList();
        RXRandom.Shuffle(pool);
        return pool;
    }
}
