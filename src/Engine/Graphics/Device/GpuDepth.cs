namespace Zomvara.Engine;

/// <summary>The depth and stencil buffer of a render texture.</summary>
internal sealed class GpuDepth(uint id)
{
    public uint Id { get; } = id;

    /// <summary>True when the depths are out of date and must be cleared before the next depth test.</summary>
    public bool IsOld { get; set; } = true;
}
