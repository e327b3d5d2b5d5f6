namespace Zomvara.RozezoZideruzedori;

/// <summary>What is heard of one side of the barbell.</summary>
public enum WeightSound
{
    Lift,

    /// <summary>Takes turns with <see cref="Lift"/>.</summary>
    AltLift,
    Wobble,
    Drop,
}
