using System.Numerics;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The scene of the level editor. Its parts do the work: <see cref="ZVEditorBase.model"/> holds the level, <see cref="files"/> opens and saves
/// it, <see cref="commands"/> are what keys and menus do.
/// </summary>
public sealed partial class scnEditor : ZVEditorBase
{
    /// <summary>The smallest screen, in units, on which everything has room.</summary>
    private static readonly Vector2 leastSize = new(640, 360);

    /// <summary>The narrowest screen, in units, on which the tools over the timeline don't cover each other.</summary>
    private const int LeastWidth = 452;
    private const int SmallestScale = 2;
    private const int FreeTimeIndex = 8;
    private const float FadeSeconds = 1;
    private const float MenuFlashSeconds = 0.05f;
    private const string LastFolderKey = "lastFolder";

    public static scnEditor? instance;

    /// <summary>The scene in which the level is tried out, while it is loaded.</summary>
    public static scnGame? gameInstance;

    /// <summary>A level that the editor opens as soon as it starts.</summary>
    public static string customLevelPath = "";

    /// <summary>The editor was opened from the browser of custom levels, and leads back there.</summary>
    public static bool cameFromCustomLevelSelect;

    public new readonly EditorModel model = new();
    public EventConversions conversions = null!;
    public EditorFiles files = null!;
    public PackageOpener links = null!;
    public EditorCharacters characters = null!;
    private RepaintedCharacters repainted = null!;
    public EditorCommands commands = null!;
    internal EditorTyping typing = null!;
    public Canvas canvas = null!;
    public Timeline timelineScript = null!;
    internal BPMCalculator? tempoFinder;
    public ZVInspectorPanelManager inspectorPanelManager = null!;
    public TabSection[] tabSections = [];
    public RectTransform tabPanels = null!;
    public bool tabPanelsHidden;

    /// <summary>The inspector reaches down to the lower edge of the screen, over the tabs.</summary>
    public bool leftPanelIsExpanded;
    public RectTransform leftPanel = null!;
    public RectTransform bottomPanel = null!;
    public RectTransform strip = null!;
    public Text levelTitle = null!;

    /// <summary>Stands behind the title while the level has changes that aren't saved.</summary>
    internal Text unsavedMark = null!;
    public Button menuButton = null!;
    public Button[] undoButtons = null!;
    public Text snapLabel = null!;
    public InputField freeTimeField = null!;
    public EditorPopups popups = null!;
    public ConditionalsPreview conditionalsPreview = null!;
    public ZVDialog dialog = null!;
    public PauseMenu settingsMenu = null!;
    public EditorTutorial tutorial = null!;

    /// <summary>Waits for a click into the game's picture.</summary>
    public ICrosshairPicker? pickerUsingCrosshair;

    /// <summary>A copy of the game's picture, from which colours are taken.</summary>
    public Texture2D? textureForCrosshair;
    public Image fadeTransitionImage = null!;

    public LevelPreview preview = null!;
    public PreviewView view = null!;
    public TransportBar transport = null!;
    public bool xmasSeason;
    public bool canReceiveInput;

    /// <summary>The preview of dialogues.</summary>
    public ZVInk? inkEditor;

    /// <summary>Into how many parts the grid divides a beat. The last number is the author's own.</summary>
    public readonly int[] denominatorValues = [1, 2, 3, 4, 6, 8, 12, 16, 100];
    public int denominatorIndex = 3;

    /// <summary>Pixels of the screen for each unit; -1 until it was chosen.</summary>
    public int scaleFactor = -1;

    /// <summary>The author has agreed to close the editor. Until then, no scene can take its place.</summary>
    public bool isLeaving { get; private set; }

    /// <summary>The panels keep the language in which they were built.</summary>
    private readonly SystemLanguage shownLanguage = ZVString.language;
    private Tab shownTab = Tab.None;
    private bool unsavedIndicatorCheck = true;

    /// <summary>The level's file has the state that was checked last.</summary>
    private bool isSaved = true;

    /// <summary>Nobody has used a keyboard or a mouse here yet. The editor needs them, so whoever has only a pad just wants to leave.</summary>
    private bool hasOnlyPad = true;
    private AnswerDelay padDelay;
    private AnswerDelay tabDelay;

    protected override int FrameOrder => -100;
    protected override int FrameEndOrder => 60;

