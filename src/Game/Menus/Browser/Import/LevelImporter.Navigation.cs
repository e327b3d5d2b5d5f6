/*
 * Opens and closes the import panel, decides what is seen for each ContentName, and reads keys and
 * the pointer. Setting Showing runs Toggle, which empties the panel, brings back the start screen
 * and begins the slide; ShowContent switches between the contents. InitializeNavigation has to run
 * before the first frame. OnFrame follows the pointer first and then, unless input is blocked,
 * gives the keys to the field for links, to the line chosen in ImportLineChoice, or to the row of
 * buttons. ShowButtonOf and LeaveList pass the selection between lines and row.
 */
namespace Zomvara;

public sealed partial class LevelImporter
{
    private const float HiddenY = -200;
    private const float HiddenArrowX = -20;
    private const float ShownArrowX = 4;
    private const float LightSeconds = 0.5f;
    /// <summary>
    /// After this time the panel takes input, although its slide ends a little later, at 0.56 + 0.4
    /// = 0.96 seconds.
    /// </summary>
    private const float SecondsToOpen = 0.8f;
    /// <summary>
    /// The browser takes input again after this time, while the panel is still sliding away for
    /// SecondsToOpen.
    /// </summary>
    private const float SecondsToClose = 0.24f;
    private const int PixelFontSize = 8;
    private const int SmallFontSize = 6;

    /// <summary>Nobody types so many letters in one frame, so they were pasted.</summary>
    private const int PastedLength = 6;

    /// <summary>The keys that the row of shortcuts shows while the panel is open.</summary>
    public List<Key> shortcuts = [Key.Tab, Key.Escape, Key.F, Key.Space];

    /// <summary>All buttons of the bar in their order. Some are hidden.</summary>
    public List<Button> topButtons = [];
    /// <summary>
    /// Set before CurrentTopButtonIndex to have the new button announced. The setter clears it, so
    /// it holds for one change.
    /// </summary>
    public bool didCurrentTopButtonIndexChangeByUserInput;

    /// <summary>The line or heading that shows its buttons, because the pointer is on it.</summary>
    public GameObject? lastToggleableButtonContent;

    public Button closeButton = null!;
    public Button insertUrl = null!;
    public Button browseButton = null!;
    public Button installButton = null!;
    public Button stopButton = null!;
    public Text stopButtonLabel = null!;
    public Button startOverButton = null!;
    public Button backToLevelsInstalledButton = null!;
    public Button draggableBrowseButton = null!;
    public Button addFromUrlButton = null!;
    public Button addButton = null!;
    public Button removeButton = null!;
    public Button checkIssuesButton = null!;
    public Button clearButton = null!;

    /// <summary>Here wait the buttons that no line shows.</summary>
    public Transform toggleButtonsDefaultParent = null!;

    /// <summary>Keeps clicks from what lies behind the panel.</summary>
    public Image fadeBackground = null!;

    /// <summary>Darkens what lies behind the panel.</summary>
    public NightPrint night = null!;

    /// <summary>The ambulance, whose lights change.</summary>
    public Image lights = null!;
    public RectTransform screenContainer = null!;
    public RectTransform closeArrow = null!;
    public GameObject insertURlContainer = null!;
    public GameObject infoScrollViewContainer = null!;
    public GameObject draggableContainer = null!;
    public GameObject issuesContainer = null!;

    /// <summary>Called when the panel opens (true) or begins to close. The browser makes room for it, or takes its place again.</summary>
    public Action<bool>? onToggled;

    /// <summary>Called when the panel is gone.</summary>
    public Action? onHidden;

    private readonly ImportLineChoice lineChoice;
    /// <summary>
    /// Filled by InitializeNavigation. OnFrame divides by its count, so it may not be empty once
    /// frames run.
    /// </summary>
    private IReadOnlyList<Sprite> lightFrames = [];
    private bool showing;
    /// <summary>
    /// A place among the visible buttons and not in topButtons, so the same number can mean another
    /// button after ShowContent.
    /// </summary>
    private int currentTopButtonIndex;
    private bool canToggleClearButton = true;
    /// <summary>
    /// The frame in which a pasted link is acknowledged; -1 matches no frame.
    /// </summary>
    private int frameToSelectAddButton = -1;
    private int lastUrlInputTextLength;
    /// <summary>
    /// Begins with each ShowContent. Until it is over, clicks on buttons that have just changed
    /// places are ignored.
    /// </summary>
    private AnswerDelay buttonDelay;

