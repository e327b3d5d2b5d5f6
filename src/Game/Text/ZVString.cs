/*
 * Looks up texts by key for the language that Setup has chosen from the saved settings. Most
 * lookups call Setup first, which returns at once when it has already run; ChangeLanguage saves
 * the new choice, clears that mark and runs it again. Get goes through GetWithCheck, which lets
 * TryFind prefer a text for the device over the plain one, and then turns palette tags into
 * colours. Voices have a language of their own, which is either English or Chinese.
 */
using System.Globalization;
using Tabulo;

namespace Zomvara;

/// <summary>Texts in the player's language, by dotted key. A missing text shows its key, so that it gets noticed.</summary>
public static partial class ZVString
{
    public const string SamuraiModeText = "Samurai.";
    public const string MobileKeySuffix = ".mobile";
    public const string NintendoSwitchKeySuffix = ".nx";
    public const string XboxKeySuffix = ".xbox";
    public const string WindowsKeySuffix = ".mswin";
    public const string MacKeySuffix = ".macos";
    public const string LinuxKeySuffix = ".linux";
    public const string SteamDeckKeySuffix = ".steamdeck";
    public const string GamepadKeySuffix = ".gamepad";
    public const string DivekickKeySuffix = ".divekick";
    public const string BoothButtonKeySuffix = ".boothButton";
    public const string paletteTagToken = "[pal=";

    public const SystemLanguage fallbackVoiceLanguage = SystemLanguage.English;
    private const string AlphaBranch = "alpha";
    public static readonly SystemLanguage[] AvailableVoiceLanguages = [SystemLanguage.English, SystemLanguage.Chinese];

    /// <summary>
    /// Suffixes of keys with a text for one device or system. The first one that fits and exists wins over the plain key.
    /// </summary>
    private static readonly (string Suffix, Func<bool> Fits)[] variants =
    [
        (MobileKeySuffix, () => scnBase.isMobile),
        (NintendoSwitchKeySuffix, () => scnBase.isSwitch),
        (XboxKeySuffix, () => scnBase.isXbox),
        (WindowsKeySuffix, () => scnBase.isWindows),
        (MacKeySuffix, () => scnBase.isMac),
        (LinuxKeySuffix, () => scnBase.isLinux),
        (SteamDeckKeySuffix, () => DebugSettings.instance.RunningOnSteamDeck),
        (GamepadKeySuffix, () => scnBase.isGamepad),
        (DivekickKeySuffix, () => scnBase.isCustomButton && scnBase.isDivekick),
        (BoothButtonKeySuffix, () => scnBase.isCustomButton),
    ];

    private static readonly SystemLanguage[] allChinese =
    [
        SystemLanguage.Chinese,
        SystemLanguage.ChineseSimplified,
        SystemLanguage.ChineseTraditional,
    ];

    /// <summary>The documents that developers can fetch.</summary>
    public enum LocalizationSheet
    {
        Strings,
        Dialogues,
    }

    /// <summary>
    /// Setup sets it together with the loaded texts and the fonts. Assigning it alone changes
    /// neither, so use ChangeLanguage.
    /// </summary>
    public static SystemLanguage language = SystemLanguage.English;

    /// <summary>The language of voices: English or Chinese.</summary>
    public static SystemLanguage voiceLanguage = SystemLanguage.English;
    /// <summary>
    /// Only Get heeds it. GetWithCheck and GetVoice still give the real texts.
    /// </summary>
    public static bool samuraiMode;
    private static bool initialized;

    public static IReadOnlyList<SystemLanguage> AvailableLanguages => Localization.AvailableLanguages;

    /// <summary>
    /// The first entry counts, so the list must not be empty and its order matters. Setup only
    /// appends to it.
    /// </summary>
    public static SystemLanguage fallbackLanguage => Localization.AvailableLanguages[0];

    public static bool isChinese => allChinese.Contains(language);
    public static bool isKorean => language == SystemLanguage.Korean;
    public static bool isJapanese => language == SystemLanguage.Japanese;
    public static bool isCJK => isChinese || isKorean || isJapanese;

    /// <summary>What stands between a name and its value. French has a blank on both sides, and the first one keeps the line together.</summary>
    public static string colon =>
        language switch
        {
            SystemLanguage.French => "\u00A0: ",
            _ => isCJK ? "：" : ": ",
        };

    /// <summary>What stands between two sentences: Chinese and Japanese write no blank there.</summary>
    public static string sentenceGap => isChinese || isJapanese ? "" : " ";

