namespace Zomvara;

/// <summary>
/// The menu of a paused level, and all settings. It looks like the curtain around a hospital bed. It shows one page at a time; a panel
/// beside it explains the selected row. Everything in it runs on real time, because the game stands still meanwhile.
/// </summary>
public sealed partial class PauseMenu : ZVBase
{
    private const string OpenSnd = "sndPagerOpen";
    private const string CloseSnd = "sndPagerClose";
    private const float SecondsUntilInput = 0.1f;

    /// <summary>When one of two players pauses, the other one may still press for a beat. Some of these keys would end the level.</summary>
    private const float SecondsUntilPresses = 1;

    /// <summary>No menu reads the players' input while this is set. All menus share it.</summary>
    public static bool inputsLocked;

    /// <summary>What leads to another try. The first that the page shows is the nearest.</summary>
    internal static readonly PauseContentName[] restarts =
    [
        PauseContentName.RestartFromCheckpoint,
        PauseContentName.Restart,
        PauseContentName.Dog_Restart,
    ];

    /// <summary>The next page that has one of these entries selects it.</summary>
    public static List<PauseContentName> contentsToSelect = [];

    private double pressesCountFrom;

    /// <summary>The player has clicked on this entry while the menu was locked. The click acts as soon as it is free.</summary>
    private PauseContentName? waitingClick;

    /// <summary>
    /// The keys for skipping, restarting and leaving with which somebody has pressed in this level. They press in its menu, too: whoever presses
    /// on while the other player pauses must not end the level for both.
    /// </summary>
    private readonly HashSet<ZVInputAction> playedLetters = [];

    private static readonly ToggleVisibility noHandler = static _ => { };

    public delegate void ToggleVisibility(bool show);

    /// <summary>Called with true when the menu opens, and with false when it closes.</summary>
    public ToggleVisibility toggleVisibility = noHandler;
    public PauseMenuData pauseMenuData = null!;

    /// <summary>The first page. The player can't go back from it.</summary>
    public PauseModeName firstModeName = PauseModeName.Game;
    public PauseModeName currentModeName;
    public Dictionary<PauseModeName, PauseMenuMode> instantiatedModes = [];
    public bool showing;

    /// <summary>The menu has begun to leave for another scene.</summary>
    public bool goingToScene;

    /// <summary>The menu is open, or its curtain is still leaving.</summary>
    public bool isInSight => canvas.Exists() && menuObject.gameObject.activeSelf;

    public PauseMenuMode? currentMode => instantiatedModes.GetValueOrDefault(currentModeName);
    public bool dogMode => game is { currentLevel.dogMode: true };

    internal static void ResetStatics()
    {
        inputsLocked = false;
        contentsToSelect = [];
    }

    /// <summary>Each scene calls this once before the menu is first shown.</summary>
    public void Initialize()
    {
        toggleVisibility = noHandler;
        contentsToSelect = [];
        pauseMenuData = PauseMenuData.Shared;
        pauseMenuData.Initialize();
        instantiatedModes = [];
        currentModeName = firstModeName;
        if (!canvas.Exists())
            Build();
    }

    /// <summary>Opens the menu on the page that was shown last.</summary>
    public void Show()
    {
        enabled = true;
        showing = true;
        inputsLocked = true;
        pressesCountFrom = game.Exists() && GC.twoPlayerMode ? Time.unscaledTime + SecondsUntilPresses : 0;
        DressForSpeed();
        Tweens.Kill(phoneRect);
        menuObject.gameObject.SetActive(true);
        pauseMenuCamera.enabled = true;
        isLookedThrough = false;
        Tweens.Kill(canvasGroup);
        canvasGroup.alpha = 1;
        DarkenPicture(1);
        StartRoutine(ChangeMode(currentModeName, isGoingBackToLastMode: false));
        toggleVisibility(true);
        PlaySound(OpenSnd);
    }

