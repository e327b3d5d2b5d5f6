namespace Zomvara;

/// <summary>How the beats of one row differ in pitch.</summary>
public enum BeatSoundMode
{
    NoMods,
    HighPitchOnFirstBeat,
    CustomPitchForEachBeat,
}
