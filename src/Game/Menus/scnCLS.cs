namespace Zomvara;

/// <summary>The browser of levels that players made.</summary>
public class scnCLS : scnBase
{
    public static new scnCLS? instance;

    /// <summary>The hash by which the browser knows the chosen level.</summary>
    public static string? CurrentLevelHash;

    internal static void ResetStatics() => CurrentLevelHash = null;
}
