namespace Zomvara;

// Devices, show floors, other programs.
public static partial class Persistence
{
    public static bool GetSwitchFlag() => generalPrefs.GetBool("switch", defaultValue: false);

    public static void SetSwitchFlag(bool value) => generalPrefs.Set("switch", value);

    public static bool GetCustomButtonFlag() => generalPrefs.GetBool("customButton", defaultValue: false);

    public static void SetCustomButtonFlag(bool value) => generalPrefs.Set("customButton", value);

    public static DiscordPresence GetDiscordPresence() => generalPrefs.GetEnum("discord_presence", DiscordPresence.Full);

    public static void SetDiscordPresence(DiscordPresence value) => generalPrefs.Set("discord_presence", value);

    public static bool GetOBSFirstDetected() => generalPrefs.GetBool("obs_first_detected", defaultValue: false);

    public static void SetOBSFirstDetected(bool value) => SetAndSave("obs_first_detected", value);

    public static int GetLastAnalyticsUpdate() => generalPrefs.GetInt("last_analytics_update", 0);

    public static void SetLastAnalyticsUpdate(int value) => generalPrefs.Set("last_analytics_update", value);

    public static bool GetHighQuality() => generalPrefs.GetBool("high_quality", defaultValue: true);

    public static void SetHighQuality(bool value) => generalPrefs.Set("high_quality", value);
}
