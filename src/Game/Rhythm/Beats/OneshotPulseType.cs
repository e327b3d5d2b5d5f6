namespace Zomvara;

/// <summary>The shapes of a oneshot cue.</summary>
public enum OneshotPulseType
{
    Wave,
    Square,
    Heart,
    Triangle,
}
