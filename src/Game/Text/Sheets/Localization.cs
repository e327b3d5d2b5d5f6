/*
 * Serves texts through one LocalizationClient, which holds the merged table of a single language.
 * SetLanguage fills that table first and raises OnLanguageChanged afterwards, so handlers already
 * read the new texts. The lookups end in Client.Find, which takes the current language from the
 * table and reads another one from its section again at each call. Before the first SetLanguage
 * there is no table, so lookups in the current language find nothing.
 */
using Zomvara;

namespace Tabulo;

/// <summary>The texts of the current language, and those of other languages on demand.</summary>
public static class Localization
{
    public const LangCode DefaultLanguage = LangCode.English;
    public const LangSection DefaultSection = LangSection.Translations;

    /// <summary>The languages in the order of the menus.</summary>
    public static readonly List<SystemLanguage> AvailableLanguages = [];

    /// <summary>Languages that only the store's test branch offers.</summary>
    public static readonly SystemLanguage[] AlphaOnlyLanguages = [];

    /// <summary>Raised after a language was loaded.</summary>
    public static event Action OnLanguageChanged = () => { };

    public static LocalizationClient Client { get; private set; } = new();
    public static LangCode CurrentLanguage => Client.langCode;

    static Localization() => ResetStatics();

    internal static void ResetStatics()
    {
        // The list object stays the same and is refilled. Entries with a place of 0 or less are
        // left out, and a name that is no SystemLanguage makes Enum.Parse throw.
        AvailableLanguages.Clear();
        AvailableLanguages.AddRange(
            GameLanguage
                .All.Where(static entry => entry.place > 0)
                .OrderBy(static entry => entry.place)
                .Select(static entry => Enum.Parse<SystemLanguage>(entry.name))
        );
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

    /// <summary>
    /// After a load only DefaultSection has a table, so another section gives an empty dictionary,
    /// not null.
    /// </summary>
    public static IReadOnlyDictionary<string, string> GetFullSectionLocalization(LangSection section = DefaultSection) =>
        Client.Table(section) ?? [];
}
