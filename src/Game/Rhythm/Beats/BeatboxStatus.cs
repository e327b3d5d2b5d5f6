namespace Zomvara;

/// <summary>What a beat with held pulses does on one of its boxes.</summary>
public enum BeatboxStatus
{
    Pulsed,
    Rolling,
    Flat,
}
