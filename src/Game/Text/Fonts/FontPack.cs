namespace Zomvara;

/// <summary>The fonts of one language. A struct, so that code can change the flags of a copy.</summary>
public struct FontPack
{
    public SystemLanguage language;
    public bool usePixelFont;
    public FontData vectorFont;
    public FontData pixelFont;
    public FontData flashFont;

    public readonly Font vectorFontAsset => vectorFont.font;
    public readonly Font pixelFontAsset => pixelFont.font;
    public readonly Font flashFontAsset => flashFont.font;
    public readonly Font font => usePixelFont ? pixelFont.font : vectorFont.font;
    public readonly Font fontAsset => font;

    public readonly bool isCJK =>
        language
            is SystemLanguage.Chinese
                or SystemLanguage.ChineseSimplified
                or SystemLanguage.ChineseTraditional
                or SystemLanguage.Japanese
                or SystemLanguage.Korean;

    /// <summary>The pack for languages that the game's own fonts cover.</summary>
    public static FontPack Latin() =>
        new()
        {
            language = SystemLanguage.English,
            usePixelFont = true,
            pixelFont = new FontData(() => Fonts.Plain),
            vectorFont = new FontData(() => Fonts.Vector),
            flashFont = new FontData(() => Fonts.Bold),
        };

    /// <summary>
    /// The pack for a script that needs a font of the player's system. The font is found by some of its letters and the language's code.
    /// </summary>
    public static FontPack FromSystem(SystemLanguage language, string samples, string code)
    {
        var data = new FontData(() =>
        {
            var found = VectorFont.SystemFor(samples, code);
            if (found is null)
                Log.Info($"No font of this system has the letters of {language}");
            return found ?? Fonts.Vector;
        });
        return new FontPack
        {
            language = language,
            pixelFont = data,
            vectorFont = data,
            flashFont = data,
        };
    }
}
