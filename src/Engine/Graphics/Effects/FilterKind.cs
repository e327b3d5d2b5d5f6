using System.Numerics;

namespace Zomvara.Engine;

/// <summary>The name of a filter, its place in the chain of effects, and its parameters with their neutral values.</summary>
internal sealed record FilterKind(string name, EffectOrder order, params FilterParameter[] parameters)
{
    /// <summary>The index of its row in <see cref="Filters"/>.</summary>
    public int rank { get; init; }

    /// <summary>True if all whole numbers are neutral values, as for a rotation in turns.</summary>
    public bool turns { get; init; }

    /// <summary>The parameters that are speeds in x and y. The shader gets the distances covered so far, as "_Way".</summary>
    public string[] speeds { get; init; } = [];

    /// <summary>
    /// True if the shader first runs once for each unit, with "_PerUnit" on. It then gets that result as the texture "_Units".
    /// </summary>
    public bool perUnit { get; init; }

    /// <summary>
    /// The parameter that is a blur radius in units. The shader gets a copy of the source with this blur, as the texture "_Units".
    /// </summary>
    public string? softness { get; init; }

    /// <summary>The part of the image that the filter reads with these values. Usually it is the whole.</summary>
    public Func<Material, Rect>? readPart { get; init; }

    public bool IsNeutral(Vector4 value, Vector4 neutral) => value == neutral || turns && value.X == MathF.Floor(value.X);
}

internal readonly record struct FilterParameter(string name, Vector4 neutral, bool changesAlone = true);
