namespace Zomvara;

/// <summary>Which build this is.</summary>
public static class Releases
{
    /// <summary>Written into every save file; migrations go by it.</summary>
    public const int releaseNumber = 42;

    public static string buildDate = "not-set";
    public static string buildCommit = "not-set";

    internal static void ResetStatics() => buildDate = buildCommit = "not-set";
}
