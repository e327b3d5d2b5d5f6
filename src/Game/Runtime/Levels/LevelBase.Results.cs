using ZVLevelEditor;

namespace Zomvara;

// The results of the players so far, and the rank that they earn.
public partial class LevelBase
{
    /// <summary>How many mistakes each rank allows, from F to S. The first and the last number are never used.</summary>
    public float[] rankLowerBounds = [100, 20, 15, 10, 5, 0];

    /// <summary>What the rank screen says about each rank, from F to S.</summary>
    public string[] rankDescriptions = ["Error: F", "Error: D", "Error: C", "Error: B", "Error: A", "Error: S"];

    /// <summary>The rank screen shows this text in place of the description of the rank.</summary>
    [LevelCall]
    public string customGameoverDescription = "";

    /// <summary>After a boss level, the rank screen shows this text as its heading.</summary>
    [LevelCall]
    public string customGameoverHeader = "";

    public int numPerfectHits => CountHits(static t => t == OffsetType.Perfect);
    public int numMisses => CountHits(static t => t != OffsetType.Perfect);
    public int numEarlyHits => CountHits(static t => t is OffsetType.VeryEarly or OffsetType.SlightlyEarly);
    public int numLateHits => CountHits(static t => t is OffsetType.SlightlyLate or OffsetType.VeryLate);

    public float numMistakes => game.mistakesManager.mistakes;
    public float numMistakesP1 => game.mistakesManager.mistakesP1;
    public float numMistakesP2 => game.mistakesManager.mistakesP2;
    public float earlyOffset => earlyOffsetP1 + earlyOffsetP2;
    public float earlyOffsetP1 => game.mistakesManager.earlyOffsetsSumP1;
    public float earlyOffsetP2 => game.mistakesManager.earlyOffsetsSumP2;
    public float lateOffset => lateOffsetP1 + lateOffsetP2;
    public float lateOffsetP1 => game.mistakesManager.lateOffsetsSumP1;
    public float lateOffsetP2 => game.mistakesManager.lateOffsetsSumP2;
    public float totalOffset => totalOffsetP1 + totalOffsetP2;
    public float totalOffsetP1 => game.mistakesManager.totalOffsetsSumP1;
    public float totalOffsetP2 => game.mistakesManager.totalOffsetsSumP2;
    public float lastOffsetP1 => game.mistakesManager.mistakeOffsetsListP1.LastOrDefault();
    public float lastOffsetP2 => game.mistakesManager.mistakeOffsetsListP2.LastOrDefault();
    public float hitMarginP1 => scnGame.GetHitMargin(ZVPlayer.P1);
    public float hitMarginP2 => scnGame.GetHitMargin(ZVPlayer.P2);
    public bool isZeroOffset => totalOffset == 0 && numMistakes == 0 && !debugSettings.Auto;

    /// <summary>Boss levels show health; in all others, and in the boss level "Diduza", the hearts crack with the level's mistakes.</summary>
    public virtual bool shouldMakeHealthBar => levelType == LevelType.Boss;

    /// <summary>
    /// In a boss level, each heart shows the mistakes on its row. Where all mistakes together decide the end, every heart shows them all.
    /// </summary>
    public virtual bool heartsShowAllMistakes => false;

    /// <summary>In fights where all mistakes count together, one of two players uses up at most this share of the limit.</summary>
    protected virtual float largestShareOfOne => 0.5f;

    /// <summary>
    /// Whether a run with an S rank counts as perfect. "Montage2", the second half of a boss, also asks for a perfect first half.
    /// </summary>
    public virtual bool isPerfectWithSRank => true;

    /// <summary>
    /// What the rank screen says after a run with the highest rank, without spoken praise. Null: the usual description and praise. Only
    /// "BrightStillness" has a text of its own, "BrightStillness.V".
    /// </summary>
    public virtual string? highestRankDescription => null;

    /// <summary>A heart that cracked less than this many seconds ago doesn't crack again. 0 lets every mistake count.</summary>
    public virtual double minSecondsBetweenCracks => 0;

    /// <summary>In a boss level: one more miss breaks a heart, and the level is lost.</summary>
    public bool Is1HP =>
        !noBossFail
        && Array.Exists(game.rows, row => row.ent is { heartHasCracked: false } drawn && missesToCrackHeart <= drawn.rowMisses + 1);

    /// <summary>Setting this lets a level with a single row allow one more mistake than rank B does.</summary>
    public bool isOneRowButNotBoss
    {
        set
        {
            if (value)
                missesToCrackHeart = rankLowerBounds[(int)Rank.B] + 1;
        }
    }

