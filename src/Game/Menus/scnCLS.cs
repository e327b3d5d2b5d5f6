namespace Zomvara;

/// <summary>The browser of levels that players made.</summary>
public class scnCLS : scnBase
{
    public static new scnCLS? instance;

    /// <summary>What the link said with which the game was started. The browser follows it when it opens.</summary>
    public static string urlProtocolArg = "";

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        instance = null;
        urlProtocolArg = "";
    }

    public override PresencePlace presencePlace => PresencePlace.CustomLevelSelect;

    protected override bool hasSamuraiMode => false;
}
