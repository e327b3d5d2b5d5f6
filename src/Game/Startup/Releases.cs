namespace Zomvara;

/// <summary>The version of this build.</summary>
public static class Releases
{
    /// <summary>Every save file contains this number. It decides which changes an older file still needs.</summary>
    public const int releaseNumber = 42;

    public static string buildDate = "not-set";
    public static string buildCommit = "not-set";

    internal static void ResetStatics() => buildDate = buildCommit = "not-set";
}