    /// <summary>
    /// How much of a limit is used up in a fight where all mistakes count together. One of two players can't lose it alone, and what an empty
    /// seat misses doesn't count.
    /// </summary>
    public float MistakesAgainst(float limit)
    {
        if (!GC.twoPlayerMode)
            return numMistakes;
        var withoutEmptySeat = numMistakes - game.mistakesManager.missedWhileAway;
        // No mistake makes either number smaller, so none heals a heart.
        return MathF.Min(withoutEmptySeat, largestShareOfOne * limit + MathF.Min(numMistakesP1, numMistakesP2));
    }

    /// <summary>The fight is lost by the mistakes of all rows together.</summary>
    protected bool IsLostBy(float limit) => MistakesAgainst(limit) > limit;

    /// <summary>The rank that the mistakes and presses so far earn.</summary>
    [LevelCall]
    public Rank GetRankFromMistakes()
    {
        var rank = RankRules.FromMistakes(numMistakes, game.currentLevel.rankLowerBounds);
        var hard = scnGame.p1DefibMode == DefibMode.Hard && (!GC.twoPlayerMode || scnGame.p2DefibMode == DefibMode.Hard);
        if (hard)
            return rank.ToPlus();
        return RankRules.WithPrecision(rank, GC.twoPlayerMode ? scnGame.p1HitTimes.Concat(scnGame.p2HitTimes) : scnGame.p1HitTimes);
    }

    /// <summary>Whether the mistakes so far still allow this rank.</summary>
    [LevelCall]
    public bool IsPassingRank(int rank) =>
        rank switch
        {
            Rank.F => true,
            Rank.S => numMistakes == 0,
            >= Rank.D and <= Rank.A => numMistakes <= rankLowerBounds[rank],
            _ => false,
        };

    /// <summary>Sets how many mistakes still earn the rank D, C, B or A.</summary>
    [LevelCall, ListedMethod]
    public void SetRankMargin(string rankStr, int margin)
    {
        if (rankStr.Length == 0)
            return;
        var rank = Rank.FromString(char.ToUpperInvariant(rankStr[0]).ToString());
        if ((int)rank is >= Rank.D and <= Rank.A)
            game.currentLevel.rankLowerBounds[rank] = margin;
    }

    /// <inheritdoc cref="RankRules.CountPresses"/>
    public int CountHits(List<LevelEvent_Base>? events = null) => RankRules.CountPresses(events ?? data!.levelEvents, crotchetsInEachBar);

    /// <summary>Sets how many mistakes a miss in this row counts for. Beats that are already on their way keep their weight.</summary>
    [LevelCall]
    public void SetMistakeWeight(int row, float weight)
    {
        if (game.rows.ElementAtOrDefault(row) is { } changed)
            changed.mistakeWeight = weight;
    }

    /// <summary>The same, also for beats that are already on their way.</summary>
    [LevelCall, ListedMethod]
    public void SetMistakeWeightInstant(int row, float weight)
    {
        SetMistakeWeight(row, weight);
        RefreshMistakeWeight();
    }

    [LevelCall]
    public void RefreshMistakeWeight()
    {
        foreach (var beat in game.beats)
            beat.RefreshMistakeWeight();
    }

    /// <summary>From now on a word over the row says how each press was. What it says of a missed beat depends on the row, not on the given type.</summary>
    [LevelCall]
    public void SetUpFlashMarginFeedback(RowType rowType, float lengthInCrotchets, bool flash)
    {
        flashTextEnabled = true;
        marginFeedback.SetUp(lengthInCrotchets, flash);
    }

    /// <summary>Switches these words on or off.</summary>
    [LevelCall]
    public void MarginFlashFeedback(bool active, bool keepCompleteMiss) => marginFeedback.SetActive(active, keepCompleteMiss);

    [LevelCall]
    public void BeatShake() => ZVUtils.Shake(game.rooms[0].camera, 3, 2);

    public virtual void SetRankDescriptionsFromLocalizationData(string levelName)
    {
        ZVString.GetWithCheck(levelName + ".F", out var exists);
        // Small levels have no words of their own. The chart has some too, but only in English.
        var key = exists ? levelName + "." : "editor.LevelSettings.default";
        rankDescriptions = [.. "FDCBAS".Select(letter => ZVString.Get(key + letter))];
    }

    private void UseRankDescriptions(string?[] own) => rankDescriptions = [.. own.Select(static d => d ?? "")];

    private int CountHits(Predicate<OffsetType> which)
    {
        var count = 0;
        foreach (var hit in game.allHitOffsets)
            if (which((OffsetType)hit.offsetType))
                count++;
        return count;
    }
}
