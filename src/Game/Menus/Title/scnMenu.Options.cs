/*
 * Reads the input of the title screen and the main menu and carries out the chosen option. Keys,
 * typed numbers and the pointer lead to HighlightOption, SelectOption or GoToSection, while the
 * index of the chosen option is kept in options. An option opens another section, the settings or
 * an address, quits the game, or leaves through TransitionToScene, which changes the scene only
 * when FadeOut has finished. Until SayFirstText has set saidFirstText, highlighting an option
 * stays silent in the narration.
 */
namespace Zomvara;

// The title screen, the options and where they lead.
public partial class scnMenu
{
    private const float TransitionSeconds = 1.3f;
    /// <summary>
    /// Slightly longer than the half second for which Flash lights up the option, so the flash is
    /// over before the scene changes.
    /// </summary>
    private const float FastTransitionSeconds = 0.51f;

    /// <summary>These options can't be used without seeing the screen, and the narration says so.</summary>
    private static readonly string[] notNarrated = ["levelEditor", "credits"];

    private static readonly NarrationActionName[] optionActions =
    [
        NarrationActionName.ToNavigateVertical,
        NarrationActionName.ToSelect,
        NarrationActionName.ToGoBack,
    ];

    public void HighlightOption(int index, bool animated, bool sound)
    {
        options.Highlight(index, animated);
        // Highlight may have wrapped the index round an end, so from here on the option is read
        // back from options instead of from the parameter.
        if (sound)
            PlayCursor(options.currentOption, options.count);
        if (!saidFirstText)
            return;
        var label = options.currentLabel;
        if (notNarrated.Contains(options.currentName))
            label += Narration.ShortPause + ZVString.Get("narration.unavailable");
        Narration.Say(
            label,
            NarrationCategory.Navigation,
            options.currentOption + 1,
            options.count,
            ElementType.None,
            actions: optionActions
        );
    }

    public void SelectOption()
    {
        // Puts the mark on the chosen option at once, even if it is still sliding. After a typed
        // number this cuts short the move that HighlightOption has just begun.
        options.FocusArrowsOnText(animated: false);
        switch (options.currentName)
        {
            case "storyMode":
                PlayButton();
                GoToSection(MenuSection.SlotMenu);
                break;
            case "expoMode":
                Persistence.currentSlotIndex = 0;
                ZVC.booth = true;
                TransitionToScene(GC.SceneExpoLevelSelect);
                break;
            // OpenOptions starts quitDelay, so a hasty second press just after the options open
            // doesn't end the game. This guarded case has to stand before the plain one.
            case "quit" when !quitDelay.isOverForClicks:
                break;
            case "quit":
                PlayHammer();
                App.Quit();
                break;
            case "credits":
                PlayButton();
                GoToSection(MenuSection.Credits);
                break;
            case "levelEditor":
                PlayConfirmSound();
                TransitionToScene(GC.SceneLevelEditor);
                break;
            case "settings":
                PlayButton();
                settingsMenu.Show();
                break;
            case "calibration":
                PlayConfirmSound();
                scnCalibration.nextSceneName = GC.SceneMainMenu;
                TransitionToScene(GC.SceneCalibration);
                break;
            case "customLevels":
                PlayConfirmSound();
                TransitionToScene(GC.SceneCustomLevelSelect);
                break;
            case "music":
                PlayButton();
                App.OpenAddress(TitleOptions.MusicLink);
                break;
            case "rozezoZideruzedori":
                Persistence.currentSlotIndex = 2;
                TransitionToScene(GC.SceneRozezoZideruzedori);
                break;
        }
    }

    /// <summary>Fades to black and goes to a scene. "Intro" is the level with which a new story begins.</summary>
    public void TransitionToScene(string scene) =>
        FadeOut(() =>
        {
            if (scene == nameof(Level.Intro))
                GoToLevelWithEnum(Level.Intro);
            else
                GoToScene(scene);
        });

