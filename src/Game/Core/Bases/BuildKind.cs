namespace Zomvara;

/// <summary>The kind of this build.</summary>
public static class BuildKind
{
    /// <summary>Always false: this game doesn't run inside a game engine's editor, and code behind this switch never runs.</summary>
    public static readonly bool IsEditor = false;

    /// <summary>True for a debug build on a developer's computer.</summary>
#if DEBUG
    public static readonly bool IsDevelopment = true;
#else
    public static readonly bool IsDevelopment = false;
#endif
}
