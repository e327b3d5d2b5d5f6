namespace Zomvara;

/// <summary>What this build is.</summary>
public static class BuildKind
{
    /// <summary>Built without optimisation, on a developer's computer.</summary>
#if DEBUG
    public static readonly bool IsDevelopment = true;
#else
    public static readonly bool IsDevelopment = false;
#endif
}
