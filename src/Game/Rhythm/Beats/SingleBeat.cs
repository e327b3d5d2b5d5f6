namespace Zomvara;

/// <summary>One pulse of a classic beat. Times ending in Abs are on the sound clock.</summary>
public sealed class SingleBeat
{
    /// <summary>1 to 7, or <see cref="BeatClassic.DestroyBeatNumber"/>, which ends the beat there.</summary>
    public int beatboxNumber;
    public double timeAbs;
    public double timeReleaseAbs;
    public double timeToNextBeat;
    public double timeToNextBeatExcludingHold;
    public BananaBend bend;
    public AudioSource? audioSource;
}