    public int denominator => denominatorValues[denominatorIndex];
    public bool alwaysShowTooltips => Persistence.levelEditorAlwaysShowTooltips.value;
    public bool commentPlaybackEnabled => Persistence.commentPlaybackEnabled.value;
    public bool undoEnabled
    {
        get => model.history.undoEnabled;
        set
        {
            model.history.undoEnabled = value;
            foreach (var button in undoButtons)
                button.interactable = value;
        }
    }

    /// <summary>What lies on top has the keys for itself.</summary>
    public KeyOwner keysAreFor
    {
        get
        {
            if (isLeaving || FileDialog.isOpen)
                return KeyOwner.Nobody;
            if (settingsMenu.showing)
                return KeyOwner.Settings;
            if (dialog.gameObject.activeSelf)
                return KeyOwner.Question;
            if (popups.takesKeys)
                return KeyOwner.Popup;
            if (!canReceiveInput)
                return KeyOwner.Nobody;
            return tutorial.takesPresses ? KeyOwner.Lesson : KeyOwner.Level;
        }
    }

    /// <summary>Keys are commands, and not meant for a text, an open list or what lies over the level.</summary>
    public bool takesCommands => keysAreFor == KeyOwner.Level && !EventSystem.isTyping && !isListOpen;
    public bool userIsEditingAnInputField => EventSystem.isTyping;

    /// <summary>The arrows, Return and Escape are meant for an open list.</summary>
    public static bool isListOpen => EventSystem.selected?.GetComponent<Dropdown>() is { isOpen: true };

    /// <summary>The button of a pad that goes back in menus. In the scene of the preview, it presses and doesn't cancel.</summary>
    public static bool isPadGoingBack => Input.pads.Any(static pad => pad.GetDown(PadButton.East));

    /// <summary>Nothing lies over the level that pads can answer. If something was closed just now, a second quick press is still meant for it.</summary>
    public bool isPadFree => padDelay.isOverForKeys;

    /// <summary>Keys are meant for a text, for the list of event types or for what lies over the level, and not for the preview's player.</summary>
    public bool isTyping => !takesCommands || selectedControl is { isBase: true };
    public Tab currentTab => model.place.tab;
    public TabSection currentTabSection => tabSections[(int)currentTab];

    // The level's lists and their changes, under the names that other parts call.
    public List<LevelEventControl_Base> eventControls => model.document.eventControls;
    public List<LevelEvent_MakeRow> rowsData => model.document.rowsData;
    public List<LevelEvent_MakeSprite> spritesData => model.document.spritesData;
    public List<LevelEventControl_Base> selectedControls => model.selection.selectedControls;
    public LevelEventControl_Base? selectedControl => model.selection.selectedControl;

    public void Undo() => model.history.Undo();

    public void Redo() => model.history.Redo();

    public string EncodeData() => model.document.Encode();

