namespace Zomvara;

/// <summary>Reports from which branch of the store players come. There is no service to report to in this build, and nothing calls it.</summary>
public static class Analytics
{
    /// <summary>Where reports go; none is set.</summary>
    public static Action<string, Dictionary<string, string>>? Send;

    internal static void ResetStatics() => Send = null;

    /// <summary>At most once a day.</summary>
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
