namespace Zomvara;

/// <summary>One pulse on a oneshot row's line.</summary>
public sealed class ZVWave : ZVBase
{
    public RowEntity ent = null!;
    public ZVWaveManager manager = null!;
    public BeatOneshot? assignedBeat;

    /// <summary>Held still by a freezeshot.</summary>
    public bool frozen;

    public void Flatten() => assignedBeat = null;
}
