namespace Zomvara;

/// <summary>Counts the mistakes in the current level for each player.</summary>
public sealed class MistakesManager : ZVClass
{
    /// <summary>The saved average offset of a player who has none yet.</summary>
    public const float InvalidOffsetType = -1;
    private const int MaxConsecutive = 8;

    /// <summary>How early and how late the hits were in total, in frames of 1/60 s.</summary>
    public int earlyOffsetsSumP1;
    public int earlyOffsetsSumP2;
    public int lateOffsetsSumP1;
    public int lateOffsetsSumP2;

    /// <summary>How many seconds each mistake was off, in their order.</summary>
    public List<float> mistakeOffsetsListP1 = [];
    public List<float> mistakeOffsetsListP2 = [];
    private float mistakesCountP1;
    private float mistakesCountP2;
    public int consecutiveMistakesP1;
    public int consecutiveMistakesP2;

    public float mistakes => mistakesCountP1 + mistakesCountP2;
    public float mistakesP1 => mistakesCountP1;
    public float mistakesP2 => mistakesCountP2;
    public int earlyOffsetsSum => earlyOffsetsSumP1 + earlyOffsetsSumP2;
    public int lateOffsetsSum => lateOffsetsSumP1 + lateOffsetsSumP2;
    public int totalOffsetsSumP1 => earlyOffsetsSumP1 + lateOffsetsSumP1;
    public int totalOffsetsSumP2 => earlyOffsetsSumP2 + lateOffsetsSumP2;
    public int totalOffsetsSum => totalOffsetsSumP1 + totalOffsetsSumP2;

    /// <summary>Whether the player was early or late on average in the last level.</summary>
    public static OffsetType mistakeOffsetType =>
        Persistence.GetMistakeOffset() switch
        {
            InvalidOffsetType => OffsetType.Null,
            > 0.2f => OffsetType.VeryLate,
            > 0 => OffsetType.SlightlyLate,
            > -0.2f => OffsetType.SlightlyEarly,
            > -0.4f => OffsetType.VeryEarly,
            _ => OffsetType.Null,
        };

    public void AddMistake(ZVPlayer player, float offset, float weight)
    {
        if (weight < 0)
            return;
        var (first, second) = Shares(player);
        if (first > 0)
            mistakeOffsetsListP1.Add(offset);
        if (second > 0)
            mistakeOffsetsListP2.Add(offset);
        mistakesCountP1 += weight * first;
        mistakesCountP2 += weight * second;
    }

    /// <summary>Takes mistakes back. The weight is 0 or less.</summary>
    public void RemoveMistake(ZVPlayer player, float weight)
    {
        if (weight > 0)
            return;
        var (first, second) = Shares(player);
        mistakesCountP1 = MathF.Max(0, mistakesCountP1 + weight * first);
        mistakesCountP2 = MathF.Max(0, mistakesCountP2 + weight * second);
    }

    public void ClearMistakes(ZVPlayer player)
    {
        if (player is ZVPlayer.P1 or ZVPlayer.BOTH)
        {
            mistakesCountP1 = 0;
            mistakeOffsetsListP1 = [];
        }
        if (player is ZVPlayer.P2 or ZVPlayer.BOTH)
        {
            mistakesCountP2 = 0;
            mistakeOffsetsListP2 = [];
        }
        consecutiveMistakesP1 = consecutiveMistakesP2 = 0;
    }

    public void AddAbsoluteMistake(ZVPlayer player, int frameOffset)
    {
        var frames = Math.Abs(frameOffset);
        switch (player, frameOffset < 1)
        {
            case (ZVPlayer.P1, true):
                earlyOffsetsSumP1 += frames;
                break;
            case (ZVPlayer.P1, false):
                lateOffsetsSumP1 += frames;
                break;
            case (ZVPlayer.P2, true):
                earlyOffsetsSumP2 += frames;
                break;
            case (ZVPlayer.P2, false):
                lateOffsetsSumP2 += frames;
                break;
        }
    }

    public void UpdateConsecutiveMistakes(ZVPlayer player, OffsetType type)
    {
        var step = type == OffsetType.Perfect ? -2 : 1;
        if (player == ZVPlayer.P1)
            consecutiveMistakesP1 = Math.Clamp(consecutiveMistakesP1 + step, 0, MaxConsecutive);
        else if (player == ZVPlayer.P2)
            consecutiveMistakesP2 = Math.Clamp(consecutiveMistakesP2 + step, 0, MaxConsecutive);
    }

    public float GetAverage(ZVPlayer player)
    {
        IEnumerable<float> offsets = player switch
        {
            ZVPlayer.P1 => mistakeOffsetsListP1,
            ZVPlayer.P2 => mistakeOffsetsListP2,
            ZVPlayer.BOTH => mistakeOffsetsListP1.Concat(mistakeOffsetsListP2),
            _ => [],
        };
        return offsets.DefaultIfEmpty(0).Average();
    }

    /// <summary>Saves the number of mistakes and the average offset. Dialogues after a level of the story refer to them.</summary>
    public void SaveMistakesData()
    {
        if (game is { changesStory: false })
            return;
        if (mistakes > 0)
            Persistence.SetMistakeOffset(GetAverage(ZVPlayer.BOTH));
        Persistence.SetMistakeCount(mistakes);
    }

    public static OffsetType GetOffsetTypeFromMistakeOffset(float offset, ZVPlayer player)
    {
        var window = HitWindow.Of(player);
        if (!window.Reaches(offset))
            return offset > 0 ? OffsetType.Missed : OffsetType.Null;
        // Other than for a press, the edge of a hit's time still belongs to it.
        return offset == window.Perfect && offset <= window.Barely ? OffsetType.Perfect : window.Judge(offset);
    }

    /// <summary>How much of a mistake each player gets. Two players share one that belongs to both.</summary>
    private static (float First, float Second) Shares(ZVPlayer player) =>
        player switch
        {
            ZVPlayer.P1 => (1, 0),
            ZVPlayer.P2 => (0, 1),
            ZVPlayer.BOTH => GC.twoPlayerMode ? (0.5f, 0.5f) : (1, 0),
            _ => (0, 0),
        };
}
