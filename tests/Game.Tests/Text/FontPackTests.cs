/*
 * Tests which font pack is chosen for a language or a string, and what applying it does to a text.
 * Speak sets the language and refreshes the pack, and the tests then look at the chosen pack or at
 * a text after ZVStringToUIText.Apply. Language and pixel setting are static and outlive a test,
 * so Dispose resets both.
 */
using Xunit;

namespace Zomvara.Game.Tests;

public class FontPackTests : IDisposable
{
    private readonly Headless game = Headless.Empty();

    // Only the start of a game drops the loaded files of the game before, and this test starts none.
    public FontPackTests() => PlayerPrefsJson.ClearAllFiles();

    public void Dispose()
    {
        Speak(SystemLanguage.English);
        Persistence.SetReducePixelFontUsage(false);
        game.Dispose();
    }

    /// <summary>
    /// The language has to be set first, since UpdateFontPack takes no argument and must find it
    /// there.
    /// </summary>
    private static void Speak(SystemLanguage language)
    {
        ZVString.language = language;
        ZVString.UpdateFontPack();
    }

    /// <summary>
    /// Polish, Cyrillic and Greek letters stay with the English pixel pack even when Korean is
    /// spoken. Kana leads to the Japanese pack, and Hangul beside kana to the Korean one. Chinese
    /// characters alone go by the spoken language: Traditional Chinese and Japanese keep their own
    /// packs, while Korean gets Simplified Chinese.
    /// </summary>
    [Theory]
    [InlineData("heart", SystemLanguage.English, SystemLanguage.English, true)]
    [InlineData("Zażółć, Привет, καλημέρα ♥", SystemLanguage.Korean, SystemLanguage.English, true)]
    [InlineData("ก is not drawn", SystemLanguage.English, SystemLanguage.English, false)]
    [InlineData("Doctor ドクター", SystemLanguage.English, SystemLanguage.Japanese, false)]
    [InlineData("의사 ドクター", SystemLanguage.Japanese, SystemLanguage.Korean, false)]
    [InlineData("醫院", SystemLanguage.ChineseTraditional, SystemLanguage.ChineseTraditional, false)]
    [InlineData("醫院", SystemLanguage.Japanese, SystemLanguage.Japanese, false)]
    [InlineData("醫院", SystemLanguage.Korean, SystemLanguage.ChineseSimplified, false)]
    public void A_text_gets_the_pack_that_can_write_it(string text, SystemLanguage spoken, SystemLanguage expected, bool pixels)
    {
        Speak(spoken);
        var pack = ZVString.GetAppropiateFontPackForString(text);
        Assert.Equal((expected, pixels), (pack.language, pack.usePixelFont));
    }

    [Fact]
    public void Players_can_do_without_pixel_letters()
    {
        Persistence.SetReducePixelFontUsage(true);
        Speak(SystemLanguage.English);
        Assert.False(ZVString.currentFontPack.usePixelFont);
        Assert.False(ZVString.GetAppropiateFontPackForString("heart").usePixelFont);
        // The setting changes what is chosen, not the pack itself.
        Assert.True(ZVConstants.data.latinFontPack.usePixelFont);
    }

    /// <summary>
    /// The sizes fit 20 + 4 * scale: .5 gives 22, and .375 gives 21.5, which goes up to the even
    /// 22. Pixel letters keep their size and spacing whatever the scale.
    /// </summary>
    [Theory]
    [InlineData(SystemLanguage.English, false, .5f, 20, 1.5f, true)]
    [InlineData(SystemLanguage.English, true, .5f, 22, 1, false)]
    [InlineData(SystemLanguage.Korean, false, .125f, 20, 1, false)] // 20.5 goes to the even number
    [InlineData(SystemLanguage.Korean, false, .375f, 22, 1, false)]
    public void Applying_the_language_changes_size_spacing_and_outline(
        SystemLanguage language,
        bool reduced,
        float scale,
        int size,
        float spacing,
        bool pixels
    )
    {
        Persistence.SetReducePixelFontUsage(reduced);
        Speak(language);
        var text = Text.Make(Canvas.Make("Canvas").transform, "Text", "Hi");
        text.fontSize = 20;
        text.lineSpacing = 1.5f;
        text.bestFit = true;
        var outline = text.gameObject.AddComponent<EightSidedOutline>();
        // Starts switched off, so that the check below can see Apply switch it on.
        outline.enabled = false;
        ZVStringToUIText.Apply(text, changeFontForLanguage: true, isStatusText: true, scale);
        Assert.Equal((size, spacing, pixels), (text.fontSize, text.lineSpacing, !text.font.dynamic));
        // Without pixel letters the outline is on, a twelfth of the size away: 22 / 12 is about
        // 1.83.
        Assert.Equal((!pixels, pixels ? 1 : size / 12f), (outline.enabled, outline.effectDistance));
        // The status text is dimmed only where the letters are not pixels.
        Assert.Equal(pixels ? "FFFFFF" : "CECECE", text.color.ToHex());
    }
}
