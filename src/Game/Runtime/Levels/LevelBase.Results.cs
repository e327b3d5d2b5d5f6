using ZVLevelEditor;

namespace Zomvara;

/// <summary>What the player did, and the rank that it earns.</summary>
public partial class LevelBase
{
    private const float TightSeconds = 0.04f;
    private const float LooseSeconds = 0.08f;
    private const float SameHit = 0.001f;

    /// <summary>Nobody presses more often than this: a level that asks for it is broken.</summary>
    private const int MostHits = 1_000_000;

    /// <summary>The most mistakes for each rank, F to S; the first and the last one are never asked.</summary>
    public float[] rankLowerBounds = [100, 20, 15, 10, 5, 0];

    /// <summary>By rank, F to S.</summary>
    public string[] rankDescriptions = ["Error: F", "Error: D", "Error: C", "Error: B", "Error: A", "Error: S"];

    [LevelCall]
    public string customGameoverDescription = "";

    [LevelCall]
    public string customGameoverHeader = "";

    private scrExecuteOnHit? eohMarginEarly;

    private scrExecuteOnHit? eohMarginLate;

    private scrExecuteOnHit? eohMarginCompleteMiss;

    private scrExecuteOnHit? eohMarginPerfect;
    private bool hasWarnedMargin;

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

    /// <summary>Boss levels show health; in all others the hearts crack with the level's mistakes.</summary>
    public virtual bool shouldMakeHealthBar => levelType == LevelType.Boss && !IsClassOf(Level.Diduza);

    /// <summary>A heart that cracked less than this many seconds ago doesn't crack again. 0 lets every mistake count.</summary>
    public virtual double minSecondsBetweenCracks => 0;

    /// <summary>One more miss breaks the heart.</summary>
    public bool Is1HP => game.rows[1].ent is { } drawn && missesToCrackHeart == drawn.rowMisses + 1;

    public bool isOneRowButNotBoss
    {
        set
        {
            if (value)
                missesToCrackHeart = rankLowerBounds[(int)Rank.B] + 1;
        }
    }

    [LevelCall]
    public Rank GetRankFromMistakes()
    {
        var rank = PlainRank(numMistakes);
        var hard = scnGame.p1DefibMode == DefibMode.Hard && (!GC.twoPlayerMode || scnGame.p2DefibMode == DefibMode.Hard);
        if (hard)
            return rank.ToPlus();

        IEnumerable<float> offsets = GC.twoPlayerMode ? scnGame.p1HitTimes.Concat(scnGame.p2HitTimes) : scnGame.p1HitTimes;
        var (count, tight, loose) = (0, 0, 0);
        foreach (var offset in offsets)
        {
            count++;
            if (offset < TightSeconds)
                tight++;
            if (offset > LooseSeconds)
                loose++;
        }
        if (count == 0 || tight > count / 2)
            return rank.ToPlus();
        return loose > count / 2 ? rank.ToMinus() : rank;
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

    /// <summary>The most mistakes that still earn D, C, B or A.</summary>
    [LevelCall, ListedMethod]
    public void SetRankMargin(string rankStr, int margin)
    {
        if (rankStr.Length == 0)
            return;
        var rank = Rank.FromString(char.ToUpperInvariant(rankStr[0]).ToString());
        if ((int)rank is >= Rank.D and <= Rank.A)
            game.currentLevel.rankLowerBounds[rank] = margin;
    }

    /// <summary>How many presses the level asks for. Oneshots that fall together are one.</summary>
    public int CountHits(List<LevelEvent_Base>? events = null)
    {
        var count = 0;
        var oneshots = new List<float>();
        foreach (var levelEvent in events ?? data!.levelEvents)
        {
            if (!levelEvent.active)
                continue;
            if (levelEvent is LevelEvent_AddClassicBeat or LevelEvent_AddFreeTimeBeat)
                count++;
            if (levelEvent is not LevelEvent_AddOneshotBeat oneshot)
                continue;
            var parts = Math.Max(1, oneshot.subdivisions);
            for (var loop = 0; loop <= oneshot.loops && oneshots.Count < MostHits; loop++)
            for (var part = 0; part < parts; part++)
                oneshots.Add(AbsoluteBeat(oneshot) + oneshot.tick + oneshot.delay + loop * oneshot.interval + part * oneshot.tick / parts);
        }
        oneshots.Sort();
        for (var i = 0; i < oneshots.Count; i++)
            if (i == 0 || oneshots[i] - oneshots[i - 1] >= SameHit)
                count++;
        return count;
    }

    [LevelCall]
    public void SetMistakeWeight(int row, float weight)
    {
        if (game.rows.ElementAtOrDefault(row) is { } changed)
            changed.mistakeWeight = weight;
    }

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

    /// <summary>From now on a word over the row says how each press was.</summary>
    [LevelCall]
    public void SetUpFlashMarginFeedback(RowType rowType, float lengthInCrotchets, bool flash)
    {
        game.currentLevel.flashTextEnabled = true;
        eohMarginEarly = Say(HitType.EarlyOnly, static () => "early");
        eohMarginLate = Say(HitType.LateOnly, static () => "late");
        eohMarginCompleteMiss = Say(
            HitType.MissCompletely,
            () =>
            {
                var first = !hasWarnedMargin;
                hasWarnedMargin = true;
                return rowType != RowType.Classic || first ? "late" : "seventhBeat";
            }
        );
        eohMarginPerfect = Say(HitType.Hit, static () => "perfect");

        scrExecuteOnHit Say(HitType type, Func<string> word) =>
            scrExecuteOnHit.AddWithRow(
                row => Vfx.FlashText(ZVString.Get("status." + word()), lengthInCrotchets, 1, flash, row),
                type,
                persistent: true,
                overwrite: false
            );
    }

    [LevelCall]
    public void MarginFlashFeedback(bool active, bool keepCompleteMiss)
    {
        foreach (
            var feedback in (scrExecuteOnHit?[])
                [eohMarginEarly, eohMarginLate, eohMarginPerfect, keepCompleteMiss ? null : eohMarginCompleteMiss]
        )
            if (feedback is not null)
                feedback.isActive = active;
    }

    [LevelCall]
    public void BeatShake() => ZVUtils.Shake(game.rooms[0].camera, 3, 2);

    public void SetRankDescriptionsFromLocalizationData(string levelName)
    {
        ZVString.GetWithCheck(levelName + ".F", out var exists);
        if (exists)
            rankDescriptions = [.. "FDCBAS".Select(letter => ZVString.Get($"{levelName}.{letter}"))];
        // Small levels bring their words along, like those of players.
        else if (data?.settings.rankDescription is [not null, ..] own)
            UseRankDescriptions(own);
        else
            Engine.Log.Error("description not found for level: " + levelName);
    }

    private void UseRankDescriptions(string?[] own) => rankDescriptions = [.. own.Select(static d => d ?? "")];

    private Rank PlainRank(float mistakes)
    {
        if (mistakes == 0)
            return Rank.S;
        for (var rank = Rank.A; rank > Rank.F; rank--)
            if (mistakes <= game.currentLevel.rankLowerBounds[rank])
                return rank;
        return Rank.F;
    }

    private int CountHits(Predicate<OffsetType> which)
    {
        var count = 0;
        foreach (var hit in game.allHitOffsets)
            if (which((OffsetType)hit.offsetType))
                count++;
        return count;
    }
}
