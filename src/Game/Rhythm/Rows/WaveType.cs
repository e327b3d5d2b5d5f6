namespace Zomvara;

/// <summary>The looks of a oneshot row's wave line.</summary>
public enum WaveType
{
    BoomAndRush,
    Ball,
    Spring,
    Spike,
    SpikeHuge,
    Single,
}
