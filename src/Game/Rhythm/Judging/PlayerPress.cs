namespace Zomvara;

/// <summary>One press, as all rows of the player judge it.</summary>
/// <param name="Time">When the key went down, on the song clock.</param>
/// <param name="Target">The time of the beat that the press means.</param>
public readonly record struct PlayerPress(double Time, double Target)
{
    public static PlayerPress At(double time, ZVPlayer who)
    {
        var game = scnGame.instance;
        var target = new PressTarget(time, HitWindow.Of(who), game.lastJudgedBeat[(int)who]);
        foreach (var beat in game.beats)
            if (beat.player == who && !beat.dead)
                target.Add(beat.inputTime, beat.WindowFor(who), needsPress: !beat.unhittable);
        return new(time, target.Find(looksAhead: !game.currentLevel.noSmartJudgment));
    }
}
