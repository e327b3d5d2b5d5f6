namespace Zomvara;

/// <summary>What the pupil of the first lesson has pressed and heard so far. By this, the level knows what help fits.</summary>
internal sealed class FirstPresses : ZVClass
{
    private const int MashingPresses = 7;

    /// <summary>After so many presses on the same side of the seventh, the player's clock is wrong and not his hand.</summary>
    private const int PressesOfHabit = 3;

    /// <summary>Nobody reaches <see cref="MashingPresses"/> from here before the next bar.</summary>
    private const int AlreadyTold = -999;

    private int pressCount;

    /// <summary>Presses since the last seven that nobody hit.</summary>
    private int pressesSinceMiss;

    /// <summary>Sevens that nobody hit, although somebody pressed.</summary>
    private int sevensPressedBeside;

    /// <summary>A press was judged, or a seven went by without one.</summary>
    public bool hasHitOnce;

    /// <summary>The pupil has heard what to do after a press that is a little early or late.</summary>
    public bool helpgiven;
    public bool hasHeardOfClock;

    /// <summary>Whoever presses on every beat is no longer waiting for the seventh.</summary>
    public bool areOnEveryBeat => pressCount >= MashingPresses;

    /// <summary>
    /// How early (below 0) or late the player always presses. Presses far beside a seven count for nothing, so no mistake tells about them:
    /// if the calibration is a strange one, it is the reason.
    /// </summary>
    public float habit
    {
        get
        {
            var judged = game.mistakesManager.GetHabit(PressesOfHabit);
            if (judged != 0 || sevensPressedBeside < PressesOfHabit)
                return judged;
            if (ZVCalibration.IsDoubtfullyLate(ZVCalibration.calibration_i))
                return -GC.GAME_MARGIN_COUNTED;
            return ZVCalibration.IsDoubtfullyEarly(ZVCalibration.calibration_i) ? GC.GAME_MARGIN_COUNTED : 0;
        }
    }

    /// <param name="hasBeats">Presses between the beats aren't counted as pressing on every beat.</param>
    public void Count(bool hasBeats)
    {
        if (hasBeats)
            pressCount++;
        pressesSinceMiss++;
    }

    /// <summary>Only who presses on every beat of one bar is told.</summary>
    public void CountAnew() => pressCount = 0;

    /// <summary>Nobody is told twice in one bar.</summary>
    public void StopCounting() => pressCount = AlreadyTold;

    /// <summary>Nobody has hit the seventh. The same bar comes again.</summary>
    public void MissSeven()
    {
        hasHitOnce = true;
        if (pressesSinceMiss > 0)
            sevensPressedBeside++;
        pressesSinceMiss = 0;
        CountAnew();
    }
}
