using Zomvara;

namespace Tabulo;

/// <summary>The texts of the language that is spoken now, and those of the others on demand.</summary>
public static class Localization
{
    public const LangCode DefaultLanguage = LangCode.English;
    public const LangSection DefaultSection = LangSection.Translations;

    /// <summary>In the order in which menus offer them.</summary>
    public static readonly List<SystemLanguage> AvailableLanguages = [];

    /// <summary>Offered on the store's test branch alone.</summary>
    public static readonly SystemLanguage[] AlphaOnlyLanguages = [];

    /// <summary>Another language was loaded.</summary>
    public static event Action OnLanguageChanged = () => { };

    public static LocalizationClient Client { get; private set; } = new();
    public static LangCode CurrentLanguage => Client.langCode;

    static Localization() => ResetStatics();

    internal static void ResetStatics()
    {
        AvailableLanguages.Clear();
        AvailableLanguages.AddRange([
            SystemLanguage.English,
            SystemLanguage.Spanish,
            SystemLanguage.Portuguese,
            SystemLanguage.ChineseSimplified,
            SystemLanguage.ChineseTraditional,
            SystemLanguage.Korean,
            SystemLanguage.Polish,
            SystemLanguage.Japanese,
            SystemLanguage.German,
            SystemLanguage.French,
        ]);
        Client = new LocalizationClient();
        OnLanguageChanged = () => { };
    }

    public static void SetLanguage(LangCode code)
    {
        Client.Load(code);
        OnLanguageChanged();
    }

    public static bool ExistsLocalizedString(string token) => Client.Table(DefaultSection)?.ContainsKey(token) == true;

    public static string GetLocalizedString(string token) => GetLocalizedString(token, DefaultSection, CurrentLanguage);

    public static string GetLocalizedString(string token, LangSection section) => GetLocalizedString(token, section, CurrentLanguage);

    public static string GetLocalizedString(string token, LangSection section, LangCode code) => Client.Find(token, section, code);

    public static IReadOnlyDictionary<string, string> GetFullSectionLocalization(LangSection section = DefaultSection) =>
        Client.Table(section) ?? [];
}
