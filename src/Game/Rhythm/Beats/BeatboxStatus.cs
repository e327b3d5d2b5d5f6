namespace Zomvara;

/// <summary>What happens on a box while pulses are held.</summary>
public enum BeatboxStatus
{
    Pulsed,
    Rolling,
    Flat,
}
