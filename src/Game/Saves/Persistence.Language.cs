namespace Zomvara;

// Languages, and settings for translators.
public static partial class Persistence
{
    private const string PasswordKey = "localizationPassword";

    private static string? passwordOfThisRun;

    /// <summary>No <see cref="Setting"/>, because the system's language is known only once there is a window.</summary>
    public static SystemLanguage GetLanguage() => generalPrefs.GetEnum("language", SystemLocale.Language);

    public static void SetLanguage(SystemLanguage value) => generalPrefs.Set("language", value);

    public static SystemLanguage GetVoiceLanguage() => generalPrefs.GetEnum("voiceLanguage", GetLanguage());

    public static void SetVoiceLanguage(SystemLanguage value) => generalPrefs.Set("voiceLanguage", value);

    /// <summary>
    /// The password for fetching texts, from the desktop's keyring. Without a keyring it lasts for this run. An old settings file may still
    /// hold it as plain text.
    /// </summary>
    public static string GetLocalizationPassword()
    {
        passwordOfThisRun ??= SecretStore.Find(PasswordKey);
        return passwordOfThisRun ?? generalPrefs.GetString(PasswordKey, "") ?? "";
    }

    public static void SetLocalizationPassword(string value)
    {
        passwordOfThisRun = value;
        SecretStore.Keep(PasswordKey, value);
        // An older version may have left a copy in plain text.
        generalPrefs.Remove(PasswordKey);
        Tabulo.Reader.localizationPassword = value;
    }

    public static string GetCustomDialogueFolder() => generalPrefs.GetString("customDialoguesFolder", "") ?? "";

    public static void SetCustomDialogueFolder(string value) => generalPrefs.Set("customDialoguesFolder", value);
}