    public void Hide()
    {
        if (!showing)
            return;
        if (pauseMenuData.GetModeByName(firstModeName) is { useLevelDetail: true } || levelDetailContainer.gameObject.activeSelf)
            ShowAnimated(showLevelDetail: false, useDelay: false);
        showing = false;
        inputsLocked = true;
        waitingClick = null;
        ZVInput.NoteNewMenu();
        Narration.lockToggleHotkeys = false;
        Tweens.Kill(phoneRect);
        phoneRect.TweenAnchoredPosition(
            phoneHidePos,
            toggleAnimDuration,
            new()
            {
                ease = currentSceneName == GC.SceneMainMenu ? Ease.OutExpo : Ease.OutCubic,
                unscaled = true,
                onComplete = WasHidden,
            }
        );
        DarkenPicture(0);
        toggleVisibility(false);
        // The pages of the sound apply each step at once. A volume on another page is heard from now on.
        scrGameManager.ApplyLoadedVolumes();
        PlaySound(CloseSnd);
        if (game is { } scene)
            LetGo(scene);
    }

    /// <summary>A menu that is on its way out is gone at once. Some lost fights end all animations, and it would stop halfway.</summary>
    public void EndHiding()
    {
        if (showing)
            return;
        Tweens.Complete(phoneRect);
        if (nightPrint.Exists())
            nightPrint.Fade(0, 0);
    }

    /// <summary>Goes to another page, which is made when it is first shown.</summary>
    public IEnumerator<Wait> ChangeMode(PauseModeName newModeName, bool isGoingBackToLastMode)
    {
        inputsLocked = true;
        ZVInput.NoteNewMenu();
        if (dogMode && newModeName == PauseModeName.Game)
            newModeName = firstModeName = PauseModeName.DogMode;
        Narration.lockToggleHotkeys = newModeName is PauseModeName.NarrationSettings or PauseModeName.FirstTimeSetup;
        if (!instantiatedModes.TryGetValue(newModeName, out var page))
        {
            if (pauseMenuData.GetModeByName(newModeName) is not { } data)
            {
                inputsLocked = false;
                yield break;
            }
            page = PauseMenuMode.Make(phoneMask);
            page.Initialize(this, data, pauseMenuData);
            instantiatedModes.Add(newModeName, page);
            page.gameObject.SetActive(false);
            staticNoise.transform.SetAsLastSibling();
        }
        yield return Wait.Frame;
        // The menu was closed in the frame in which it opened.
        if (!showing)
            yield break;
        var previous = currentModeName;
        currentModeName = newModeName;
        if (previous != newModeName)
            waitingClick = null;
        page.CheckButtonsVisibility();
        page.Localize();
        Narration.Clear(clearInstructions: true);
        // Nobody who hears the first page of all has heard of the key for help.
        var help = newModeName == PauseModeName.FirstTimeSetup ? ZVString.Get("narration.pressF1") : null;
        Narration.Set(page.TitleText, -1, page.CurrentActiveContentsLength, ElementType.VerticalMenu, description: help);
        // The name of the page is said with the row that is selected in the end.
        var wanted = FindFirst(page, contentsToSelect);
        page.skipNarration |= wanted >= 0 && wanted != page.CurrentContentIndex;
        if (previous == newModeName || !instantiatedModes.TryGetValue(previous, out var old))
            page.Show(moveWithinOneFrame: true, isReversed: false);
        else
        {
            old.Hide(isGoingBackToLastMode);
            page.Show(moveWithinOneFrame: false, isGoingBackToLastMode);
            if (!isGoingBackToLastMode)
                page.lastModeName = previous;
        }
        if (wanted >= 0)
        {
            page.changeIndexWithSound = false;
            page.moveSelectorInstantly = true;
            page.SelectDirectly(wanted);
            contentsToSelect = [];
        }
        yield return Wait.RealSeconds(SecondsUntilInput);
        inputsLocked = false;
    }

