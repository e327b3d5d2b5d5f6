namespace Zomvara;

/// <summary>The last beat of a player that was judged. One press too many close to it means this beat, and not the next one.</summary>
public readonly record struct JudgedBeat(double Time, HitWindow Window)
{
    /// <summary>If the player decides when the beat comes, it comes with the press.</summary>
    public static JudgedBeat Of(Beat beat) =>
        beat.playerDrives7thBeat
            ? new(beat.playerDriven7thBeatHitTime, HitWindow.Of(beat.player))
            : new(beat.inputTime, beat.WindowFor(beat.player));

    public bool IsMeantAt(double time) => Window.Hits(time - Time);
}