    /// <summary>What the editor, and the level that it plays, use the players' devices for.</summary>
    public InputContext inputContext
    {
        get
        {
            // Questions and popups are answered with the buttons for menus.
            var isPlaying = keysAreFor == KeyOwner.Level && game is { paused: false };
            var hasShortcuts = tempoFinder is not { takesKeys: true };
            return new InputContext(inkEditor is { visible: true }, padPresses: isPlaying, padPauses: isPlaying, hasShortcuts);
        }
    }

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        instance = null;
        gameInstance = null;
        customLevelPath = "";
        cameFromCustomLevelSelect = false;
    }

    public static string GetLastUsedFilePath() => Preferences.GetString(Persistence.LastFilePathKey, "");

    /// <summary>The folder in which file dialogs begin. Empty if it is gone.</summary>
    public static string GetLastUsedFolder() =>
        Array.Find([Preferences.GetString(LastFolderKey), Path.GetDirectoryName(GetLastUsedFilePath())], Directory.Exists) ?? "";

    /// <summary>Lets file dialogs begin where this file is, which is no level that the author works on.</summary>
    public static void SaveLastUsedFolder(string path) => Preferences.SetString(LastFolderKey, Path.GetDirectoryName(path) ?? "");

    public static void SaveLastUsedFile(string path)
    {
        Preferences.SetString(Persistence.LastFilePathKey, path);
        Preferences.DeleteKey(LastFolderKey);
        // After a crash, the author looks for this level first.
        Preferences.Save();
    }

    /// <summary>Shows a tab. A click on the tab that is already shown folds its panel away.</summary>
    public void ShowTabSection(Tab tab, bool playSound)
    {
        if (tab == currentTab)
        {
            // The first steps ask for a click on this tab, and afterwards the panel must be there. So it must after a double press.
            if (playSound && !tutorial.isRunning && tabDelay.isOverForKeys)
                ToggleTabPanels();
            return;
        }
        tabDelay.Start();
        model.ShowTab(tab);
        if (playSound)
            LevelEditorPlaySound("sndEditorTabClick" + tab, MixerPath.LevelEditorTabClicks);
    }

    /// <summary>Gives the timeline the room of the panel beside it, or shows the panel again.</summary>
    public void ToggleTabPanels()
    {
        tabPanelsHidden = !tabPanelsHidden;
        tabPanels.gameObject.SetActive(!tabPanelsHidden);
        PlaceTimeline();
        LevelEditorPlaySound(
            "sndEditorTogglePanelExpand",
            MixerPath.LevelEditorTabClicks,
            pitch: ZVUtils.PitchSemitonesToPercent(tabPanelsHidden ? -3 : 2)
        );
    }

    /// <summary>Gives a long panel of the inspector the whole height of the screen, or shows the tabs again.</summary>
    public void ToggleExpandLeftPanel()
    {
        leftPanelIsExpanded = !leftPanelIsExpanded;
        PlaceTimeline();
        LevelEditorPlaySound(
            "sndEditorTogglePanelExpand",
            MixerPath.LevelEditorActive,
            pitch: ZVUtils.PitchSemitonesToPercent(leftPanelIsExpanded ? 3 : -2)
        );
    }

    /// <summary>Moves a column to the nearest part of a beat.</summary>
    public double Snap(double column) => Math.Round(column * denominator) / denominator;

    /// <summary>Chooses the next finer or coarser division of a beat.</summary>
    public void CycleSnapValues(int direction)
    {
        denominatorIndex = (denominatorIndex + direction + denominatorValues.Length) % denominatorValues.Length;
        UpdateSnapLabel();
        var isFreeTime = denominatorIndex == FreeTimeIndex;
        LevelEditorPlaySound(
            isFreeTime ? "sndEditorToggleGridFreetime" : "sndEditorToggleGrid",
            MixerPath.LevelEditorTimeline,
            pitch: isFreeTime ? 1 : ZVUtils.PitchSemitonesToPercent(denominatorIndex - 4)
        );
    }

    /// <summary>The author's own division can be changed where the others are only shown.</summary>
    public void UpdateSnapLabel()
    {
        var isFreeTime = denominatorIndex == FreeTimeIndex;
        snapLabel.text = $"1/{denominator}";
        snapLabel.gameObject.SetActive(!isFreeTime);
        freeTimeField.gameObject.SetActive(isFreeTime);
        freeTimeField.SetSilently($"{denominatorValues[FreeTimeIndex]}");
    }

    /// <summary>Sets the author's own division of a beat. What is no number above 0 changes nothing.</summary>
    public void UpdateFreetimeSnapValue(string text)
    {
        if (int.TryParse(text, out var value) && value > 0)
            denominatorValues[FreeTimeIndex] = value;
        UpdateSnapLabel();
    }

    /// <summary>Shows for a moment that a key did what the menu can do too.</summary>
    public void FlashMenuButton()
    {
        menuButton.look = Theme.ToolOn;
        Tween.Call(MenuFlashSeconds, () => menuButton.look = Theme.Tool, new() { unscaled = true, id = GC.NoKillOnReload });
    }

    /// <summary>Makes everything on the screen larger or smaller, as far as the window has room.</summary>
    public void ChangeSize(int by)
    {
        var before = scaleFactor;
        scaleFactor += by;
        SetCanvasScaleFactor();
        var changed = by > 0 ? "sndButtonClickOn" : "sndButtonClick";
        LevelEditorPlaySound(scaleFactor == before ? "sndEditorErrorSmall" : changed, MixerPath.LevelEditorInspectorPanel);
        Persistence.SetLevelEditorScaleFactor(scaleFactor);
    }

    /// <summary>Keeps the scale within what fits on the screen. At first, it is the largest at which everything has room.</summary>
    public void SetCanvasScaleFactor()
    {
        var largest = (int)Math.Min(Screen.width / LeastWidth, Screen.height / scrVfxControl.CanvasHeight);
        if (scaleFactor < 0)
            scaleFactor = (int)Math.Min(Screen.width / leastSize.X, Screen.height / leastSize.Y);
        scaleFactor = Math.Clamp(scaleFactor, SmallestScale, Math.Max(SmallestScale, largest));
        // A very small window has no room even for the smallest size. When it grows, the author's size is back.
        canvas.scaleFactor = Math.Clamp(largest, 1, scaleFactor);
    }

    /// <summary>Shows the tab for windows only if the level or the player's settings need it.</summary>
    public void TryHideWindowTab() =>
        tabSections[WindowsTabIndex]
            .ShowButton(currentTab == Tab.Windows || model.document.eventControls_windows.Count > 0 || Persistence.GetWindowTabEnabled());

    /// <summary>Goes to the tab for windows. The first time, the author is told what dancing windows mean for players.</summary>
    /// <param name="createWindowDance">A dance takes the place that the author has marked.</param>
    public void MoveToWindowTab(bool createWindowDance)
    {
        if (!Persistence.GetSawWindowTab() && !Persistence.GetWindowTabEnabled())
        {
            // Whoever has just read the warning only gets to see the tab, and chooses there whether to make a dance.
            ShowFirstTimeWindowWarning(createWindowDance: false);
            return;
        }
        var marked = selectedControl;
        ShowTabSection(Tab.Windows, playSound: true);
        if (marked is not null)
            model.events.DeleteEventControl(marked, selectControlToTheLeft: false, sound: false);
        if (!createWindowDance)
            return;
        var dance = new LevelEvent_NewWindowDance { barAndBeat = marked?.levelEvent.barAndBeat ?? new BarAndBeat(1, 1) };
        dance.OnCreate();
        model.selection.SelectEventControl(model.events.CreateEventControl(dance, Tab.Windows), sound: false);
    }

    public void ShowFirstTimeWindowWarning(bool createWindowDance) =>
        dialog.Show(
            ZVString.Get("editor.WindowTabWarning"),
            [ZVString.Get("editor.ok"), ZVString.Get("editor.dialog.cancel")],
            answer =>
            {
                dialog.Hide(null);
                if (answer == 1)
                    return;
                Persistence.SetSawWindowTab(true);
                MoveToWindowTab(createWindowDance);
            },
            onEscape: 1
        );

    /// <summary>Shows the tags of events in the panels, or their positions again. Without an event, nobody would see it.</summary>
    public void ToggleTagFields()
    {
        if (selectedControls.Count == 0)
            return;
        tagFieldMode = !tagFieldMode;
        inspectorPanelManager.UpdateUI();
    }

    /// <summary>Asks what becomes of changes that aren't saved, and then goes on, unless the author wants to stay.</summary>
    public void CheckIfNeedsToSaveFile(Action goOn) => files.CheckIfNeedsToSaveFile(goOn);

    /// <summary>Shows the game's settings. The level that plays waits meanwhile.</summary>
    public void ShowSettings()
    {
        PauseIfUnpaused();
        settingsMenu.Show();
    }

    /// <summary>Starts the editor again with the same level, because something has changed that its panels can't follow.</summary>
    public void Restart(Action change) =>
        CheckIfNeedsToSaveFile(() =>
        {
            change();
            customLevelPath = openedFilePath;
            EditorReturn.Keep(this);
            DoSceneChange(scnBase.GoToLevelEditor);
        });

    /// <summary>Starts the editor again in another language, with the same level.</summary>
    public void SwitchLanguageAndRestart(SystemLanguage language) =>
        Restart(() => ZVString.ChangeLanguage(language, setLanguageForVoice: true));

    /// <summary>Fetches newer texts, for developers, and starts the editor again to show them.</summary>
    public void FetchLocalization() => Restart(static () => ZVString.FetchLocalization(ZVString.LocalizationSheet.Strings, page: -1));

    /// <inheritdoc cref="FetchLocalization"/>
    public void FetchInkLocalization() => Restart(static () => ZVString.FetchLocalization(ZVString.LocalizationSheet.Dialogues, page: -1));

    public void AcceptCopyrightAgreement()
    {
        Persistence.SetAcceptedAgreement(true);
        popups.Get<AgreementPopup>().Hide();
    }

    /// <summary>Leaves the editor after the question about unsaved changes.</summary>
    /// <param name="quittingFromWantsToQuit">The window is being closed, and the game ends with the editor.</param>
    public void Quit(bool quittingFromWantsToQuit) =>
        files.CheckIfNeedsToSaveFile(() =>
        {
            view.SaveWindowDance();
            // A dance can have made the window smaller, and the timeline with it.
            if (!LevelUsesWindowDance)
                Persistence.SetLevelEditorTimelineHeight(model.grid.rowCellCount);
            DoSceneChange(() =>
            {
                ZVUtils.SetMixerVolume("LevelMasterVolume", 1);
                if (GC.editorBuild || quittingFromWantsToQuit)
                    App.Quit();
                else if (cameFromCustomLevelSelect)
                    scnBase.GoToCustomLevelSelect();
                else
                    scnBase.GoToMainMenu();
            });
        });

    /// <summary>The window is being closed. With unsaved changes, the question is asked first.</summary>
    public bool ShowQuitDialog()
    {
        if (isLeaving)
            return true;
        // What is being typed is a change, too, and so is a colour that is being chosen.
        typing.HandOver();
        popups.Get<ZVColorPickerPopup>().Hide();
        if (!model.document.hasUnsavedChanges)
        {
            files.Leave();
            return true;
        }
        // A session that ends doesn't wait for the answer.
        files.BackupSave();
        Persistence.SaveSettings();
        settingsMenu.Hide();
        // The level behind a link would take the place of the one that the question is about.
        links.CancelOpeningUrl();
        Quit(quittingFromWantsToQuit: true);
        return false;
    }

    /// <summary>Closes the editor and then goes on.</summary>
    public void DoSceneChange(Action goOn)
    {
        canReceiveInput = false;
        files.Leave();
        // In full screen, the pointer is hidden.
        LeaveFullscreen();
        fadeTransitionImage.catchesPointer = true;
        isLeaving = true;
        Fade(1, goOn);
    }

    public void ShowLevelLoadingError(LevelErrorName error) => dialog.Tell(ZVString.Get($"settingRequirement.{error}"));

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        undoEnabled = Persistence.GetUndoEnabled();
        model.player = static (sound, semitones) =>
            LevelEditorPlaySound(sound, MixerPath.LevelEditorActive, pitch: ZVUtils.PitchSemitonesToPercent(semitones));
        model.grid.rowCellCount = Persistence.GetLevelEditorTimelineHeight();
        model.document.changed += change =>
        {
            unsavedIndicatorCheck = true;
            if ((change & EditorChange.Level) == 0)
                return;
            TryHideWindowTab();
            repainted.LookAgain();
        };
        conversions = new EventConversions(model, Snap);
        files = new EditorFiles(this);
        links = new PackageOpener(this);
        characters = new EditorCharacters(this);
        repainted = new RepaintedCharacters(this);
        commands = new EditorCommands(this);
        typing = new EditorTyping(this);
        preview = new LevelPreview(this);
        scaleFactor = Persistence.GetLevelEditorScaleFactor();
        var now = DateTime.Now;
        xmasSeason = now is { Month: 12, Day: > 20 };
    }

    protected override void OnStart()
    {
        base.OnStart();
        // A level that was played before may still have something to do, and would do it to a scene that is gone.
        Tweens.KillAllExcept(GC.NoKillOnReload, GC.NoKillOnReloadGeneral);
        SetCanvasScaleFactor();
        UpdateSnapLabel();
        // The preview's cameras would draw them too.
        ZVBase.Vfx.topObjects.gameObject.SetActive(false);
        if (customLevelPath == "")
            customLevelPath = ExtensionAssociation.CheckForFileExtension(".zvlevel") ?? "";
        if (customLevelPath == "" || !files.OpenFileWithPath(customLevelPath))
            files.LoadDefaultLevel();
        hasOnlyPad = !EditorReturn.Follow(this);
        customLevelPath = "";
        App.AskBeforeQuit(ShowQuitDialog);
        ExtensionAssociation.CheckExtensionAssociation();
        gameObject.GetOrAddComponent<EditorWebServices>().LoadAllArtists();
        settingsMenu.Initialize();
        // The menu belongs to a camera, over which the editor's panels would lie.
        settingsMenu.toggleVisibility = show =>
        {
            canvas.gameObject.SetActive(!show);
            if (!show)
                StartRoutine(FollowLanguage());
        };
        dialog.onShow = () =>
        {
            // The key that answers is no letter of a text behind the question.
            typing.HandOver();
            EventSystem.selected = null;
            LeaveFullscreen();
        };
        // After a level that was played outside, levels are chosen elsewhere again.
        if (scnBase.currentLevelSelect == GC.SceneLevelEditor)
            scnBase.currentLevelSelect = null;
        if (scnBase.errorLoadingLevel)
            dialog.Tell(scnBase.TakeLevelError());
        if (!Persistence.GetAcceptedAgreement())
            popups.Get<AgreementPopup>().Show();
        canReceiveInput = true;
        Fade(0, null);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        gameInstance = scnBase.instance as scnGame;
        preview.Update();
        // What the author has just discarded would be offered again.
        if (!isLeaving)
            files.UpdateBackup();
        repainted.Update();
        // The scene of the preview reads the devices too, but only after the keys of the editor were handled.
        ZVInput.Update();
        if (keysAreFor != KeyOwner.Level || popups.hasOpen)
            padDelay.Start();
        hasOnlyPad &= !Input.anyKeyDown;
        // While the level plays, the button that goes back presses, and the one that pauses leads out.
        if (hasOnlyPad && isPadFree && (isPlaying ? ZVInput.cancelPress : isPadGoingBack))
            Quit(quittingFromWantsToQuit: false);
        if (keysAreFor == KeyOwner.Popup)
            commands.RunInPopup();
        if (keysAreFor is KeyOwner.Popup or KeyOwner.Level)
            commands.GoToNextField();
        if (keysAreFor == KeyOwner.Level)
            commands.RunKeys();
        // The picture still asks for a press, or shows the level at the bar that was chosen.
        var waits = gameInstance is null || scrubbing && gameInstance is { startTheGameCalled: false };
        if (waits && !preview.isLoading && !isTyping && LevelStart.IsPressedInEditor())
            preview.PlayPause();
    }

    protected override void OnApplicationFocus(bool focused)
    {
        base.OnApplicationFocus(focused);
        // What the author paints elsewhere is compared with what was there when he left.
        repainted.LookAgain();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // Whoever has finished a text wants to use the keys again.
        if (
            (Input.GetKeyDown(Key.Return) || Input.GetKeyDown(Key.KeypadEnter) || Input.GetKeyDown(Key.Escape))
            && EventSystem.selected?.GetComponent<InputField>() is { isFocused: false }
        )
            EventSystem.selected = null;
        typing.Follow();
        SetCanvasScaleFactor();
        EditorScene.Arrange(this);
        if (shownTab != currentTab)
            ShowCurrentTab();
        // While something is dragged, each frame changes the level.
        if (unsavedIndicatorCheck && !Input.GetMouseButton(0))
            CompareWithFile();
        unsavedMark.gameObject.SetActive(!isSaved || typing.isAhead);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        App.StopAskingBeforeQuit(ShowQuitDialog);
        files.Close();
        preview.picture?.Release();
        if (instance != this)
            return;
        instance = null;
        gameInstance = null;
    }

    private void CompareWithFile()
    {
        unsavedIndicatorCheck = false;
        levelTitle.text = files.levelName;
        var end = Math.Min(levelTitle.preferredWidth, levelTitle.rectTransform.width);
        unsavedMark.rectTransform.Put(Engine.TextAnchor.MiddleLeft, end + 3, 0, 0, EditorLook.FileStripHeight);
        var level = model.document.TakeSnapshot();
        isSaved = model.document.IsSaved(level);
        preview.CompareWith(level);
    }

    private IEnumerator<Wait> FollowLanguage()
    {
        yield return Wait.Frame;
        var chosen = ZVString.language;
        // The settings may have led out of the editor already, or to a question.
        if (chosen == shownLanguage || isLeaving || dialog.gameObject.activeSelf)
            yield break;
        // Until the editor starts again, it keeps the language of its panels, because the author may still cancel to save first.
        Speak(shownLanguage);
        Restart(() => Speak(chosen));

        static void Speak(SystemLanguage language)
        {
            ZVString.ChangeLanguage(language, setLanguageForVoice: false);
            Persistence.SaveSettings();
        }
    }

    /// <summary>The timeline begins where the panels beside it end.</summary>
    private void PlaceTimeline()
    {
        var left = tabPanelsHidden ? EditorLook.HiddenPanelWidth : EditorLook.SidePanelWidth;
        ((RectTransform)timelineScript.transform).Fill(leftPanelIsExpanded ? EditorLook.InspectorWidth : left);
    }

    private void ShowCurrentTab()
    {
        shownTab = currentTab;
        foreach (var section in tabSections)
            section.SetVisible(section.tab == currentTab, animated: true);
        TryHideWindowTab();
    }

    private void Fade(float alpha, Action? then)
    {
        Tweens.Kill(fadeTransitionImage);
        fadeTransitionImage.TweenAlpha(
            alpha,
            FadeSeconds,
            new()
            {
                ease = Ease.OutQuint,
                unscaled = true,
                id = GC.NoKillOnReload,
                onComplete = then,
            }
        );
    }
}