    /// <summary>A sentence as it is written after a colon: with a small letter, but for German. It must not begin with a name.</summary>
    public static string AfterColon(string sentence) =>
        language == SystemLanguage.German ? sentence : char.ToLowerInvariant(sentence[0]) + sentence[1..];

    /// <summary>
    /// For example "_German", or nothing for the fallback language.
    /// </summary>
    public static string languageSuffix => language == fallbackLanguage ? "" : "_" + language;

    internal static void ResetStatics()
    {
        language = voiceLanguage = SystemLanguage.English;
        samuraiMode = initialized = false;
        UpdateFontPack();
    }

    /// <summary>Chooses the languages and loads their texts, once.</summary>
    public static void Setup()
    {
        if (initialized)
            return;
        Reader.externalDialoguesDataPath = Path.Combine(Persistence.DataPath, "Dialogues");
        Reader.externalLocalizationDataPath = Path.Combine(Persistence.DataPath, "Localization");
        // Setup runs again after each change of language, and Except keeps it from adding the same
        // languages twice. This must come before the check whether the wanted language is
        // available.
        if (GC.steamBranchName == AlphaBranch)
            Localization.AvailableLanguages.AddRange(Localization.AlphaOnlyLanguages.Except(Localization.AvailableLanguages));

        var wanted = ZVC.data.forceLanguage && BuildKind.IsEditor ? ZVC.data.forcedLanguage : Persistence.GetLanguage();
        // Plain Chinese doesn't name a script. It becomes simplified Chinese before the list of
        // available languages is searched.
        if (wanted == SystemLanguage.Chinese)
            wanted = SystemLanguage.ChineseSimplified;
        voiceLanguage = GetFallbackVoiceLanguage(Persistence.GetVoiceLanguage());
        language = Localization.AvailableLanguages.Contains(wanted) ? wanted : fallbackLanguage;
        Localization.SetLanguage(CodeOf(language));
        // The kept pack may belong to the former language, and the font is read just below.
        UpdateFontPack();
        if (GameLanguage.All[(int)CodeOf(language)].fonts != LanguageFonts.Latin)
            Fonts.PreferForMissingLetters(currentLanguageFont);
        // Set last, so that the next call tries again if a step above throws.
        initialized = true;
    }

    public static string Get(string key)
    {
        // Returns before Setup, so this mode needs no loaded texts.
        if (samuraiMode)
            return SamuraiModeText;
        var text = GetWithCheck(key, out var exists);
        if (exists)
            return text;
        Log.Warning("no key: " + key);
        return "no key: " + key;
    }

    /// <summary>
    /// Does not log a missing text, so callers can probe for keys. A cell marked as empty is found
    /// but counts as missing; its marker is still returned. A key that isn't found gives an empty
    /// text.
    /// </summary>
    public static string GetWithCheck(string key, out bool exists)
    {
        Setup();
        exists = TryFind(key, out var text) && text != Reader.EmptyCell;
        return WithPaletteColors(text);
    }

    /// <summary>
    /// The separator is a text with a key too. Three keys give three texts with two separators
    /// between them.
    /// </summary>
    public static string GetJoined(string separatorKey, params string[] keys) => string.Join(Get(separatorKey), keys.Select(Get));

    /// <summary>
    /// The key is made of the names in the code, such as "enum.LocalizationSheet.Strings". Renaming
    /// the type or a value therefore changes the key.
    /// </summary>
    public static string GetEnumValue<T>(T value)
        where T : struct, Enum => Get($"enum.{typeof(T).Name}.{value}");

    /// <summary>A text in the language of the voices.</summary>
    public static string GetVoice(string key)
    {
        Setup();
        // Chinese voices need the simplified Chinese texts even if the screen shows another
        // language. Other voices use the language that is loaded.
        var code = voiceLanguage == SystemLanguage.Chinese ? LangCode.ChineseSimplified : Localization.CurrentLanguage;
        return code == Localization.CurrentLanguage
            ? Localization.GetLocalizedString(key)
            : Localization.GetLocalizedString(key, LangSection.Levels, code);
    }

    /// <summary>Loads another language. Texts on the screen don't change until they are set again.</summary>
    public static void ChangeLanguage(SystemLanguage language, bool setLanguageForVoice)
    {
        // A forced language would win over the saved one when Setup runs again in the editor.
        ZVC.data.forceLanguage = false;
        // Setup reads the language from the saved settings, so it must be saved before that call.
        Persistence.SetLanguage(language);
        if (setLanguageForVoice)
            Persistence.SetVoiceLanguage(GetFallbackVoiceLanguage(language));
        initialized = false;
        Setup();
    }

