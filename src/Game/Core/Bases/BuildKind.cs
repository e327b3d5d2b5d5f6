namespace Zomvara;

/// <summary>What this build is. The game has no editor of its own around it, so what only runs there never does.</summary>
public static class BuildKind
{
    public static readonly bool IsEditor = false;

    /// <summary>Built without optimisation, on a developer's computer.</summary>
#if DEBUG
    public static readonly bool IsDevelopment = true;
#else
    public static readonly bool IsDevelopment = false;
#endif
}
