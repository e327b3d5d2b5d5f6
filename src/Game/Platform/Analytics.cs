namespace Zomvara;

/// <summary>Reports which branch of the store is played. This build has no service that takes reports, and nothing calls it.</summary>
public static class Analytics
{
    /// <summary>Sends a report. It is not set in this build.</summary>
    public static Action<string, Dictionary<string, string>>? Send;

    internal static void ResetStatics() => Send = null;

    /// <summary>Reports the branch, at most once a day.</summary>
    public static void UploadBranchInfo()
    {
        var today = DateTime.Now.DayOfYear;
        if (today == Persistence.GetLastAnalyticsUpdate())
            return;
        Persistence.SetLastAnalyticsUpdate(today);
        var branch = SteamIntegration.initialized ? SteamIntegration.GetCurrentBetaName(20) : "unknown";
        if (!string.IsNullOrEmpty(branch))
            Send?.Invoke("VersionInfo", new() { ["branch"] = branch });
    }
}
