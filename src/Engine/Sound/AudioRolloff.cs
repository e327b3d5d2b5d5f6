namespace Zomvara.Engine;

/// <summary>How the volume of a source with a position falls between its minimum and maximum distance.</summary>
public enum AudioRolloff
{
    /// <summary>As in nature: half as loud at twice the minimum distance. Beyond the maximum distance, the volume stays the same.</summary>
    Logarithmic,

    /// <summary>Evenly, down to silence at the maximum distance.</summary>
    Linear,
}
