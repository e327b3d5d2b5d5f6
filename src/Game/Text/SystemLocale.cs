namespace Zomvara;

/// <summary>The language of the player's system.</summary>
public static class SystemLocale
{
    private static readonly Dictionary<string, SystemLanguage> languages = new()
    {
        ["ar"] = SystemLanguage.Arabic,
        ["de"] = SystemLanguage.German,
        ["en"] = SystemLanguage.English,
        ["es"] = SystemLanguage.Spanish,
        ["fr"] = SystemLanguage.French,
        ["ja"] = SystemLanguage.Japanese,
        ["ko"] = SystemLanguage.Korean,
        ["pl"] = SystemLanguage.Polish,
        ["pt"] = SystemLanguage.Portuguese,
        ["ru"] = SystemLanguage.Russian,
        ["zh"] = SystemLanguage.Chinese,
    };

    /// <summary>The first of the system's preferred languages, or English if it names none.</summary>
    public static SystemLanguage Language =>
        App.preferredLanguages.Count == 0 ? SystemLanguage.English : FromTag(App.preferredLanguages[0]);

    /// <summary>Reads a language tag such as "de", "pt-BR" or "zh-Hant".</summary>
    internal static SystemLanguage FromTag(string tag)
    {
        var parts = tag.Split('-', '_');
        if (parts[0] == "zh" && parts.Length > 1)
            return parts.Any(p => p is "Hant" or "TW" or "HK" or "MO")
                ? SystemLanguage.ChineseTraditional
                : SystemLanguage.ChineseSimplified;
        return languages.GetValueOrDefault(parts[0], SystemLanguage.Unknown);
    }
}
