namespace Zomvara.Engine;

/// <summary>The depths and the stencil that belong to a target's picture.</summary>
internal sealed class GpuDepth(uint id)
{
    public uint Id { get; } = id;

    /// <summary>The depths in it count no longer: whoever tests depths next clears them first.</summary>
    public bool IsOld { get; set; } = true;
}
