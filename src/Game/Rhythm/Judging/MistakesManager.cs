namespace Zomvara;

/// <summary>Counts the mistakes in the current level for each player.</summary>
public sealed class MistakesManager : ZVClass
{
    /// <summary>The saved average offset of a player who has none yet.</summary>
    public const float InvalidOffsetType = -1;
    private const int MaxConsecutive = 8;

    /// <summary>Where nobody has pressed for so many beats in a row, the seat is empty.</summary>
    private const int BeatsOfEmptySeat = 3;
    private const float FramesASecond = 60;

    /// <summary>Whoever presses so far beside the beats on average doesn't just have a bad day.</summary>
    private const float HabitSeconds = 0.04f;
    private const int MistakesOfHabit = 5;

    /// <summary>How many presses may hit nothing for each one that means a beat.</summary>
    private const int IdlePressesOfHabit = 2;

    /// <summary>How early and how late the hits were in total, in frames of 1/60 s.</summary>
    public int earlyOffsetsSumP1;
    public int earlyOffsetsSumP2;
    public int lateOffsetsSumP1;
    public int lateOffsetsSumP2;

    /// <summary>How many seconds each mistake was off, in their order.</summary>
    public List<float> mistakeOffsetsListP1 = [];
    public List<float> mistakeOffsetsListP2 = [];

    /// <summary>How many presses the early and late offsets come from.</summary>
    private int presses;
    private float mistakesCountP1;
    private float mistakesCountP2;
    public int consecutiveMistakesP1;
    public int consecutiveMistakesP2;

    /// <summary>How many beats in a row each player hasn't pressed.</summary>
    private int missedInARowP1;
    private int missedInARowP2;

    /// <summary>The mistakes that an empty seat made while the other player played.</summary>
    private float missedWhileAwayP1;
    private float missedWhileAwayP2;

    public float mistakes => mistakesCountP1 + mistakesCountP2;
    public float mistakesP1 => mistakesCountP1;
    public float mistakesP2 => mistakesCountP2;

    /// <summary>So many of the mistakes come from an empty seat beside a player.</summary>
    public float missedWhileAway => missedWhileAwayP1 + missedWhileAwayP2;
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
        // A press has an earlier offset.
        if (offset < GC.GAME_MARGIN_COUNTED)
            return;
        var isAwayP1 = missedInARowP1 >= BeatsOfEmptySeat;
        var isAwayP2 = missedInARowP2 >= BeatsOfEmptySeat;
        if (isAwayP1 && !isAwayP2)
            missedWhileAwayP1 += weight * first;
        if (isAwayP2 && !isAwayP1)
            missedWhileAwayP2 += weight * second;
    }

    /// <summary>Takes mistakes back. The weight is 0 or less.</summary>
    public void RemoveMistake(ZVPlayer player, float weight)
    {
        if (weight > 0)
            return;
        var (first, second) = Shares(player);
        mistakesCountP1 = MathF.Max(0, mistakesCountP1 + weight * first);
        mistakesCountP2 = MathF.Max(0, mistakesCountP2 + weight * second);
        missedWhileAwayP1 = MathF.Min(missedWhileAwayP1, mistakesCountP1);
        missedWhileAwayP2 = MathF.Min(missedWhileAwayP2, mistakesCountP2);
    }

    public void ClearMistakes(ZVPlayer player)
    {
        if (player is ZVPlayer.P1 or ZVPlayer.BOTH)
        {
            mistakesCountP1 = missedWhileAwayP1 = 0;
            mistakeOffsetsListP1 = [];
        }
        if (player is ZVPlayer.P2 or ZVPlayer.BOTH)
        {
            mistakesCountP2 = missedWhileAwayP2 = 0;
            mistakeOffsetsListP2 = [];
        }
        consecutiveMistakesP1 = consecutiveMistakesP2 = 0;
    }

    public void AddAbsoluteMistake(ZVPlayer player, int frameOffset)
    {
        var frames = Math.Abs(frameOffset);
        if (player is ZVPlayer.P1 or ZVPlayer.P2)
            presses++;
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
        {
            consecutiveMistakesP1 = Math.Clamp(consecutiveMistakesP1 + step, 0, MaxConsecutive);
            missedInARowP1 = type == OffsetType.Missed ? missedInARowP1 + 1 : 0;
        }
        else if (player == ZVPlayer.P2)
        {
            consecutiveMistakesP2 = Math.Clamp(consecutiveMistakesP2 + step, 0, MaxConsecutive);
            missedInARowP2 = type == OffsetType.Missed ? missedInARowP2 + 1 : 0;
        }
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

    /// <summary>
    /// How early (below 0) or late the players press by habit, in seconds. It is 0 if their presses are right on average, if the mistakes lie
    /// on both sides of the beats, or if most of them are beats that nobody pressed.
    /// </summary>
    /// <param name="leastMistakes">With fewer mistakes on the same side, nothing can be said yet.</param>
    public float GetHabit(int leastMistakes)
    {
        var average = (lateOffsetsSum - earlyOffsetsSum) / FramesASecond / Math.Max(1, presses);
        var onSameSide = pressedOffsets.Count(offset => offset * average > 0);
        var isMost = 2 * onSameSide > mistakeOffsetsListP1.Count + mistakeOffsetsListP2.Count;
        return onSameSide >= leastMistakes && isMost && MathF.Abs(average) >= HabitSeconds ? average : 0;
    }

    /// <summary>Saves the number of mistakes and the average offset. Dialogues after a level of the story refer to them.</summary>
    public void SaveMistakesData()
    {
        if (game is { changesStory: false })
            return;
        if (mistakes > 0 && pressedOffsets.Any())
            Persistence.SetMistakeOffset(pressedOffsets.Average());
        Persistence.SetMistakeCount(mistakes);
        // Whoever only watches the titles still has the habit from the level before them.
        if (presses < MistakesOfHabit)
            return;
        // Whoever presses all the time comes too early for each beat, and no calibration helps.
        var pressesAllTheTime = game.currentLevel.buttonPressCount > IdlePressesOfHabit * presses;
        PlayerAdvice.NoteHabit(pressesAllTheTime ? 0 : GetHabit(MistakesOfHabit));
    }

    /// <summary>A beat without a press is noted with the latest offset of all, which no press can have.</summary>
    private IEnumerable<float> pressedOffsets =>
        mistakeOffsetsListP1.Concat(mistakeOffsetsListP2).Where(static offset => offset < GC.GAME_MARGIN_COUNTED);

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
