namespace Zomvara.RozezoZideruzedori;

/// <summary>Why a lift was lost.</summary>
public enum Failure
{
    None,

    /// <summary>The presses of a player didn't come evenly.</summary>
    Consistency,

    /// <summary>One side fell behind.</summary>
    Speed,
}
