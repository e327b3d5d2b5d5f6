namespace Zomvara;

/// <summary>The shape of the wave of a oneshot.</summary>
public enum OneshotPulseType
{
    Wave,
    Square,
    Heart,
    Triangle,
}