    /// <summary>Builds the page again, because the language or the letters have changed.</summary>
    public IEnumerator<Wait> UpdateCurrentMode()
    {
        inputsLocked = true;
        ShowStatic(true);
        var old = currentMode!;
        var (index, last, category) = (old.CurrentContentIndex, old.lastModeName, old.CurrentCategory.modeName);
        var listPosition = old.ListPosition;
        old.gameObject.Destroy();
        instantiatedModes.Remove(currentModeName);
        for (var change = ChangeMode(currentModeName, isGoingBackToLastMode: false); change.MoveNext(); )
        {
            yield return change.Current;
            // Whoever clicks in the noise means the row that was there.
            currentMode?.ListPosition = listPosition;
        }
        // The change of the page has unlocked the keys at its end.
        inputsLocked = true;
        var page = currentMode!;
        page.lastModeName = last;
        page.ChangeCategory(category);
        page.moveSelectorInstantly = true;
        page.changeIndexWithSound = false;
        page.SelectDirectly(index);
        page.ListPosition = listPosition;
        yield return Wait.Frame;
        ShowStatic(false);
        inputsLocked = false;
    }

    /// <summary>Noise lies over the page while its values change.</summary>
    public IEnumerator<Wait> PlayStaticAnimation(float duration)
    {
        inputsLocked = true;
        ShowStatic(true);
        yield return Wait.RealSeconds(duration);
        ShowStatic(false);
        inputsLocked = false;
    }

