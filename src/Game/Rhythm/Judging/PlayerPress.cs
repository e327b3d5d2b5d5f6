namespace Zomvara;

/// <summary>One press, as all rows of the player judge it.</summary>
/// <param name="Time">When the key went down, on the song clock.</param>
/// <param name="Target">The time of the beat that the press means.</param>
public readonly record struct PlayerPress(double Time, double Target)
{
    /// <param name="isPartOfLast">Another key of the same press has already meant a beat.</param>
    public static PlayerPress At(double time, ZVPlayer who, bool isPartOfLast = false)
    {
        var game = scnGame.instance;
        var target = new PressTarget(time, HitWindow.Of(who), game.HandOf(who).lastJudged, isPartOfLast);
        foreach (var beat in game.beats)
            if (beat.player == who && !beat.isOver)
                target.Add(beat.inputTime, beat.WindowFor(who), needsPress: !beat.unhittable);
        return new(time, target.Find(looksAhead: !game.currentLevel.noSmartJudgment));
    }
}
