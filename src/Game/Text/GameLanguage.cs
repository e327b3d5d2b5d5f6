namespace Zomvara;

/// <summary>The fonts that a language needs. All but the Latin ones come from the player's system.</summary>
internal enum LanguageFonts
{
    Latin,
    Arabic,
    Japanese,
    Korean,
    ChineseSimplified,
    ChineseTraditional,
}

/// <summary>A language in which the game has texts. The builder of the content compiles this table too.</summary>
/// <param name="name">As in SystemLanguage and LangCode. Its files and folders in the content are called the same.</param>
/// <param name="place">Its place in the menus, from 1 on. Players can't choose a language without one.</param>
/// <param name="tag">How a system's language tag begins that means it: "pt" is "pt-BR" too.</param>
internal sealed record GameLanguage(string name, int place, string tag, LanguageFonts fonts = LanguageFonts.Latin)
{
    /// <summary>
    /// In the order of LangCode, in which the built texts have them. The first one is the source, and stands in for what another one lacks.
    /// </summary>
    public static readonly GameLanguage[] All =
    [
        new("English", 1, "en"),
        new("ChineseSimplified", 4, "zh-Hans", LanguageFonts.ChineseSimplified),
        new("ChineseTraditional", 5, "zh-Hant", LanguageFonts.ChineseTraditional),
        new("Spanish", 2, "es"),
        new("Korean", 6, "ko", LanguageFonts.Korean),
        new("Portuguese", 3, "pt"),
        new("Polish", 7, "pl"),
        new("Japanese", 8, "ja", LanguageFonts.Japanese),
        new("French", 10, "fr"),
        new("German", 9, "de"),
        new("Arabic", 0, "ar", LanguageFonts.Arabic),
    ];
}
