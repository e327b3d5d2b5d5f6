/*
 * Keeps the value of a pause menu entry in one integer, currentIndex, and lets valueType decide
 * how that integer is read: as a number, as on or off, or as a place in a list. SetStartValue
 * loads it and must run before the Current properties mean anything; ChangeValue then moves it a
 * step at a time. Both end in TextOfValue, which gives the text to show and whether it still has
 * to be looked up as a key. CanChangeLeft, CanChangeRight and IndexPercentage work out from the
 * same integer what arrows and sliders can show. The list of screen sizes is static and shared by
 * the entries, and loading a resolution entry renews it.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>
/// An entry of the pause menu with its current value. An entry that several pages show is one object. It doesn't save anything: that is
/// the business of <see cref="PauseSettings"/>.
/// </summary>
public sealed class PauseMenuContentData
{
    public const int TrueInt = 1;
    public const int FalseInt = 0;
    public const string windowMovementPrefixKey = "enum.WindowMovement.";
    public const string defibPrefixKey = "enum.DefibMode.";
    public const string accessibilityScopePrefixKey = "enum.AccessibilityScope.";
    public const string discordPresencePrefixKey = "enum.DiscordPresence.";
    public const string LanguageToken = "enum.SystemLanguage.";
    public const string reportPositionToken = "enum.ReportPosition.";
    public const string MaxResolutionShortToken = "pauseMenu.levelDetail.maxResolutionShort";

    /// <summary>
    /// The order counts, because currentWindowMovementValue reads the array by currentIndex: 1
    /// means OneScreen here. The console list has one item, so there index 0 means Simulate.
    /// </summary>
    public static readonly WindowMovement[] DesktopWindowMovements =
    [
        WindowMovement.Full,
        WindowMovement.OneScreen,
        WindowMovement.Simulate,
    ];
    public static readonly WindowMovement[] ConsoleWindowMovements = [WindowMovement.Simulate];
    /// <summary>
    /// The same index means another difficulty in the longer list: 2 is Hard here but Easy in
    /// ExtraDifficultyOptions. After the offered list changes, an index has to be loaded again from
    /// the saved value.
    /// </summary>
    public static readonly DefibMode[] DefaultDifficultyOptions = [DefibMode.Easy, DefibMode.Normal, DefibMode.Hard];
    public static readonly DefibMode[] ExtraDifficultyOptions =
    [
        DefibMode.Unmissable,
        DefibMode.VeryEasy,
        DefibMode.Easy,
        DefibMode.Normal,
        DefibMode.Hard,
    ];
    public static readonly AccessibilityScope[] AccessibilityScopes = [AccessibilityScope.StoryLevelsOnly, AccessibilityScope.AllLevels];
    public static readonly DiscordPresence[] DiscordPresences =
    [
        DiscordPresence.Full,
        DiscordPresence.NoEditor,
        DiscordPresence.NoCustom,
        DiscordPresence.Never,
        DiscordPresence.Disabled,
    ];
    public static readonly ReportPosition[] ReportPositions = [ReportPosition.Never, ReportPosition.Once, ReportPosition.Always];

    /// <summary>
    /// Null until the sizes are first needed; after that it is reused until
    /// UpdateAvailableResolutions replaces it.
    /// </summary>
    private static List<(int width, int height)>? resolutions;

    public PauseContentName name;
    public Sprite? icon;

    /// <summary>The width that the icon takes from the row.</summary>
    public float iconSize = 16;

    /// <summary>A changed value is applied when the player presses the row.</summary>
    public bool needsConfirmation;

    /// <summary>What a press does to the value that is shown: examples of sounds are played.</summary>
    public string confirmationKey =>
        "pauseMenu.levelDetail." + (valueType == PauseContentValueType.String ? "pressToHear" : "pressToConfirm");

    /// <summary>
    /// Set this before SetStartValue or ChangeValue, as both choose their branch by it. Types
    /// without a branch of their own take their values from the choices of the setting.
    /// </summary>
    public PauseContentValueType valueType;

    /// <summary>The number itself, 1 or 0 for on or off, or the place in the list of choices.</summary>
    public int currentIndex;
    /// <summary>
    /// The texts that a String entry steps through. Such an entry needs at least one, since
    /// SetStartValue clamps to the range from 0 to Length - 1 and Math.Clamp throws if the upper
    /// bound is the smaller one.
    /// </summary>
    public string[] stringSelectablesValue = [];
    /// <summary>
    /// Both bounds are values that can be reached. The minimum must not be above the maximum, or
    /// clamping the start value throws, and IndexPercentage divides by their difference.
    /// </summary>
    public int minIntValue;
    public int maxIntValue;
    public int changeIntValue = 1;

    /// <summary>The step while the key for finer control is held; 0 if there is none.</summary>
    public int shiftChangeIntValue;
    public string trueText = "editor.on";
    public string falseText = "editor.off";

    /// <summary>The last step has changed the value.</summary>
    public bool changedValue;

    /// <summary>Windows can dance on the desktop only where the system lets programs move them.</summary>
    public static bool usesConsoleWindowMovement => scnBase.isLinux || scnBase.isMobile || scnBase.isConsole;

    public static WindowMovement[] WindowMovements => usesConsoleWindowMovement ? ConsoleWindowMovements : DesktopWindowMovements;

    /// <summary>
    /// Asks for the sizes on first use and then answers from the shared list, so reading it
    /// repeatedly while a row is drawn or stepped keeps the indices steady.
    /// </summary>
    public static List<(int width, int height)> AvailableResolutions => resolutions ?? UpdateAvailableResolutions();

    public static List<(int width, int height)> UpdateAvailableResolutions() => resolutions = scrVfxControl.availableResolutions;

    /// <summary>
    /// The next read of AvailableResolutions fetches the sizes again.
    /// </summary>
    internal static void ResetStatics() => resolutions = null;

    // The current value

    public string CurrentStringValue => stringSelectablesValue[currentIndex];
    /// <summary>
    /// Any index other than 1 counts as off.
    /// </summary>
    public bool CurrentBoolValue => currentIndex == TrueInt;
    public SystemLanguage CurrentLanguage => AvailableLanguages[currentIndex];
    public DefibMode currentDefibValue => defibOptions[currentIndex];
    public WindowMovement currentWindowMovementValue => WindowMovements[currentIndex];
    public AccessibilityScope currentAccessibilityScopeValue => AccessibilityScopes[currentIndex];
    public ReportPosition currentReportPositionValue => ReportPositions[currentIndex];
    public DiscordPresence currentDiscordPresenceValue => DiscordPresences[currentIndex];
    /// <summary>
    /// The first size has the smallest scale, so the index is an offset from it: with a minimum of
    /// 1, index 2 is shown as "3x".
    /// </summary>
    public int CurrentResolutionScale => currentIndex + scrVfxControl.MinimumResolutionScale;
    /// <summary>
    /// The last size in the list is treated as the full one and gets a name instead of a factor. Of
    /// four sizes that is index 3.
    /// </summary>
    public bool IsFullResolution => currentIndex == AvailableResolutions.Count - 1;
    public string CurrentShortResolution => IsFullResolution ? ZVString.Get(MaxResolutionShortToken) : $"{CurrentResolutionScale}x";
    public string CurrentLongResolution
    {
        get
        {
            var (width, height) = AvailableResolutions[currentIndex];
            return $"{width}x{height}";
        }
    }

    public DefibMode[] defibOptions => OfferedDifficulties;

    /// <summary>
    /// Asked anew at each read, so the length of the list can change while an entry keeps its
    /// index.
    /// </summary>
    internal static DefibMode[] OfferedDifficulties =>
        Persistence.GetExtraDifficultyOptions() ? ExtraDifficultyOptions : DefaultDifficultyOptions;

    /// <summary>
    /// Null if the entry has no setting of its own or the setting has no choices. The callers then
    /// show index 0 and an empty text, and ChoiceCount is 0.
    /// </summary>
    private PauseChoices? choices => PauseSettings.All.GetValueOrDefault(name)?.Choices;

    /// <summary>
    /// Voices come in their own set of languages, so an index from one list must not be used with
    /// the other.
    /// </summary>
    public IReadOnlyList<SystemLanguage> AvailableLanguages =>
        name == PauseContentName.Voices ? ZVString.AvailableVoiceLanguages : ZVString.AvailableLanguages;

    public bool UsesShiftChangeValue => shiftChangeIntValue > 0;

    /// <summary>The page that the entry opens, where it is a tab.</summary>
    public PauseModeName targetMode
    {
        // The names of entry and page differ in places: Settings opens GameSettings, and
        // GeneralSettings opens GameGeneralSettings. A new tab needs a case here; without one the
        // error is logged and PauseMenuMode.AddCategories leaves the tab out because of None.
        get
        {
            switch (name)
            {
                case PauseContentName.Settings:
                    return PauseModeName.GameSettings;
                case PauseContentName.AccessibilitySettings:
                    return PauseModeName.AccessibilitySettings;
                case PauseContentName.AudioSettings:
                    return PauseModeName.AudioSettings;
                case PauseContentName.AdvancedSettings:
                    return PauseModeName.AdvancedSettings;
                case PauseContentName.GeneralSettings:
                    return PauseModeName.GameGeneralSettings;
                default:
                    Log.Error($"Add target mode for mode changer {name} here");
                    return PauseModeName.None;
            }
        }
    }

    /// <summary>
    /// A number can go left as long as its smallest step fits. With minimum 0, step 10 and finer
    /// step 1, the value 5 still allows it, although the normal step to -5 would be refused by
    /// StepTo.
    /// </summary>
    public bool CanChangeLeft =>
        valueType switch
        {
            PauseContentValueType.None or PauseContentValueType.ModeChanger => false,
            PauseContentValueType.Bool => true,
            PauseContentValueType.Int => currentIndex - SmallestStep >= minIntValue,
            _ => currentIndex > 0,
        };

    /// <summary>
    /// Without choices this is false, as 0 + 1 is not below 0.
    /// </summary>
    public bool CanChangeRight =>
        valueType switch
        {
            PauseContentValueType.None or PauseContentValueType.ModeChanger => false,
            PauseContentValueType.Bool => true,
            PauseContentValueType.Int => currentIndex + SmallestStep <= maxIntValue,
            _ => currentIndex + 1 < ChoiceCount,
        };

    /// <summary>How far the value is between its first and its last choice, from 0 to 1; -1 if it has no such place.</summary>
    public float IndexPercentage =>
        valueType switch
        {
            PauseContentValueType.None or PauseContentValueType.ModeChanger or PauseContentValueType.Bool => -1,
            PauseContentValueType.Int => (float)(currentIndex - minIntValue) / (maxIntValue - minIntValue),
            _ => (float)currentIndex / (ChoiceCount - 1),
        };

    /// <summary>Goes one step to the left (-1) or right (1), and returns the new value: the key of a text, or the text itself.</summary>
    public string ChangeValue(int direction, bool shiftPressed, out bool isKey)
    {
        // Cleared first, so that a refused step and the types without a value leave it false.
        changedValue = false;
        switch (valueType)
        {
            case PauseContentValueType.None or PauseContentValueType.ModeChanger:
                break;
            case PauseContentValueType.Bool:
                // The direction doesn't matter: either arrow flips the value, which is why
                // CanChangeLeft and CanChangeRight are both true for this type.
                currentIndex = CurrentBoolValue ? FalseInt : TrueInt;
                changedValue = true;
                break;
            case PauseContentValueType.Int:
                // The finer step needs both the held key and a step above 0. From 50 to the left,
                // with steps 10 and 1, the result is 40, or 49 with the key held.
                StepTo(
                    currentIndex + direction * (shiftPressed && UsesShiftChangeValue ? shiftChangeIntValue : changeIntValue),
                    minIntValue,
                    maxIntValue
                );
                break;
            default:
                // With no choices the last index is -1, so StepTo refuses both directions and the
                // index stays.
                StepTo(currentIndex + direction, 0, ChoiceCount - 1);
                break;
        }
        // The text is returned after a refused step too; changedValue tells the two apart.
        return TextOfValue(out isKey);
    }

    /// <summary>Takes over the saved value, and returns it: the key of a text, or the text itself.</summary>
    public string SetStartValue(object? value, out bool isKey)
    {
        switch (valueType)
        {
            case PauseContentValueType.String:
                // The saved value is a place in the list. Null or another type counts as 0, and a
                // place beyond a list that has become shorter moves to its last text.
                currentIndex = Math.Clamp(value as int? ?? 0, 0, stringSelectablesValue.Length - 1);
                break;
            case PauseContentValueType.Int:
                // Going through text accepts a number whatever type it was saved as. If it can't
                // be read as a whole number, TryParse leaves 0, which the next line lifts into the
                // range: with a minimum of 20, null becomes 20.
                _ = int.TryParse(value?.ToString(), CultureInfo.InvariantCulture, out var number);
                currentIndex = Math.Clamp(number, minIntValue, maxIntValue);
                break;
            case PauseContentValueType.Bool:
                // Nothing but a boolean true switches it on; null or the text "true" gives off.
                currentIndex = value is true ? TrueInt : FalseInt;
                break;
            case PauseContentValueType.LanguageLocalization:
                // The passed value is ignored here: the language in use decides. If it isn't in
                // the list, the index is 0, while the text returned below still names the language
                // in use.
                var language = name == PauseContentName.Voices ? ZVString.voiceLanguage : ZVString.language;
                currentIndex = Math.Max(0, AvailableLanguages.ToList().IndexOf(language));
                // Voices leave through TextOfValue with a key. Other languages return their native
                // name, which is finished text, so isKey has to be false.
                if (name == PauseContentName.Voices)
                    break;
                isKey = false;
                return ZVString.GetNativeLanguageName(language);
            case PauseContentValueType.Resolution:
                // The passed value is ignored for this type as well. The list is fetched first, so
                // that the index belongs to the sizes offered now.
                var sizes = UpdateAvailableResolutions();
                currentIndex = sizes.IndexOf(Screen.desktopSize);
                // A window of a size that isn't in the list is shown as the last one, the full
                // resolution.
                if (currentIndex < 0)
                    currentIndex = sizes.Count - 1;
                break;
            default:
                // A saved value that isn't offered shows the first choice.
                currentIndex = choices is { } list ? Math.Max(0, Array.IndexOf(list.Values(), value)) : 0;
                break;
        }
        return TextOfValue(out isKey);
    }

    private string TextOfValue(out bool isKey)
    {
        // Numbers are ready to show, and CurrentShortResolution has already looked up its text.
        // The other types return a key, which is empty where there are no choices.
        isKey = valueType is not (PauseContentValueType.Int or PauseContentValueType.Resolution);
        return valueType switch
        {
            PauseContentValueType.String => CurrentStringValue,
            PauseContentValueType.Int => currentIndex.ToString(CultureInfo.InvariantCulture),
            PauseContentValueType.Bool => CurrentBoolValue ? trueText : falseText,
            PauseContentValueType.LanguageLocalization => LanguageToken + CurrentLanguage,
            PauseContentValueType.Resolution => CurrentShortResolution,
            _ => choices is { } list ? list.TextPrefix + list.Values().GetValue(currentIndex) : "",
        };
    }

    /// <summary>
    /// The arrows use this because they don't know whether the key for finer control will be held.
    /// </summary>
    private int SmallestStep => UsesShiftChangeValue ? Math.Min(changeIntValue, shiftChangeIntValue) : changeIntValue;

    /// <summary>
    /// Int and Bool would get the length of their choices here, but the callers handle those types
    /// before they ask.
    /// </summary>
    private int ChoiceCount =>
        valueType switch
        {
            PauseContentValueType.String => stringSelectablesValue.Length,
            PauseContentValueType.LanguageLocalization => AvailableLanguages.Count,
            PauseContentValueType.Resolution => AvailableResolutions.Count,
            _ => choices?.Values().Length ?? 0,
        };

    /// <summary>A step over the end does nothing: the value doesn't stop at the end.</summary>
    private void StepTo(int index, int first, int last)
    {
        // With a maximum of 100, a step of 10 from 95 is refused and leaves 95, not 100. Both ends
        // themselves are allowed.
        if (index < first || index > last)
            return;
        currentIndex = index;
        changedValue = true;
    }
}
