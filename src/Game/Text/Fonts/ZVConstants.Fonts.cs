namespace Zomvara;

// The font packs, by language
public sealed partial class ZVConstants
{
    public FontPack latinFontPack = FontPack.Latin();
    public FontPack arabicFontPack = FontPack.FromSystem(SystemLanguage.Arabic, 'ع', "ar");
    public FontPack japaneseFontPack = FontPack.FromSystem(SystemLanguage.Japanese, 'か', "ja");
    public FontPack koreanFontPack = FontPack.FromSystem(SystemLanguage.Korean, '한', "ko");
    public FontPack chineseSimpFontPack = FontPack.FromSystem(SystemLanguage.ChineseSimplified, '汉', "zh-Hans");
    public FontPack chineseTradFontPack = FontPack.FromSystem(SystemLanguage.ChineseTraditional, '漢', "zh-Hant");
}