    /// <summary>Fades picture and music, and then leaves the menu.</summary>
    public void FadeOut(Action leave)
    {
        // While a fade is running, a further call does nothing and its action is dropped, so the
        // first choice holds.
        if (transitioningToAnotherScene)
            return;
        PlayConfirmSound();
        transitioningToAnotherScene = true;
        var seconds = Persistence.GetFastMenu() ? FastTransitionSeconds : TransitionSeconds;
        conductor.FadeSong(0, seconds);
        options.Flash();
        overlay.gameObject.SetActive(true);
        // The tween starts from the current colour, so the overlay has to be clear before it
        // begins.
        overlay.color = Color.black.WithAlpha(0);
        overlay.TweenColor(
            Color.black,
            seconds,
            new()
            {
                ease = Ease.InExpo,
                unscaled = true,
                onComplete = leave,
            }
        );
    }

    private void ReadTitleScreen()
    {
        if (!ZVInput.anyPlayerPress && !ZVInput.selectPress && !ZVInput.anyKeyDown)
            return;
        GoToSection(MenuSection.MainMenu);
        PlayButton(-3);
    }

    private void ReadMainMenu()
    {
        // One action is taken a frame. Down comes before up, both come before confirming, and a
        // number counts only if none of the other keys was pressed.
        if (ZVInput.downPress)
            HighlightOption(options.currentOption + 1, animated: true, sound: true);
        else if (ZVInput.upPress)
            HighlightOption(options.currentOption - 1, animated: true, sound: true);
        else if (ZVInput.confirmPress)
            SelectOption();
        else if (ZVInput.cancelPress)
        {
            options.FocusArrowsOnText(animated: false);
            GoToSection(MenuSection.TitleScreen);
            PlayHammer(-4);
        }
        else if (options.NumberPressed() is { } numbered)
        {
            // The option is highlighted first because SelectOption takes no index and acts on the
            // current one.
            HighlightOption(numbered, animated: true, sound: false);
            SelectOption();
        }
    }

    private void PointAt(int option) =>
        OnClickIn(
            MenuSection.MainMenu,
            () =>
            {
                // The pointer can reach the same row again. Without this check the cursor sound
                // and the label would be repeated.
                if (option != options.currentOption)
                    HighlightOption(option, animated: true, sound: true);
            }
        );

    /// <summary>Does something for the mouse if the keys could do it now too.</summary>
    public void OnClickIn(MenuSection where, Action action)
    {
        // GoToSection changes section as soon as it starts, so whatever is sliding out of view no
        // longer reacts to the mouse.
        if (section == where && !isBlocked)
            action();
    }

    // What the narration says

    private void SayFirstText()
    {
        // A message on the screen is read to its end first.
        if (saidFirstText || dialog is { gameObject.activeSelf: true })
            return;
        // From here on HighlightOption speaks as well, and this greeting isn't said again.
        saidFirstText = true;
        var prompt = logoInstructionsText.text;
        Narration.Say(ZVString.Get("narration.titleScreen").Replace("[pressAnyKey]", prompt), NarrationCategory.Navigation);
        Narration.SetInstructions(prompt, generalActions);
    }

    private static readonly NarrationActionName[] generalActions =
    [
        NarrationActionName.ForContextInstructions,
        NarrationActionName.ToRepeatLastMessage,
        NarrationActionName.ToToggleNarration,
    ];

    private void NarrateTitleScreen()
    {
        Narration.Set(ZVVersionText.Spoken, -1, -1, ElementType.None);
        Narration.Say(logoInstructionsText.text, NarrationCategory.Navigation, actions: generalActions);
    }

    private void NarrateMainMenu()
    {
        Narration.Set(
            ZVString.Get("narration.mainMenu"),
            -1,
            options.count,
            ElementType.VerticalList,
            description: ZVString.Get("narration.pressF1")
        );
        // An option has to be highlighted before the main menu is entered, because currentLabel
        // looks it up in the list and fails for -1.
        Narration.Say(options.currentLabel, NarrationCategory.Navigation, actions: [.. optionActions, .. generalActions]);
    }
}
