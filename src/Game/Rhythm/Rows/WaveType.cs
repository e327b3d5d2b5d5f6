namespace Zomvara;

/// <summary>The shape of the wave line of a oneshot row.</summary>
public enum WaveType
{
    BoomAndRush,
    Ball,
    Spring,
    Spike,
    SpikeHuge,
    Single,
}
