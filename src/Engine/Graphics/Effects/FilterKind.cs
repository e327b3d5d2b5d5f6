using System.Numerics;

namespace Zomvara.Engine;

/// <summary>What a filter is called, where it stands in the chain, and the values at which it changes nothing.</summary>
internal sealed record FilterKind(string name, EffectOrder order, params FilterParameter[] parameters)
{
    /// <summary>Its line in the table.</summary>
    public int rank { get; init; }

    /// <summary>Whole turns of the wheel end where they began.</summary>
    public bool turns { get; init; }

    /// <summary>Parameters that are speeds, for x and y: the shader gets the way that they have gone, as "_Way".</summary>
    public string[] speeds { get; init; } = [];

    /// <summary>What is the same for a whole unit is worked out first, once a unit, with "_PerUnit" on; the shader then gets it as "_Units".</summary>
    public bool perUnit { get; init; }

    /// <summary>The parameter that tells by how many units the copy of the picture is blurred that the shader gets as "_Units".</summary>
    public string? softness { get; init; }

    public bool IsNeutral(Vector4 value, Vector4 neutral) => value == neutral || turns && value.X == MathF.Floor(value.X);
}

internal readonly record struct FilterParameter(string name, Vector4 neutral, bool changesAlone = true);
