namespace Zomvara;

/// <summary>One pulse on a oneshot row's line.</summary>
public sealed class ZVWave : ZVBase
{
    public RowEntity ent = null!;
    public ZVWaveManager manager = null!;
    public BeatOneshot? assignedBeat;

    /// <summary>Held still by a freezeshot.</summary>
    public bool frozen;

    /// <summary>A place on the line, and how far (0 to 1) the pulse is drawn there instead of at its own.</summary>
    public float positionOverride, positionOverrideLerp;

    public void Flatten() => assignedBeat = null;
}
