namespace Zomvara;

/// <summary>A pulse of a classic beat. Names with "Abs" mean times of the sound clock.</summary>
public sealed class SingleBeat
{
    /// <summary>The number of the box, from 1 to 7. <see cref="BeatClassic.DestroyBeatNumber"/> ends the beat at this pulse.</summary>
    public int beatboxNumber;
    public double timeAbs;
    public double timeReleaseAbs;
    public double timeToNextBeat;
    public double timeToNextBeatExcludingHold;
    public BananaBend bend;
    public AudioSource? audioSource;
}