    /// <summary>Begins when lines are removed. The next line is there at once, with its button.</summary>
    private AnswerDelay removalDelay;

    public bool Showing
    {
        get => showing;
        set
        {
            if (showing == value)
                return;
            showing = value;
            Toggle();
        }
    }

    /// <summary>Headings offer to clear their lines.</summary>
    public bool CanToggleClearButton
    {
        get => canToggleClearButton;
        set
        {
            canToggleClearButton = value;
            // A button that is already shown has to go as well, since it was offered under the old
            // rule.
            if (!value)
                HideToggleableButtons();
        }
    }

    /// <summary>Counts only the buttons that are shown.</summary>
    public int CurrentTopButtonIndex
    {
        get => currentTopButtonIndex;
        set
        {
            // With three visible buttons, 0 to 2 are taken. A 3 or a -1 leaves the index as it is
            // and plays the border sound.
            var isThere = value >= 0 && value < VisibleTopButtons().Count();
            if (isThere)
                currentTopButtonIndex = value;
            else
                PlaySound("sndPagerCursorBorder");
            // The current button is selected even when the new index was refused, which brings the
            // selection back from a line of the list. If no button is visible there, nothing is
            // selected.
            if (CurrentTopButton is { } current)
            {
                Select(current);
                if (isThere && didCurrentTopButtonIndexChangeByUserInput)
                    TellTopButton(current);
            }
            didCurrentTopButtonIndexChangeByUserInput = false;
        }
    }

    public Button? CurrentTopButton => VisibleTopButtons().ElementAtOrDefault(currentTopButtonIndex);

    /// <summary>The buttons of which a line or heading shows one.</summary>
    internal Button[] lineButtons => [removeButton, checkIssuesButton, clearButton];

    /// <summary>
    /// The container itself is the state, so whatever hides the field also gives the keys back to
    /// the panel.
    /// </summary>
    private bool isTypingUrl => insertURlContainer.activeSelf;

    public LevelImporter() => lineChoice = new ImportLineChoice(this);

    // The field for links

    public void ToggleInsertUrlContainer_Public(bool show) => ToggleInsertUrlContainer(show, select: true, playSound: true);

    /// <summary>Shows or hides the field for links.</summary>
    /// <param name="select">The selection moves into the field, or back to the button that opened it.</param>
    public void ToggleInsertUrlContainer(bool show, bool select, bool playSound)
    {
        // The field hides the list, and a line's button with it.
        lineChoice.Leave();
        insertURlContainer.SetActive(show);
        // The start screen has its own container. The other contents hide the list and the buttons
        // that work on it.
        if (CurrentContentName == ContentName.InstallLevelsDraggable)
            draggableContainer.SetActive(!show);
        else
            foreach (
                var shown in new[] { infoScrollViewContainer, insertUrl.gameObject, browseButton.gameObject, installButton.gameObject }
            )
                shown.SetActive(!show);
        // Letters and the space belong to the field while it is open.
        shortcuts.RemoveAll(static key => key is Key.F or Key.Space);
        // Both were taken out just before, so hiding a field that is already hidden doesn't list
        // them twice.
        if (!show)
            shortcuts.AddRange([Key.F, Key.Space]);
        UpdateShortcuts();
        if (playSound)
        {
            if (show)
                PlaySound("sndImportMainButtonClick");
            else
                PlayHammer();
        }
        if (show && select)
            urlInput.ActivateInputField();
        else if (!show && select)
        {
            if (CurrentContentName == ContentName.InstallLevelsDraggable)
                Select(addFromUrlButton);
            else
                CurrentTopButtonIndex = Math.Max(0, VisibleTopButtons().ToList().IndexOf(insertUrl));
        }
        // A silent change comes from Toggle or Install, which do their own telling.
        if (!playSound)
            return;
        if (show)
            NarrateURLInput();
        else
            NarrateContext();
    }

