/*
 * Chooses fonts in two ways: by the current language, or by the characters of a given text. The
 * pack of the language is worked out on the first read and kept in a static field until
 * UpdateFontPack empties it. The pack of a text is looked up anew on each call, and the language
 * matters there only for Chinese characters without kana or Hangul.
 */
namespace Zomvara;

// The fonts for the current language, and for the script of any text.
public static partial class ZVString
{
    /// <summary>
    /// It also holds the player's setting for pixel fonts, so a change of that setting shows only
    /// after UpdateFontPack.
    /// </summary>
    private static FontPack? pack;

    /// <summary>A copy of the current language's pack.</summary>
    public static FontPack currentFontPack => pack ??= PackOfLanguage();

    public static Font currentLanguageFont => currentFontPack.font;
    public static Font currentLanguageFontAsset => currentFontPack.fontAsset;

    public static void UpdateFontPack() => pack = null;

    /// <summary>The font pack with the characters of a text.</summary>
    public static FontPack GetAppropiateFontPackForString(string s)
    {
        if (StringHasKoreanCharacters(s))
            return ZVConstants.data.koreanFontPack;
        // Japanese mixes kana with Chinese characters, so kana are looked for first. Otherwise
        // "日本の" would get a Chinese pack.
        if (StringHasJapaneseCharacters(s))
            return ZVConstants.data.japaneseFontPack;
        // Chinese characters alone don't tell the language: "日本" gets the Japanese pack in a
        // Japanese game, and the simplified Chinese one in an English game.
        if (StringHasChineseCharacters(s))
            return language switch
            {
                SystemLanguage.Japanese => ZVConstants.data.japaneseFontPack,
                SystemLanguage.ChineseTraditional => ZVConstants.data.chineseTradFontPack,
                _ => ZVConstants.data.chineseSimpFontPack,
            };
        // An empty text ends here too, as do letters of scripts that aren't checked above.
        return ZVConstants.data.latinFontPack with { usePixelFont = !Persistence.GetReducePixelFontUsage() && LatinPixelFontSupports(s) };
    }

    public static Font GetAppropiateFontForString(string s) => GetAppropiateFontPackForString(s).font;

    public static Font GetAppropiateFontAssetForString(string s) => GetAppropiateFontPackForString(s).fontAsset;

    public static Font GetAppropiateFlashFontForString(string s) => GetAppropiateFontPackForString(s).flashFont.font;

    public static bool LatinPixelFontSupports(string s) => ZVConstants.data.latinFontPack.pixelFont.font.Supports(s);

    public static bool LatinPixelFontSupports(char c) =>
        char.IsWhiteSpace(c) || ZVConstants.data.latinFontPack.pixelFont.font.HasCharacter(c);

    /// <summary>
    /// The code of the language is the index, so GameLanguage.All must keep the order of LangCode.
    /// </summary>
    private static FontPack PackOfLanguage() =>
        GameLanguage.All[(int)CodeOf(language)].fonts switch
        {
            LanguageFonts.Arabic => ZVConstants.data.arabicFontPack,
            LanguageFonts.Japanese => ZVConstants.data.japaneseFontPack,
            LanguageFonts.Korean => ZVConstants.data.koreanFontPack,
            LanguageFonts.ChineseSimplified => ZVConstants.data.chineseSimpFontPack,
            LanguageFonts.ChineseTraditional => ZVConstants.data.chineseTradFontPack,
            _ => ZVConstants.data.latinFontPack with { usePixelFont = !Persistence.GetReducePixelFontUsage() },
        };
}
