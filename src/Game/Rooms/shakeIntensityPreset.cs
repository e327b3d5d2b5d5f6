namespace Zomvara;

/// <summary>How hard hits jolt a room.</summary>
public enum shakeIntensityPreset
{
    Dubstep,
    OneshotLarge,
}