    /// <summary>Selects a button as a key would, so that it also looks selected.</summary>
    public static void Select(Selectable control) => control.Select();

    // Buttons that appear where the pointer is

    public void HideToggleableButtons()
    {
        // A shown button is a child of its line, so it is taken back before the line can go.
        // Without its action, it no longer holds on to that line either.
        foreach (var button in lineButtons)
        {
            button.gameObject.SetActive(false);
            button.transform.SetParent(toggleButtonsDefaultParent, keepWorldPlace: false);
            button.onClick = null;
        }
        lastToggleableButtonContent = null;
    }

    /// <summary>Shows the button of a line or heading, and hides that of the last one.</summary>
    internal void ShowButtonOf(GameObject? content)
    {
        // Comes first because it also clears lastToggleableButtonContent, which is set right
        // after.
        HideToggleableButtons();
        lastToggleableButtonContent = content;
        if (content?.GetComponent<ImportLevel>() is { } level)
            ShowLevelToggleableButtons(level);
        else if (content?.GetComponent<LevelImporterInfoSection>() is { } section)
            ShowSectionClearButton(section);
    }

    /// <summary>The keys belong to the row of buttons again.</summary>
    internal void LeaveList()
    {
        // A step of 0 drops the chosen line and selects the button of the row that was current
        // before.
        MoveTopButton(0);
    }

    public void ShowLevelToggleableButtons(ImportLevel level)
    {
        // A line gets one button at most. A waiting package can be removed unless it is part of
        // the running installation; a refused one can be looked into once nothing is being
        // installed.
        if (level.canToggleRemoveButton && toInstallIS.levels.Contains(level))
            ShowIn(level, removeButton, "sndImportClearButtonHighlight", () => RemoveImportedLevel(level));
        else if (level.canToggleCheckIssuesButton && !isInstalling)
            ShowIn(level, checkIssuesButton, "sndImportIssuesButtonHighlight", () => CheckLevelsIssues(level));
    }

    public void ShowSectionClearButton(LevelImporterInfoSection section)
    {
        if (CanToggleClearButton)
            ShowIn(section, clearButton, "sndImportClearButtonHighlight", () => ClearSection(section));
    }

    // Narration

    public void NarrateContext()
    {
        var (element, count) = CurrentContentName switch
        {
            ContentName.InstallLevelsDraggable => (ElementType.VerticalList, 2),
            ContentName.InstallLevelsList => (ElementType.HorizontalList, 3),
            ContentName.LevelsInstalled => (ElementType.HorizontalList, 1),
            _ => (ElementType.None, -1),
        };
        Narration.Set(titleText.text, element, count);
        NarrateItem(-1);
    }

    public void NarrateItem(int index)
    {
        // The words come from the selected control, so the selection has to be made before this is
        // called. With nothing selected it stays silent.
        if (EventSystem.selected is not { } selected)
            return;
        Narration.Say(
            selected.GetComponentInChildren<Text>()?.text ?? "",
            NarrationCategory.Navigation,
            index,
            -10,
            ElementType.Button,
            actions: [NarrationActionName.ToSelect, NarrationActionName.ToNavigateVertical]
        );
    }

    public void NarrateURLInput() =>
        Narration.Say(
            ZVString.Get("editor.PublishLevel.addURLInstructions"),
            NarrationCategory.Navigation,
            -1,
            -1,
            ElementType.Inputfield,
            actions: [NarrationActionName.ToConfirmMultiline, NarrationActionName.ToCancelEscape]
        );

    public void NarrateInfoSection(LevelImporterInfoSection section)
    {
        if (section.levels.Count > 0)
            Narration.Say(section.titleText.text, NarrationCategory.Notification);
    }

