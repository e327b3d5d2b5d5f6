/*
 * Fills one line of text with three different lists: the main options, the languages and the voice
 * languages. textSwitchSelection tells which list is shown, and SelectOption needs it to know what
 * an index means. FillOptions, called while the pages are built, connects the switch to
 * SelectOption and OnOptionChanged. Choosing a language option only refills the line, and
 * LeaveLanguages puts the main options back.
 */
namespace Zomvara;

// The options of the first page.
public sealed partial class scnExpoMenu
{
    /// <summary>What the line of options lists now.</summary>
    public enum TextSwitchSelection
    {
        MainSelection,
        Language,
        VoiceLanguage,
    }

    private const int MainGameSlot = 2;
    private const float LeaveSeconds = 0.4f;

    private TextSwitchSelection textSwitchSelection;
    private string defaultInstructions = "";
    /// <summary>
    /// Set by the first choice of startAfresh and cleared by any step along the line, so the two
    /// choices have to follow each other directly.
    /// </summary>
    private bool startAfreshSelected;
    private (string Name, Action Choose)[] options = [];

    /// <summary>Loads the menu again in another language.</summary>
    public static void SwitchLanguageAndRestart(SystemLanguage language)
    {
        GoToExpoLevelSelect();
        ZVString.ChangeLanguage(language, setLanguageForVoice: true);
    }

    public static void SwitchVoiceLanguageAndRestart(SystemLanguage language)
    {
        GoToExpoLevelSelect();
        ZVString.ChangeVoiceLanguage(language);
    }

    private void FillOptions()
    {
        // The position in this array is the index that the switch reports, and each name is also
        // the end of a text key.
        options =
        [
            ("start", () => TransitionInto(players)),
            ("editor", () => Leave(GoToLevelEditor)),
            ("customLevels", () => Leave(GoToCustomLevelSelect)),
            ("fullscreen", SwitchFullscreen),
            ("language", ListLanguages),
            ("voiceLanguage", ListVoiceLanguages),
            ("credits", ShowCredits),
            ("startAfresh", StartAfresh),
            ("mainGame", GoToMainGame),
            ("quit", App.Quit),
        ];
        // Kept before anything overwrites the tip, so that OnOptionChanged can restore it.
        defaultInstructions = introMenu.tip;
        introMenu.textSwitch.optionSelected = SelectOption;
        introMenu.textSwitch.onStep = OnOptionChanged;
        ListOptions(0);
    }

    private void SelectOption(int index)
    {
        if (currentScene != intro || isTransitioning)
            return;
        // Drops the mode left by an earlier level, so the editor and custom levels open for one
        // player. FollowLevels sets it again when a level is chosen.
        GC.twoPlayerMode = false;
        switch (textSwitchSelection)
        {
            case TextSwitchSelection.Language:
                SwitchLanguageAndRestart(ZVString.AvailableLanguages[index]);
                break;
            case TextSwitchSelection.VoiceLanguage:
                SwitchVoiceLanguageAndRestart(ZVString.AvailableVoiceLanguages[index]);
                break;
            default:
                options[index].Choose();
                break;
        }
    }

    private void OnOptionChanged(bool byKey)
    {
        // Every step disarms startAfresh, but only one made by key restores the tip and makes a
        // sound.
        startAfreshSelected = false;
        if (!byKey)
            return;
        introMenu.tip = defaultInstructions;
        PlayCursorSound(MixerPath.Interface);
    }

    private void ListOptions(int selected) =>
        List(TextSwitchSelection.MainSelection, options.Select(static o => "expo.options." + o.Name), selected);

    private void ListLanguages() =>
        List(
            TextSwitchSelection.Language,
            ZVString.AvailableLanguages.Select(ZVString.GetNativeLanguageName),
            ZVString.AvailableLanguages.ToList().IndexOf(ZVString.language)
        );

    private void ListVoiceLanguages() =>
        List(
            TextSwitchSelection.VoiceLanguage,
            ZVString.AvailableVoiceLanguages.Select(ZVString.GetEnumValue),
            Array.IndexOf(ZVString.AvailableVoiceLanguages, ZVString.voiceLanguage)
        );

    private void List(TextSwitchSelection selection, IEnumerable<string> names, int selected)
    {
        textSwitchSelection = selection;
        // A language missing from its list is found at -1, which becomes 0 and selects the first
        // name.
        introMenu.textSwitch.Fill([.. names], Math.Max(0, selected));
    }

    /// <summary>Back from a list of languages to the option that opened it.</summary>
    private void LeaveLanguages()
    {
        if (textSwitchSelection == TextSwitchSelection.MainSelection)
            return;
        // The index is worked out before ListOptions overwrites textSwitchSelection. From the
        // languages it is 4, from the voice languages 5.
        ListOptions(
            Array.FindIndex(options, o => o.Name == (textSwitchSelection == TextSwitchSelection.Language ? "language" : "voiceLanguage"))
        );
        PlayHammerSound(MixerPath.Interface);
    }

    private void Leave(Action go)
    {
        // Blocks input and keeps the text switch off while the menu fades. It is not cleared here,
        // since go leads to another scene.
        isTransitioning = true;
        introMenu.FadeOut(LeaveSeconds);
        Tween.Call(LeaveSeconds, go, new() { unscaled = true, target = this });
    }

    private void SwitchFullscreen()
    {
        // Without a window the pattern does not match either, so the result is true and full
        // screen is asked for.
        var on = App.window is not { fullScreen: true };
        scrVfxControl.SetFullscreen(on);
        introMenu.tip = ZVString.Get("pauseMenu.Fullscreen") + ZVString.colon + ZVString.Get(on ? "editor.on" : "editor.off");
        // The hint about the window size is added only after leaving full screen, and only if the
        // text exists.
        if (!on && ZVString.GetWithCheck("expo.switchWindowSize", out var exists) is var hint && exists)
            introMenu.tip += " - " + hint;
    }

    private void ShowCredits()
    {
        // Rewound first, so that the credits open at their beginning on each visit.
        creditsPages.Rewind();
        TransitionInto(credits);
    }

    /// <summary>Erases everything on this stand, if the visitor chooses it twice in a row.</summary>
    private void StartAfresh()
    {
        if (!startAfreshSelected)
        {
            startAfreshSelected = true;
            introMenu.tip = ZVString.Get("expo.options.startAfreshWarning");
            return;
        }
        // Reached only on the second choice in a row. The menu is then loaded again without the
        // erased data.
        Persistence.DeleteSavedData();
        GoToLevelSelect();
    }

    /// <summary>Opens the whole game, with everything played in the last slot.</summary>
    private static void GoToMainGame()
    {
        ZVC.booth = false;
        // The slot is switched only while the levels are unlocked, and put back before saving, so
        // the slot visitors play in keeps its own progress.
        var slot = Persistence.currentSlotIndex;
        Persistence.currentSlotIndex = MainGameSlot;
        Persistence.ToggleLevelsState(unlock: true);
        Persistence.currentSlotIndex = slot;
        Persistence.SetShowStartupWarnings(false);
        Persistence.SaveAll();
        currentLevelSelect = null;
        GoToMainMenu();
    }
}