    public static void ChangeVoiceLanguage(SystemLanguage language)
    {
        // English and Chinese are taken as they are. ChineseSimplified becomes Chinese, and German
        // becomes English. Unlike ChangeLanguage, this loads nothing.
        voiceLanguage = AvailableVoiceLanguages.Contains(language) ? language : GetFallbackVoiceLanguage(language);
        Persistence.SetVoiceLanguage(voiceLanguage);
    }

    public static SystemLanguage GetFallbackVoiceLanguage(SystemLanguage language) =>
        allChinese.Contains(language) ? SystemLanguage.Chinese : fallbackVoiceLanguage;

    /// <summary>The name of a language in that language.</summary>
    public static string GetNativeLanguageName(SystemLanguage language)
    {
        const string Key = "pauseMenu.myLanguage";
        Setup();
        var code = CodeOf(language);
        if (code == Localization.CurrentLanguage)
            return Localization.GetLocalizedString(Key);
        // The texts of another language are searched section by section, in the order of the enum.
        // A result equal to the key means that the section lacks it.
        foreach (var section in Enum.GetValues<LangSection>())
            if (Localization.GetLocalizedString(Key, section, code) is var name && name != Key)
                return name;
        return Key;
    }

    /// <summary>Fetches newer texts or dialogues, for developers. Page -1 fetches all pages.</summary>
    public static void FetchLocalization(LocalizationSheet sheet, int page)
    {
        Setup();
        var name = sheet == LocalizationSheet.Dialogues ? "InkLocalization" : "ZVLocalization";
        if (Settings.Instance.GetDocByName(name) is not { } doc)
        {
            Log.Warning($"There is no document \"{name}\" to fetch");
            return;
        }
        // The password is read only here, because the keyring is slow.
        if (Reader.localizationPassword.Length == 0)
            Reader.localizationPassword = Persistence.GetLocalizationPassword();
        API.RetrievePublicSheetData(doc, drawProgressBar: true, sheet == LocalizationSheet.Dialogues, page, building: false);
        // Sets the same language again after a fetch of strings, but not after one of dialogues.
        if (sheet == LocalizationSheet.Strings)
            Localization.SetLanguage(Localization.CurrentLanguage);
    }

    /// <summary>
    /// Matches by name, so both enums must spell a language alike. A language without a code of
    /// that name counts as English.
    /// </summary>
    private static LangCode CodeOf(SystemLanguage language) =>
        Enum.TryParse(language.ToString(), out LangCode code) ? code : LangCode.English;

    private static bool TryFind(string key, out string text)
    {
        // The order decides when several fit: with a gamepad on Windows, ".mswin" wins over
        // ".gamepad". Divekick stands before the booth button because its condition is narrower;
        // behind it, it would lose wherever both texts exist. Suffixes are never combined.
        foreach (var (suffix, fits) in variants)
            if (fits() && Localization.ExistsLocalizedString(key + suffix))
            {
                text = Localization.GetLocalizedString(key + suffix);
                return true;
            }
        var found = Localization.ExistsLocalizedString(key);
        text = found ? Localization.GetLocalizedString(key) : "";
        return found;
    }

    /// <summary>Replaces palette tags by colour tags: "[pal=3]word[/pal]" takes the fourth colour. Invalid tags stay.</summary>
    private static string WithPaletteColors(string text)
    {
        var at = 0;
        while ((at = text.IndexOf(paletteTagToken, at, StringComparison.Ordinal)) >= 0)
        {
            // In "[pal=3]word[/pal]" the tag starts at 0 and ends at 6, which leaves one character
            // at 5 for the number.
            var end = text.IndexOf(']', at);
            var colors = ZVC.data.hexPalette;
            // The missing bracket must be checked first, because the length of the number would be
            // negative without it. The parser accepts a minus sign, so the range is checked at
            // both ends.
            if (
                end < 0
                || !int.TryParse(
                    text.AsSpan(at + paletteTagToken.Length, end - at - paletteTagToken.Length),
                    CultureInfo.InvariantCulture,
                    out var n
                )
                || n < 0
                || n >= colors.Length
            )
            {
                // Steps over the invalid tag. Otherwise the search would find it again without
                // end.
                at += paletteTagToken.Length;
                continue;
            }
            // The first valid tag replaces the closing tags in the whole text, so later rounds
            // find none left. A text with only invalid tags keeps them.
            text = (text[..at] + $"<color={colors[n]}>" + text[(end + 1)..]).Replace("[/pal]", "</color>");
        }
        return text;
    }
}