    /// <summary>
    /// If the flag stayed set after the panel was switched off, Install would return at once from
    /// then on.
    /// </summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        // The routine that installs has ended with the panel.
        isInstalling = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // OnFrameEnd noticed the paste and named the next frame, which is this one.
        if (frameToSelectAddButton == Time.frameCount)
            AcknowledgePaste();
        // Each picture stays for half a second: after 1.2 seconds it is number 2, and the
        // remainder starts the row over. Unscaled time keeps the lights going when the game's time
        // stands still.
        lights.sprite = lightFrames[(int)(Time.unscaledTime / LightSeconds) % lightFrames.Count];
        // Runs before the keys are read, so that a key steps on from the button that is selected
        // now.
        FollowPointer();
        UpdateToggleableButtons();
        if (showing && cls.CanReceiveInput)
            ReadKeys();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var length = urlInput.text.Length;
        // Going from 10 to 17 letters in one frame counts as pasted, from 10 to 16 doesn't.
        if (length > lastUrlInputTextLength + PastedLength)
            frameToSelectAddButton = Time.frameCount + 1;
        // Kept for shorter texts too, so that after the field was emptied the next paste is
        // measured from 0.
        lastUrlInputTextLength = length;
    }

    // Opening and closing

    private void InitializeNavigation()
    {
        // This order is the one in which the keys walk through the row. The hidden ones are
        // skipped by VisibleTopButtons.
        topButtons = [insertUrl, browseButton, installButton, stopButton, startOverButton, backToLevelsInstalledButton];
        insertUrl.onClick = addFromUrlButton.onClick = () => ToggleInsertUrlContainer_Public(show: true);
        browseButton.onClick = draggableBrowseButton.onClick = Browse;
        installButton.onClick = Unhurried(Install_Public);
        stopButton.onClick = Unhurried(Stop);
        startOverButton.onClick = Unhurried(StartOver);
        backToLevelsInstalledButton.onClick = BackToLevelsInstalled;
        addButton.onClick = ValidateUrl;
        closeButton.onClick = Close;
        lightFrames = Resources.LoadSheet("Menus/browser/importer").frames;
        if (urlInput.placeholder is Text placeholder)
            MenuWords.SetInFont(placeholder, placeholder.text);
        urlInput.onValueChanged += FitUrlFont;
        // Brings the line buttons into the state that ShowButtonOf expects: hidden, without an
        // action, and under their default parent.
        HideToggleableButtons();
        ResetStopButton();
        screenContainer.anchoredY = HiddenY;
        closeArrow.anchoredX = HiddenArrowX;

        // These take each other's place. Whoever presses "Install" twice doesn't want to stop.
        Action Unhurried(Action action) =>
            () =>
            {
                if (buttonDelay.isOverForClicks)
                    action();
            };
    }

    private void Toggle()
    {
        // Input is held back in both directions, and UnblockInput gives it back.
        if (showing)
            cls.WaitForOpening();
        else
            cls.CanReceiveInput = false;
        gameObject.SetActive(true);
        // Opening and closing both begin with empty lists, so packages that still waited are
        // dropped. ShowContent below counts the lists and has to come later.
        ClearSections();
        urlInput.text = "";
        // Goes by the old content and may show buttons that don't belong to the start screen.
        // ShowContent puts that right, so the order matters.
        ToggleInsertUrlContainer(show: false, select: false, playSound: false);
        ShowContent(ContentName.InstallLevelsDraggable);
        // The panel may be gone before this ends, but its scene isn't.
        cls.StartRoutine(UnblockInput(showing));
        Move();
        PlaySound(showing ? "sndImportPanelOpen" : "sndImportPanelClose");
        onToggled?.Invoke(showing);
        if (showing)
            NarrateContext();
    }

    private IEnumerator<Wait> UnblockInput(bool opened)
    {
        yield return Wait.RealSeconds(opened ? SecondsToOpen : SecondsToClose);
        // The panel was turned the other way during the wait. The routine of that later change
        // unblocks the input at its own time.
        if (opened != showing)
            yield break;
        // The panel shows its own keys. After closing, the ward and an empty library get their
        // rows back here; otherwise the row isn't touched.
        if (opened)
            UpdateShortcuts();
        else if (cls.ShowingWard)
            cls.infoPanel?.UpdateShortcutsRow(scnCLS.WardShortcuts);
        else if (cls.levelsData.Count == 0)
            cls.infoPanel?.UpdateShortcutsRow(scnCLS.LibraryEmptyShortcuts);
        cls.CanReceiveInput = true;
    }

    private void Move()
    {
        // An unfinished closing would end in Hide and switch off a panel that has just been opened
        // again.
        Tweens.Kill(closeArrow);
        Tweens.Kill(screenContainer);
        if (showing)
        {
            var slideIn = new TweenOptions
            {
                ease = Ease.OutBack,
                overshoot = 1.1f,
                delay = 0.56f,
                unscaled = true,
            };
            night.Fade(1, SecondsToOpen);
            closeArrow.TweenAnchoredX(ShownArrowX, 0.4f, slideIn);
            screenContainer.TweenAnchoredY(0, 0.4f, slideIn);
            return;
        }
        night.Fade(0, SecondsToOpen);
        closeArrow.TweenAnchoredX(HiddenArrowX, SecondsToOpen, new() { ease = Ease.OutBack, unscaled = true });
        // The panel stays active until it is out of sight, because Hide is called when this tween
        // ends.
        screenContainer.TweenAnchoredY(
            HiddenY,
            SecondsToOpen,
            new()
            {
                ease = Ease.OutBack,
                overshoot = 1.05f,
                unscaled = true,
                onComplete = Hide,
            }
        );
    }

    private void Hide()
    {
        // Switching the object off runs OnDisable, so isInstalling is already cleared when
        // onHidden is called.
        gameObject.SetActive(false);
        onHidden?.Invoke();
    }

    // What is shown

    private void ShowContent(ContentName content)
    {
        CurrentContentName = content;
        // The buttons change places below, so clicks meant for the old ones are held off from here
        // on.
        buttonDelay.Start();
        var isChoosing = content is ContentName.InstallLevelsDraggable or ContentName.InstallLevelsList;
        var isList = content == ContentName.InstallLevelsList;
        var hasWaiting = toInstallIS.levels.Count > 0;
        // Files that are dropped during an installation wait for the next one.
        dragAndDrop.gameObject.SetActive(content != ContentName.Issues);
        draggableContainer.SetActive(content == ContentName.InstallLevelsDraggable);
        issuesContainer.SetActive(content == ContentName.Issues);
        infoScrollViewContainer.SetActive(content is not (ContentName.InstallLevelsDraggable or ContentName.Issues));
        insertURlContainer.SetActive(false);
        insertUrl.gameObject.SetActive(isList);
        browseButton.gameObject.SetActive(isList);
        // The "or" belongs to the pattern, so waiting packages are needed in both cases. After an
        // installation the button is seen if a stop left some behind or new ones were dropped
        // meanwhile.
        installButton.gameObject.SetActive(hasWaiting && content is ContentName.InstallLevelsList or ContentName.LevelsInstalled);
        stopButton.gameObject.SetActive(content == ContentName.Installing);
        startOverButton.gameObject.SetActive(content == ContentName.LevelsInstalled);
        backToLevelsInstalledButton.gameObject.SetActive(content == ContentName.Issues);
        closeButton.gameObject.SetActive(content != ContentName.Installing);
        // One installed level is enough for "levelsInstalled", even beside errors. If a stop came
        // before any package was finished, both lists are empty and the title is "installLevels"
        // again.
        MenuWords.Set(
            titleText,
            ZVString.Get(
                Texts
                    + content switch
                    {
                        ContentName.Installing => "installing",
                        ContentName.LevelsInstalled when installedIS.levels.Count > 0 => "levelsInstalled",
                        ContentName.LevelsInstalled when errorsIS.levels.Count > 0 => "issues",
                        ContentName.Issues => "issues",
                        _ => "installLevels",
                    }
            )
        );
        // Taken out first, so that the key is listed once and only while the close button is seen.
        shortcuts.Remove(Key.Escape);
        if (closeButton.gameObject.activeSelf)
            shortcuts.Add(Key.Escape);
        UpdateShortcuts();
        lineChoice.Leave();
        HideToggleableButtons();
        // If the install button is hidden, IndexOf gives -1 and the first visible button is
        // selected. The start screen shows none of the row and selects its own button, but not
        // while the panel closes.
        if (VisibleTopButtons().Any())
            // What was chosen is there to be installed.
            CurrentTopButtonIndex = Math.Max(0, VisibleTopButtons().ToList().IndexOf(installButton));
        else if (showing)
            Select(draggableBrowseButton);
    }

    private void ResetStopButton()
    {
        // Undoes what Stop did to the button. Without this, the next installation couldn't be
        // stopped.
        stopButton.interactable = true;
        stopButtonLabel.text = ZVString.Get(Texts + "stop");
    }

    /// <summary>
    /// The row gets a copy, so a change to the list is seen after the next call of this method.
    /// </summary>
    private void UpdateShortcuts() => cls.infoPanel?.UpdateShortcutsRow([.. shortcuts]);

    /// <summary>
    /// Looks at the buttons anew each time it is walked through. activeSelf ignores the parents, so
    /// it also works while the panel itself is switched off.
    /// </summary>
    private IEnumerable<Button> VisibleTopButtons() => topButtons.Where(static button => button.gameObject.activeSelf);

    /// <summary>
    /// The other buttons of the row are selected without a sound or words of their own.
    /// </summary>
    private void TellTopButton(Button button)
    {
        if (button == browseButton)
            TellButton("sndImportMainButtonHighlight", 2, 1);
        else if (button == insertUrl)
            TellButton("sndImportMainButtonHighlight", -2, 2);
        else if (button == installButton)
            TellButton("sndImportInstallButtonHighlight", 0, 3);
    }

    private void TellButton(string sound, float semitones, int item)
    {
        PlaySound(sound, semitones);
        NarrateItem(item);
    }

    // Keys

    private void ReadKeys()
    {
        var enter = ZVInput.confirmPress;
        // The order of these cases is the rule. An open field comes first, so that F is a letter
        // there. Cancel then leaves a chosen line before it closes the panel, and does nothing
        // while the close button is hidden. Up enters the list if it has lines; down without a
        // chosen line is refused by Move and goes on to the row of buttons.
        if (isTypingUrl)
            ReadKeysOfUrl();
        else if (Engine.Input.GetKeyDown(Key.F))
            scrVfxControl.SetFullscreen(App.window is { fullScreen: false });
        else if (ZVInput.cancelPress && lineChoice.any)
            LeaveList();
        else if (ZVInput.cancelPress && closeButton.gameObject.activeSelf)
        {
            // Who cancels while small packages are installed sees first what became of them.
            if (CurrentContentName != ContentName.LevelsInstalled || buttonDelay.isOverForClicks)
                Close();
        }
        else if (CurrentContentName == ContentName.InstallLevelsDraggable)
            ReadKeysOfStart(enter);
        else if (ZVInput.upPress && lineChoice.Move(-1) || ZVInput.downPress && lineChoice.Move(1))
            return;
        else if (ZVInput.upPress || ZVInput.leftPress)
            MoveTopButton(-1);
        else if (ZVInput.downPress || ZVInput.rightPress)
            MoveTopButton(1);
        else if (enter && !lineChoice.Confirm())
            CurrentTopButton?.Click();
    }

    private void ReadKeysOfUrl()
    {
        // While the add button is selected, confirming is enough. In the field it takes Control
        // and Return, as Return alone is left to the field.
        if (ZVInput.cancelPress)
        {
            ToggleInsertUrlContainer_Public(show: false);
            // Escape, pressed twice, would close the panel too, and forget what waits there.
            ZVInput.NoteNewMenu();
        }
        else if (addButton.isSelected ? ZVInput.confirmPress : Engine.Input.control && Engine.Input.GetKeyDown(Key.Return))
        {
            ValidateUrl();
            PlaySound("sndImportMainButtonClick");
        }
    }

    private void ReadKeysOfStart(bool enter)
    {
        // The row of buttons is hidden on this screen, so its two buttons are chosen directly: up
        // or left for the first, down or right for the second.
        if (ZVInput.upPress || ZVInput.leftPress)
            Choose(draggableBrowseButton, 2, 1);
        else if (ZVInput.downPress || ZVInput.rightPress)
            Choose(addFromUrlButton, -2, 2);
        else if (enter && addFromUrlButton.isSelected)
            ToggleInsertUrlContainer_Public(show: true);
        // It is chosen in place of the last line or of "More levels". Nobody who presses those twice means to press it.
        else if (enter && buttonDelay.isOverForClicks)
            Browse();

        void Choose(Button button, float semitones, int item)
        {
            // With two buttons, pressing towards the one that is already selected means the end of
            // the list.
            if (button.isSelected)
            {
                PlaySound("sndPagerCursorBorder");
                return;
            }
            Select(button);
            TellButton("sndImportMainButtonHighlight", semitones, item);
        }
    }

    private void MoveTopButton(int way)
    {
        // The line has to let go first, or the keys would still belong to it after a button of the
        // row is selected.
        if (lineChoice.any)
        {
            lineChoice.Leave();
            HideToggleableButtons();
        }
        // Has to stand before the change, because the setter reads it and clears it.
        didCurrentTopButtonIndexChangeByUserInput = true;
        CurrentTopButtonIndex += way;
    }

    // The pointer and pasted links

    /// <summary>A pointer that moves over the buttons chooses one, too.</summary>
    private void FollowPointer()
    {
        // Finds -1 while something outside the row is selected, such as the button of a line. The
        // old index is then kept, and LeaveList can return to it.
        var chosen = VisibleTopButtons().ToList().FindIndex(static button => button.isSelected);
        // Sets the field and not the property, which would select and sound again in each frame.
        if (chosen >= 0)
            currentTopButtonIndex = chosen;
    }

    private void UpdateToggleableButtons()
    {
        // A line chosen by keys keeps its button until the pointer moves. Then the line is left,
        // and what lies under the pointer counts.
        if (lineChoice.pointerRests)
            return;
        if (lineChoice.any)
            LeaveList();
        var pointed = EventSystem.pointed;
        var level = pointed?.GetComponentInParent<ImportLevel>();
        var section = pointed?.GetComponentInParent<LevelImporterInfoSection>();
        // A line comes before the heading section around it. If the pointer is on neither, this is
        // null, and ShowButtonOf just hides the last button.
        var content = level?.gameObject ?? section?.gameObject;
        // Without this comparison the button would be moved and its sound played in each frame.
        if (content != lastToggleableButtonContent)
            ShowButtonOf(content);
    }

    private void ShowIn(Component line, Button button, string sound, Action onClick)
    {
        // The new parent may shift the button, so its own x is remembered and set again, with y at
        // 0 on the line.
        var x = button.rectTransform.anchoredX;
        button.transform.SetParent(line.transform, keepWorldPlace: false);
        button.rectTransform.anchoredPosition = new(x, 0);
        button.onClick = () =>
        {
            // Asked at the click and not when the button appears, so the button of the line that
            // moves up after a removal is seen at once but can't be pressed by the same haste.
            if (removalDelay.isOverForNext)
                onClick();
        };
        button.gameObject.SetActive(true);
        PlaySound(sound);
    }

    private void AcknowledgePaste()
    {
        // With this button selected, ReadKeysOfUrl takes a plain confirmation, so a pasted link
        // needs one more key and no Control.
        Select(addButton);
        Narration.Stop();
        Narration.Say(ZVString.Get("narration.pasteSuccess"), NarrationCategory.Notification);
        Narration.Say(ZVString.Get("narration.pressEnterToConfirm"), NarrationCategory.Instruction);
    }

    private void FitUrlFont(string text)
    {
        // The letters typed so far decide about the font, and the size follows it: 8 for the pixel
        // font, 6 for others. It runs again with each change of the text.
        var words = urlInput.textComponent;
        words.font = ZVString.GetAppropiateFontForString(text);
        words.fontSize = words.font == ZVConstants.data.latinFontPack.pixelFont.font ? PixelFontSize : SmallFontSize;
    }
}