    public static AudioSource? PlaySound(string sound, float pitch = 1) =>
        scrConductor.PlayImmediatelyIgnoringTimeScale(sound, 1, ZVUtils.GetMixerGroup(MixerPath.PauseMenu), pitch);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!showing && game.Exists())
            NotePlayedLetters();
        if (!isInSight)
            return;
        Animate();
        if (!showing)
            return;
        if (game is { paused: true } && !editorMode)
            LookThrough();
        if (inputsLocked)
            ZVInput.KeepMenuKeys();
        else if (takesClicks && currentMode is { } page)
            ReadInput(page);
    }

    /// <summary>False while something happens that the player has to wait for, or while he looks through the menu.</summary>
    internal bool takesClicks => !inputsLocked && canvasGroup.alpha >= 1;

    /// <summary>A row was clicked.</summary>
    internal void Click(PauseContentName name)
    {
        if (takesClicks && currentMode is { } page)
            Click(page, name);
        else if (canvasGroup.alpha < 1)
            return;
        else if (currentMode?.CurrentContentData.name == name)
            ZVInput.KeepConfirmation();
        else
            waitingClick = name;
    }

    private void ReadInput(PauseMenuMode page)
    {
        if (waitingClick is { } clicked)
        {
            waitingClick = null;
            Click(page, clicked);
        }
        // The row names this key, which switches the voice everywhere else.
        else if (currentModeName == PauseModeName.NarrationSettings && Engine.Input.GetKeyDown(Key.F8))
            Press(page, PauseContentName.Narration);
        else if (ZVInput.downPress)
            page.CurrentContentIndex++;
        else if (ZVInput.upPress)
            page.CurrentContentIndex--;
        else if (ZVInput.cancelPress)
            Cancel(page);
        else if (Time.unscaledTime < pressesCountFrom)
            return;
        else if (PressedLetter() is { } rows)
            UseLetter(page, rows);
        // Some keys of the players are arrows, too.
        else if (ZVInput.confirmPress)
            StartRoutine(page.SelectContent(-1));
        else if (ZVInput.leftPress || ZVInput.rightPress)
            page.ChangeContentValue(ZVInput.leftPress ? -1 : 1, ZVInput.finerControlIsPressed);
    }

    private static void Click(PauseMenuMode page, PauseContentName name)
    {
        ZVInput.NoteClick();
        page.Click(name);
    }

    private void NotePlayedLetters()
    {
        if (ZVInput.skipPressed)
            playedLetters.Add(ZVInputAction.Skip);
        if (ZVInput.restartPressed)
            playedLetters.Add(ZVInputAction.Restart);
        if (ZVInput.quitPressed)
            playedLetters.Add(ZVInputAction.Quit);
    }

    /// <summary>The entries to which the letter of this frame leads. Null without one, and for a letter that only presses.</summary>
    private PauseContentName[]? PressedLetter()
    {
        if (ZVInput.skipPressed && game is { levelIsSkippable: true } && !playedLetters.Contains(ZVInputAction.Skip))
            return [PauseContentName.Skip, PauseContentName.Dog_Skip];
        if (ZVInput.restartPressed && game is { levelIsRestartable: true } && !playedLetters.Contains(ZVInputAction.Restart))
            return restarts;
        if (ZVInput.quitPressed && !playedLetters.Contains(ZVInputAction.Quit))
            return [PauseContentName.Quit, PauseContentName.Dog_Quit];
        return null;
    }

    /// <summary>Two players share the keyboard, so a letter only selects for them, and the next press decides.</summary>
    private void UseLetter(PauseMenuMode page, PauseContentName[] names)
    {
        var row = FindFirst(page, names);
        if (!game.Exists() || !GC.twoPlayerMode)
            Press(page, names);
        else if (row == page.CurrentContentIndex)
            StartRoutine(page.SelectContent(-1));
        else if (row >= 0)
            page.SelectDirectly(row);
    }

    private void Cancel(PauseMenuMode page)
    {
        page.changeIndexWithSound = false;
        if (currentModeName == firstModeName && Press(page, PauseContentName.Continue, PauseContentName.Dog_Continue))
            return;
        if (page.SelectFirstContentWithName(PauseContentName.Back))
            return;
        page.changeIndexWithSound = true;
        if (currentModeName == PauseModeName.FirstTimeSetup)
            GoTowardsEnd(page);
    }

    /// <summary>Nobody leaves the first questions by mistake: the row that ends them is selected, and then pressed.</summary>
    private void GoTowardsEnd(PauseMenuMode page)
    {
        if (page.CurrentContentData.name == PauseContentName.StartGame)
        {
            StartRoutine(page.SelectContent(-1));
            return;
        }
        // The second press of a double one doesn't press the row yet.
        ZVInput.NoteNewMenu();
        page.SelectDirectly(page.CurrentCategory.rows.FindIndex(static row => row.entry.name == PauseContentName.StartGame));
    }

    /// <summary>Activates the first of these entries that the page shows.</summary>
    private static bool Press(PauseMenuMode page, params ReadOnlySpan<PauseContentName> names)
    {
        foreach (var name in names)
        {
            page.changeIndexWithSound = false;
            if (page.SelectFirstContentWithName(name))
                return true;
        }
        page.changeIndexWithSound = true;
        return false;
    }

    /// <summary>The row of the first of these entries that the page shows, or -1.</summary>
    private static int FindFirst(PauseMenuMode page, IEnumerable<PauseContentName> names) =>
        names
            .Select(name => page.CurrentCategory.rows.FindIndex(row => row.entry.name == name && row.isShown))
            .FirstOrDefault(static row => row >= 0, -1);

    /// <summary>Nobody holds a key any more that was down when the game was paused.</summary>
    private static void LetGo(scnGame scene)
    {
        for (var i = 0; i <= scrHandController.OnTopRoomIndex; i++)
        {
            var hands = scene.GetHandControllerFromInt(i);
            hands.leftArm.Depress();
            hands.rightArm.Depress();
        }
        ZVInput.ForgetMenuKeys();
        // With "only taps", a press counts as held for a while, and that time stood still in the menu.
        ZVInput.p1HoldTime = ZVInput.p2HoldTime = 0;
        Narration.SetInstructions(scene.currentLevel.instructions, NarrationActionName.ToPause);
        scene.levelStart.AskAgain();
        ink.AskAgain();
    }
}
