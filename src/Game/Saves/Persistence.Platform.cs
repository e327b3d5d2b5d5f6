/*
 * Declares settings as static Setting objects, each built from a text name and a default, with a
 * getter and setter that pass straight through to the object's value. The fields are public too,
 * so code can hold the Setting itself instead of calling the pair. No slot is involved in any of
 * these calls.
 */
namespace Zomvara;

// Devices, show floors, other programs.
public static partial class Persistence
{
    public static readonly Setting<bool> switchFlag = Setting.Switch("switch", false);

    public static bool GetSwitchFlag() => switchFlag.value;

    public static void SetSwitchFlag(bool value) => switchFlag.value = value;

    public static readonly Setting<bool> customButtonFlag = Setting.Switch("customButton", false);

    public static bool GetCustomButtonFlag() => customButtonFlag.value;

    public static void SetCustomButtonFlag(bool value) => customButtonFlag.value = value;

    public static readonly Setting<DiscordPresence> discordPresence = Setting.Choice("discord_presence", DiscordPresence.Full);

    public static DiscordPresence GetDiscordPresence() => discordPresence.value;

    public static void SetDiscordPresence(DiscordPresence value) => discordPresence.value = value;

    /// <summary>
    /// Passes savesAtOnce, which the other settings declared beside it leave at its default, so
    /// keep that argument when changing this declaration.
    /// </summary>
    public static readonly Setting<bool> obsFirstDetected = Setting.Switch("obs_first_detected", false, savesAtOnce: true);

    public static bool GetOBSFirstDetected() => obsFirstDetected.value;

    public static void SetOBSFirstDetected(bool value) => obsFirstDetected.value = value;

    /// <summary>
    /// Starts at 0, so a reader cannot tell a stored 0 from a number that was never set.
    /// </summary>
    public static readonly Setting<int> lastAnalyticsUpdate = Setting.Number("last_analytics_update", 0);

    public static int GetLastAnalyticsUpdate() => lastAnalyticsUpdate.value;

    public static void SetLastAnalyticsUpdate(int value) => lastAnalyticsUpdate.value = value;

    public static readonly Setting<bool> highQuality = Setting.Switch("high_quality", true);

    public static bool GetHighQuality() => highQuality.value;

    public static void SetHighQuality(bool value) => highQuality.value = value;
}
