namespace Zomvara;

/// <summary>The language of the player's system.</summary>
public static class SystemLocale
{
    /// <summary>The first of the system's preferred languages that the game speaks, or English.</summary>
    public static SystemLanguage Language =>
        App.preferredLanguages.Select(FromTag).Append(SystemLanguage.English).First(static known => known != SystemLanguage.Unknown);

    /// <summary>Reads a language tag such as "de", "pt-BR" or "zh-Hant".</summary>
    internal static SystemLanguage FromTag(string tag)
    {
        var parts = tag.Split('-', '_');
        if (parts[0] == "zh")
            return parts.Length == 1 ? SystemLanguage.Chinese
                : parts.Any(p => p is "Hant" or "TW" or "HK" or "MO") ? SystemLanguage.ChineseTraditional
                : SystemLanguage.ChineseSimplified;
        return Array.Find(GameLanguage.All, entry => entry.tag == parts[0]) is { } found
            ? Enum.Parse<SystemLanguage>(found.name)
            : SystemLanguage.Unknown;
    }
}
