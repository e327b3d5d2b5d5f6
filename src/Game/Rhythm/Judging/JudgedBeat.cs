namespace Zomvara;

/// <summary>The last beat of a player that was judged. One press too many close to it means this beat, and not the next one.</summary>
/// <param name="PressedAt">When the player pressed for it.</param>
public readonly record struct JudgedBeat(double Time, HitWindow Window, double PressedAt = double.NegativeInfinity)
{
    /// <summary>Keys that go down within this time are one press, as when a hand slams the keyboard: nobody plays two beats so fast.</summary>
    private const double OnePressSeconds = 0.06;

    /// <summary>If the player decides when the beat comes, it comes with the press.</summary>
    /// <param name="offset">How many seconds too late the press came.</param>
    public static JudgedBeat Of(Beat beat, float offset) =>
        beat.playerDrives7thBeat
            ? new(beat.playerDriven7thBeatHitTime, HitWindow.Of(beat.player), beat.playerDriven7thBeatHitTime)
            : new(beat.inputTime, beat.WindowFor(beat.player), beat.inputTime + offset);

    /// <summary>Where the first of several keys has missed the beat, the others belong to it, too.</summary>
    public bool IsMeantAt(double time) => Window.Hits(time - Time) || IsSamePress(time);

    /// <summary>A key that goes down now belongs to the press for this beat.</summary>
    public bool IsSamePress(double time) => Math.Abs(time - PressedAt) < OnePressSeconds;
}
