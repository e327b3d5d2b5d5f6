/*
 * Holds a font pack for each script the game writes. The Latin pack has its own factory, while the
 * others are requested from the system with a language, a string in its script and the same tag
 * that GameLanguage uses.
 */
namespace Zomvara;

// The font packs, by language
public sealed partial class ZVConstants
{
    public FontPack latinFontPack = FontPack.Latin();
    public FontPack arabicFontPack = FontPack.FromSystem(SystemLanguage.Arabic, "عربي", "ar");
    public FontPack japaneseFontPack = FontPack.FromSystem(SystemLanguage.Japanese, "かナ病院", "ja");
    public FontPack koreanFontPack = FontPack.FromSystem(SystemLanguage.Korean, "한글읽었요", "ko");
    public FontPack chineseSimpFontPack = FontPack.FromSystem(SystemLanguage.ChineseSimplified, "汉语这医", "zh-Hans");
    public FontPack chineseTradFontPack = FontPack.FromSystem(SystemLanguage.ChineseTraditional, "漢語這醫", "zh-Hant");
}
