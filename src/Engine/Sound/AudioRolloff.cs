namespace Zomvara.Engine;

/// <summary>How a placed sound gets softer between its two distances.</summary>
public enum AudioRolloff
{
    /// <summary>As in nature: half as loud at twice the shortest distance. Beyond the longest it gets no softer.</summary>
    Logarithmic,

    /// <summary>Evenly, down to silence at the longest distance.</summary>
    Linear,
}
