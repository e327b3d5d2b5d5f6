namespace Zomvara;

/// <summary>The browser of levels that players made.</summary>
public class scnCLS : scnBase
{
    public static new scnCLS? instance;

    /// <summary>The level that was asked for could not be read; the browser says so.</summary>
    public static bool errorLoadingLevel;

    /// <summary>What the browser knows the chosen level by.</summary>
    public static string? CurrentLevelHash;

    internal static void ResetStatics()
    {
        errorLoadingLevel = false;
        CurrentLevelHash = null;
    }
}
