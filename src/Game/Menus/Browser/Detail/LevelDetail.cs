/*
 * Runs the television beside the wheel, which is both a display and a menu. ShowContent picks the
 * visible container, while currentOptionScreenName picks the list of rows, so the methods that
 * show something set the screen name before they mark a row. ShowLevelData fills the picture,
 * author and difficulty, and SelectLevel then opens the rows that DeselectLevel closes again. Each
 * frame OnFrame passes the keys to ReadKeys, and the mouse comes in through Point and Click; both
 * paths meet in CurrentOptionIndex, ChangeValue and SelectSetting. Deleting stays inside its row,
 * where two answers take over the same keys and clicks.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>What the television of the browser shows.</summary>
public enum DetailContent
{
    Ward,
    Loading,
    NoLevels,
    NeverSelected,
    Level,
    Errors,
    Search,
}

/// <summary>
/// The television beside the wheel. It shows the current level; when the level is selected, it becomes a menu of all that can be done with it.
/// </summary>
public sealed class LevelDetail : ZVBase
{
    /// <summary>The menus of the television.</summary>
    public enum ScreenName
    {
        NoLevelsFound = 1,
        PlayableLevel = 2,
        NonPlayableLevel = 3,
        Description = 4,
    }

    /// <summary>
    /// SelectSetting and NarrateSetting switch on these names. A row's place in its menu comes from
    /// the option arrays and not from these numbers, and several rows may share a name, as the
    /// links to artists do.
    /// </summary>
    public enum DetailOptionName
    {
        ArtistLink = -2,
        ExpandDescription = -1,
        LevelSpeed = 0,
        StartLevel,
        EditLevel,
        CheckErrors,
        DeleteLevel,
        ShowInFolder,
        OpenLevelsFolder,
        Reload,
        ImportLevels,
        ShowInWorkshop,
        Unsubscribe,
    }

    /// <summary>These need the level's folder.</summary>
    private static readonly DetailOptionName[] filesOptions =
    [
        DetailOptionName.StartLevel,
        DetailOptionName.EditLevel,
        DetailOptionName.CheckErrors,
        DetailOptionName.DeleteLevel,
        DetailOptionName.ShowInFolder,
    ];

    public static readonly Vector2 IdleLevelsPos = new(99, -9.5f);
    public static readonly Vector2 IdleWardPos = new(75, -14.5f);

    /// <summary>So far the content goes up when a level is selected, and when its description is open.</summary>
    public const float SelectedHeight = 67;
    public const float DescriptionHeight = 87;

    /// <summary>
    /// Shared by the raising of the content, the fades of author and warning and the scrolling of
    /// the rows, so that what starts together also ends together.
    /// </summary>
    private const float ContentSeconds = 0.6f;
    /// <summary>
    /// How far the rows are scrolled up once the marked row lies beyond LastOptionBeforeScroll.
    /// </summary>
    private const float OptionsHeight = 64;
    /// <summary>
    /// Compared with the row's index: rows 0 to 2 leave the list at 0, and from row 3 on it rests
    /// at OptionsHeight, which is 64.
    /// </summary>
    private const int LastOptionBeforeScroll = 2;
    /// <summary>
    /// A folder with 11 files gives eight names followed by " ... (+3)"; one with exactly 8 gives
    /// the names alone.
    /// </summary>
    private const int MostFilesToName = 8;
    /// <summary>
    /// Measured from the middle of the row to either side. A click 40 to the right is on an arrow,
    /// one at exactly 36 is not.
    /// </summary>
    private const float ArrowX = 36;
    internal const float LevelDetailAuthorMaxWidth = 81;

    /// <summary>The slot below the television. Longer words scroll through it.</summary>
    internal const float DifficultyWidth = 40;

    /// <summary>
    /// Goes before the keys of this menu's own texts. Keys that begin with "narration." are written
    /// out in full.
    /// </summary>
    private const string Texts = "customLevelSelect.";

    private static readonly Color DetailOptionSquareColorSelected = Theme.Yellow;
    private static readonly Color DetailOptionSquareColorUnselected = Color.Rgb(0x7C66D8);

    private static readonly NarrationActionName[] rowActions =
    [
        NarrationActionName.ToSelect,
        NarrationActionName.ToNavigateVertical,
        NarrationActionName.ToGoBack,
    ];
    private static readonly NarrationActionName[] valueActions = [NarrationActionName.ToChangeValue, NarrationActionName.ToClose];
    private static readonly NarrationActionName[] answerActions =
    [
        NarrationActionName.ToSelect,
        NarrationActionName.ToNavigateHorizontal,
        NarrationActionName.ToGoBack,
    ];

    /// <summary>
    /// The parts from here to difficultyText must be set before a method uses them, as the methods
    /// don't test them for null.
    /// </summary>
    public DetailMascot mascot = null!;
    public LevelSpeedChoice speed = null!;
    public LevelLaunch start = null!;
    public LevelDescription description = null!;
    public DetailErrorList errors = null!;

    /// <summary>
    /// HideErrors, ContentHeight and ChangeContentHeight look up their container directly, so a
    /// content without an entry makes them throw.
    /// </summary>
    public Dictionary<DetailContent, RectTransform> contents = [];
    public RectTransform playableDetailOptionsRect = null!;
    public RectTransform selectorContainer = null!;
    public List<CLSAnimation> selectorFrameCorners = [];
    public RectTransform squareContainer = null!;
    public RawImage previewImage = null!;
    public Text neverSelectedText = null!;
    public Text authorNameText = null!;
    public CanvasGroup authorContainer = null!;
    public CanvasGroup seizureWarningContainer = null!;
    public Image levelSource = null!;
    public Image onePlayerSign = null!;
    public Image twoPlayersSign = null!;
    public Image difficultySign = null!;
    public Text difficultyText = null!;

    /// <summary>
    /// The order within each array is the order on the screen, and the index of a row is its place
    /// here. The lists for playable and for Steam levels both belong to PlayableLevel;
    /// CurrentOptions chooses between them.
    /// </summary>
    public LevelDetailOption[] noLevelsFoundOptions = [];
    public LevelDetailOption[] playableOptions = [];
    public LevelDetailOption[] steamOptions = [];
    public LevelDetailOption[] nonPlayableOptions = [];

    /// <summary>
    /// A change here swaps the list behind CurrentOptions but leaves currentOptionIndex as it was.
    /// Set CurrentOptionIndex afterwards, or the old number points into the new list, perhaps past
    /// its end.
    /// </summary>
    public ScreenName currentOptionScreenName = ScreenName.NoLevelsFound;
    /// <summary>
    /// Stops both the keys in OnFrame and the mouse in usesRows. It is off while a box is shown
    /// through WaitForDialog and from the moment a reload begins.
    /// </summary>
    public bool canReceiveInputs;

    /// <summary>
    /// Square i stands for row i + firstOptionIndex, not for row i.
    /// </summary>
    private readonly List<Image> squares = [];
    private int currentOptionIndex;
    /// <summary>
    /// Begins when the delete row opens its answers. Keys, clicks and the click that erases each
    /// ask it in their own way, so the press that opened the answers can't also give one.
    /// </summary>
    private AnswerDelay deletionDelay;

    /// <summary>Begins when the description opens. A double press or double click doesn't close it at once.</summary>
    private AnswerDelay descriptionDelay;
    /// <summary>
    /// Remembered so that the height is read from, and changed on, the container that is visible
    /// now.
    /// </summary>
    private DetailContent content = DetailContent.Ward;

    public RectTransform rect => (RectTransform)transform;

    /// <summary>The television is on its way to another place. It must not begin to sway before it is there.</summary>
    public bool isMoving { get; private set; }

    /// <summary>
    /// Worked out anew at each call. Under PlayableLevel the list therefore follows the current
    /// level; without a level it is playableOptions.
    /// </summary>
    public IReadOnlyList<LevelDetailOption> CurrentOptions =>
        currentOptionScreenName switch
        {
            ScreenName.NoLevelsFound => noLevelsFoundOptions,
            ScreenName.Description => description.descriptionOptions,
            ScreenName.NonPlayableLevel => nonPlayableOptions,
            _ => cls.CurrentLevelData is { isFromSteam: true } ? steamOptions : playableOptions,
        };

    /// <summary>
    /// Throws if the index lies outside the current list, so the screen and the index have to fit
    /// together before this is read.
    /// </summary>
    public LevelDetailOption CurrentOption => CurrentOptions[currentOptionIndex];

    /// <summary>
    /// Moves the mark: the old row is deselected, the new one selected and the squares are coloured
    /// again. It neither scrolls nor speaks; callers such as MoveDetailOptionSelector do that after
    /// it. The value must be a valid index of CurrentOptions.
    /// </summary>
    public int CurrentOptionIndex
    {
        get => currentOptionIndex;
        set
        {
            // The screen may have changed since the last mark. If index 5 is left from a longer
            // menu and the new one has three rows, there is no row 5 to deselect.
            if (currentOptionIndex < CurrentOptions.Count)
                CurrentOption.Deselect();
            // DeleteLevel hides the frame while its answers are shown, so marking a row has to
            // bring it back.
            selectorContainer.gameObject.SetActive(true);
            currentOptionIndex = value;
            CurrentOption.Select();
            // With firstOptionIndex 1 and value 3, square 2 turns yellow. The list may also be
            // empty or have no square for this row, which is why the lookup below accepts a
            // missing one.
            for (var i = 0; i < squares.Count; i++)
                squares[i].color = i + firstOptionIndex == value ? DetailOptionSquareColorSelected : DetailOptionSquareColorUnselected;
            // Where many stand close together, the others would cover it.
            squares.ElementAtOrDefault(value - firstOptionIndex)?.transform.SetAsLastSibling();
        }
    }

    /// <summary>How far the content is raised now.</summary>
    public float ContentHeight => contents[content].anchoredY;

    /// <summary>
    /// Row 0 of a playable level opens the description. If there is nothing to expand, the row
    /// keeps its place in the array, but keys and squares begin at 1.
    /// </summary>
    private int firstOptionIndex => currentOptionScreenName == ScreenName.PlayableLevel && !description.canExpandDescription ? 1 : 0;

    /// <summary>Brings the television to another place. The player can do nothing before it is there.</summary>
    public void MoveTo(Vector2 place, float seconds, Action arrived)
    {
        mascot.StandStill();
        isMoving = true;
        rect.TweenAnchoredPosition(
            place,
            seconds,
            BrowserTween.With(
                Ease.OutBack,
                then: () =>
                {
                    // Cleared before the callback, so that whatever arrived() starts already finds
                    // the television at rest.
                    isMoving = false;
                    arrived();
                }
            )
        );
    }

    // What the television shows

    public void ShowContent(DetailContent shown)
    {
        // Must be set before anything asks for ContentHeight or calls ChangeContentHeight, as both
        // go by this field.
        content = shown;
        foreach (var (name, container) in contents)
            container.gameObject.SetActive(name == shown);
        // The sign needs a current level that isn't a legacy one; with no level at all the pattern
        // fails and the sign stays hidden.
        difficultySign.gameObject.SetActive(shown == DetailContent.Level && cls.CurrentLevelData is { isLegacyLevel: false });
        // Emptied for each content, so the words of the last level can't stay. ShowDifficulty
        // fills it again and must therefore run after this method.
        difficultyText.text = "";
        if (shown != DetailContent.Level)
            speed.ToggleRankTicket(Rank.NotAvailable);
    }

    public void ShowNeverSelected() => ShowContent(DetailContent.NeverSelected);

    public void ShowErrorLoadingData()
    {
        // Sets the rows but marks none of them; SelectLevel does that when the player opens the
        // menu.
        currentOptionScreenName = ScreenName.NonPlayableLevel;
        ShowContent(DetailContent.Errors);
    }

    public void HideErrors() => contents[DetailContent.Errors].gameObject.SetActive(false);

    public void ShowNoLevels()
    {
        // The index below is checked against the rows of this screen, so the name comes first.
        // There is no level to select here, so the row is marked and the frame started at once,
        // without SelectLevel.
        currentOptionScreenName = ScreenName.NoLevelsFound;
        ShowContent(DetailContent.NoLevels);
        CurrentOptionIndex = 0;
        PlaySelector(play: true);
    }

    /// <summary>Nothing is selected any more.</summary>
    public void Rest()
    {
        PlaySelector(play: false);
        // The player may type a search already.
        if (!cls.search.isWanted)
            EventSystem.selected = null;
    }

    /// <summary>Shows a level with its picture. Old levels have none.</summary>
    public void ShowLevelData(scnCLS.LevelPendingData? levelFileData)
    {
        // Without a current level the television keeps what it showed before.
        if (cls.CurrentLevelData is not { } level)
            return;
        var settings = level.settings;
        // Set before the rows are switched on and off below, because CurrentOptions depends on it.
        currentOptionScreenName = ScreenName.PlayableLevel;
        ShowContent(DetailContent.Level);
        ShowPicture(level.isLegacyLevel ? null : levelFileData?.previewImage);
        // A legacy level without an author shows "???", any other level without one shows an empty
        // line.
        ShowAuthor(level.isLegacyLevel && string.IsNullOrEmpty(settings.author) ? "???" : settings.author ?? "");
        // Null leaves the text empty, as ShowContent has just cleared it.
        ShowDifficulty(level.isLegacyLevel ? null : settings.difficulty);
        levelSource.sprite = Resources.LoadSprite("UI/ToolsDark", level.isFromSteam ? "workshop" : "folder");
        // A level for both modes lights this sign and the next one.
        onePlayerSign.gameObject.SetActive(settings.canBePlayedOn is LevelPlayMode.OnePlayerOnly or LevelPlayMode.BothModes);
        twoPlayersSign.gameObject.SetActive(settings.canBePlayedOn is LevelPlayMode.TwoPlayerOnly or LevelPlayMode.BothModes);
        // Goes through both lists, with a shared row visited once, and leaves on those of the
        // current list. Rows of the other list would otherwise remain from the level shown before.
        foreach (var option in playableOptions.Union(steamOptions))
            option.gameObject.SetActive(CurrentOptions.Contains(option));
        description.Show(settings);
        LevelDetailBuilder.PlaceFirstRows(this);
        start.Show(settings.canBePlayedOn);
        speed.ShowRankOf(level);
    }

    // Opening and closing the menu of a level

    public void SelectLevel()
    {
        cls.CLSPlaySound("sndLibrarySyringeInsert");
        mascot.AnimateDetailIdle(animate: false);
        mascot.ChangeChickenAnimation(ChickenAnimName.LevelSelectedIdle);
        // Also called for a level that couldn't be loaded. That has no author line to replace, no
        // play mode and no description to prepare.
        var isPlayable = currentOptionScreenName == ScreenName.PlayableLevel;
        CrossfadeAuthorAndSeizureWarning(isPlayable && cls.CurrentLevelData is { settings.seizureWarning: true });
        if (isPlayable)
        {
            start.Show(cls.CurrentLevelData!.settings.canBePlayedOn);
            description.GenerateExpandedDescription();
        }
        // The squares have to exist before the index is set below, since the setter colours them.
        ShowSquares();
        ScrollOptions(0, 0);
        // Row 0 is the description, so a playable level starts at row 1 even if its description
        // can be expanded. Other screens start at their first row.
        CurrentOptionIndex = isPlayable ? 1 : 0;
        PlaySelector(play: true);
        ChangeContentHeight(SelectedHeight);
        NarrateIntro();
    }

    public void DeselectLevel()
    {
        cls.CLSPlaySound("sndLibrarySyringeRemove");
        // Closed before CurrentOption is read below, because an open description has rows of its
        // own.
        if (description.isDescriptionExpanded)
            description.ExpandDescription(expand: false);
        description.StopTicker();
        speed.StopAnimations();
        CurrentOption.Deselect();
        PlaySelector(play: false);
        squareContainer.gameObject.SetActive(false);
        CrossfadeAuthorAndSeizureWarning(showSeizureWarning: false);
        ChangeContentHeight(0);
        // Below the picture, the description is shown again.
        ScrollOptions(0, ContentSeconds);
        mascot.ChangeChickenAnimation(ChickenAnimName.Idle);
        mascot.AnimateDetailIdle(animate: true);
    }

    public void ChangeContentHeight(float targetYPos)
    {
        var container = contents[content];
        // A menu opened and closed quickly would otherwise have two tweens pulling the same
        // container to different heights.
        Tweens.Kill(container);
        container.TweenAnchoredY(targetYPos, ContentSeconds, BrowserTween.With(Ease.OutExpo));
    }

    /// <summary>
    /// Zero seconds puts the rows in place at once, as SelectLevel does; a move between rows and
    /// the closing of the menu let them glide.
    /// </summary>
    public void ScrollOptions(float y, float seconds)
    {
        Tweens.Kill(playableDetailOptionsRect);
        playableDetailOptionsRect.TweenAnchoredY(y, seconds, BrowserTween.With(Ease.OutExpo));
    }

    /// <summary>Shows a mark for each row of the menu.</summary>
    public void ShowSquares()
    {
        foreach (var square in squares)
            square.gameObject.Destroy();
        // The old squares are destroyed above, so the list must not keep them for the setter of
        // CurrentOptionIndex to colour.
        squares.Clear();
        squareContainer.gameObject.SetActive(currentOptionScreenName is ScreenName.PlayableLevel or ScreenName.Description);
        // Each square gets its place and the total, both without the skipped row: of 9 rows with
        // firstOptionIndex 1, row 1 becomes place 0 of 8.
        for (var i = firstOptionIndex; i < CurrentOptions.Count; i++)
            squares.Add(LevelDetailBuilder.MakeSquare(squareContainer, i - firstOptionIndex, CurrentOptions.Count - firstOptionIndex));
    }

    /// <summary>Goes one step back: from the answers of a row, from the description, or out of the menu.</summary>
    public void CheckCancelOptions()
    {
        // The innermost step is tried first. With the answers of a row open, one press closes them
        // and the next one leaves the menu.
        if (CurrentOption.ShowingOptions)
        {
            cls.PlayHammerSound(MixerPath.Interface);
            CloseAnswers();
        }
        else if (currentOptionScreenName == ScreenName.Description)
        {
            CloseDescription();
            cls.PlayHammerSound(MixerPath.Interface);
            NarrateSetting(CurrentOption);
        }
        else
            cls.selection.DeselectLevel(deletedLevel: false);
    }

    /// <summary>Tells something that the player can only close.</summary>
    public void Tell(string text, Action? then = null)
    {
        // The handler is set before the box appears, so that it is there however soon the box
        // goes.
        WaitForDialog(then);
        cls.dialog.Tell(text);
    }

    /// <summary>The menu takes no keys until the box that is shown next has gone, with or without an answer.</summary>
    private void WaitForDialog(Action? then)
    {
        canReceiveInputs = false;
        cls.dialog.onHideComplete = () =>
        {
            // The order matters: "then" may show another box, which sets a handler of its own and
            // turns the keys off again. Clearing and enabling after it would undo both.
            cls.dialog.onHideComplete = null;
            canReceiveInputs = true;
            then?.Invoke();
        };
    }

    // Rows

    public void SelectSetting(DetailOptionName option)
    {
        // A missing path becomes an empty one, which no folder matches, so the rows in
        // filesOptions take the way of a level that is gone.
        var folder = cls.CurrentLevelData?.path ?? "";
        if (filesOptions.Contains(option) && !Directory.Exists(folder))
        {
            ForgetLevel(isAsked: option == DetailOptionName.DeleteLevel);
            return;
        }
        // Cases that return look after the press and the sound themselves, or need none. Those
        // that break share the press and the button sound at the end.
        switch (option)
        {
            case DetailOptionName.StartLevel:
                CurrentOption.Press(showOptions: false);
                start.PlayLevel(cls.CurrentLevelData!);
                return;
            case DetailOptionName.DeleteLevel:
                DeleteLevel();
                return;
            case DetailOptionName.ExpandDescription:
                ToggleDescription();
                return;
            case DetailOptionName.EditLevel:
                EditLevel();
                break;
            case DetailOptionName.CheckErrors:
                ShowErrors(cls.CurrentLevelData!);
                break;
            case DetailOptionName.ShowInFolder:
                ZVUtils.RevealInExplorer(folder);
                break;
            case DetailOptionName.OpenLevelsFolder:
                ZVUtils.RevealInExplorer(LevelValidation.CustomLevelsPath);
                break;
            case DetailOptionName.Reload:
                // Turns off the keys of the whole scene and of this menu together before the
                // loading starts, so that no row acts on levels that are being replaced.
                cls.CanReceiveInput = canReceiveInputs = false;
                cls.StartRoutine(cls.feed.LoadLevelsData(1));
                break;
            case DetailOptionName.ImportLevels:
                cls.importer.Showing = true;
                break;
            case DetailOptionName.ShowInWorkshop:
                SteamWorkshop.ShowItemOnWorkshop(cls.CurrentLevelData!.publishedId);
                break;
            case DetailOptionName.Unsubscribe:
                SteamWorkshop.UnsubscribeItem(cls.CurrentLevelData!.publishedId);
                break;
            case DetailOptionName.ArtistLink:
                // Every link has the same option name, so the index of the row tells which one is
                // meant.
                description.OpenLink(currentOptionIndex);
                break;
        }
        CurrentOption.Press(showOptions: false);
        cls.CLSPlaySound("sndPagerButton");
    }

    // The mouse

    /// <summary>The rows take keys and clicks now.</summary>
    private bool usesRows => canReceiveInputs && cls.canReadLibraryKeys && (cls.SelectedLevel || !cls.feed.hasLoadedAnyLevel);

    /// <summary>The pointer marks a row, or one of the two answers if they are shown.</summary>
    public void Point(LevelDetailOption row)
    {
        // In the open description the rows are pages, and marking one goes with scrolling to it.
        // Passing over them with the pointer leaves the mark alone.
        if (!usesRows || currentOptionScreenName == ScreenName.Description)
            return;
        if (CurrentOption.ShowingOptions)
        {
            var marked = CurrentOption.ConfirmOptionIsSelected ? CurrentOption.confirmOption : CurrentOption.cancelOption;
            var isAnswer = row == CurrentOption.confirmOption || row == CurrentOption.cancelOption;
            // MarkAnswer switches to the other answer whichever it is, so it may be called only if
            // the pointer is on the one not marked yet.
            if (isAnswer && row != marked && deletionDelay.isOverForClicks)
                MarkAnswer();
            return;
        }
        // Gives -1 for a row that doesn't belong to the current screen, and the pointer is then
        // ignored.
        var index = CurrentOptions.ToList().IndexOf(row);
        if (index < 0 || index == currentOptionIndex)
            return;
        cls.CLSPlaySound("sndPagerCursorMove");
        CurrentOptionIndex = index;
        NarrateSetting(row);
    }

    public void Click(LevelDetailOption row)
    {
        // While the menu isn't in use, a click on a row counts as a click on the television and
        // may select the level.
        if (!usesRows)
        {
            Click();
            return;
        }
        if (CurrentOption.ShowingOptions)
        {
            if (!deletionDelay.TakesClick())
                return;
            // Erasing has a test of its own on top of the one for clicks, so a hasty click can
            // cancel sooner than it can delete.
            if (row == CurrentOption.confirmOption && !deletionDelay.isOverForErasing)
                return;
            // Either answer runs the delete row a second time, and DeleteLevel then acts on the
            // marked one. A click anywhere else on the rows closes the answers.
            if (row == CurrentOption.confirmOption || row == CurrentOption.cancelOption)
                SelectSetting(CurrentOption.optionName);
            else
                CheckCancelOptions();
            return;
        }
        var index = CurrentOptions.ToList().IndexOf(row);
        if (index < 0)
            return;
        if (index != currentOptionIndex)
            CurrentOptionIndex = index;
        // The ends of "Start level" are arrows for one player or two.
        var x = row.rect.ScreenToLocal(Engine.Input.mousePosition).X - row.rect.rect.center.X;
        var isOnArrow = row.optionName == DetailOptionName.StartLevel && start.canChangePlayMode && MathF.Abs(x) > ArrowX;
        // The side of the click gives the direction. On the speed row, -10 means slower and 10
        // faster. On "Start level" with both modes, 50 changes the mode while 20 starts the level.
        if (row.optionName == DetailOptionName.LevelSpeed || isOnArrow)
            ChangeValue(isRight: x > 0);
        else
            SelectSetting(row.optionName);
    }

    /// <summary>A click on the television selects the level that it shows.</summary>
    public void Click()
    {
        // With no levels loaded there is nothing on the wheel to select, and an open menu must not
        // select its level again.
        if (!cls.SelectedLevel && cls.feed.hasLoadedAnyLevel)
            cls.selection.Click(cls.carousel.CurrentLevel);
    }

    public void NarrateIntro()
    {
        var isSelected = currentOptionScreenName != ScreenName.NoLevelsFound;
        // The warning is shown by a fade, which can't be heard, so it is spoken with the title of
        // the menu.
        var warns = currentOptionScreenName == ScreenName.PlayableLevel && cls.CurrentLevelData is { settings.seizureWarning: true };
        Narration.Set(
            ZVString.Get(Texts + (isSelected ? "levelDetails" : "noLevelsFound")),
            -1,
            CurrentOptions.Count,
            ElementType.VerticalMenu,
            description: warns ? ZVString.Get(Texts + "seizureWarning") : null
        );
        NarrateSetting(CurrentOption);
    }

    public void NarrateSetting(LevelDetailOption option)
    {
        // Each row gives its words, its kind and the keys that work on it. The case for the open
        // description must stand before the plain one: there each page is a row, and its text is
        // looked up by currentOptionIndex.
        var (text, element, actions) = option.optionName switch
        {
            DetailOptionName.LevelSpeed => (
                ZVString.Get("narration.levelSpeedSlider").Replace("[speed]", SpeedText),
                ElementType.Slider,
                [NarrationActionName.ToChangeValue, NarrationActionName.ToNavigateVertical, NarrationActionName.ToGoBack]
            ),
            DetailOptionName.StartLevel => (
                ZVString.Get("narration.characterSelectedTitle").Replace("[playerMode]", start.PlayerModeText),
                ElementType.None,
                StartActions()
            ),
            DetailOptionName.ExpandDescription when description.isDescriptionExpanded => (
                description.descriptionPagesForNarration[currentOptionIndex].RemoveRichTextColorTags(),
                ElementType.None,
                [NarrationActionName.ToClose, NarrationActionName.ToNavigateVertical]
            ),
            DetailOptionName.ExpandDescription => (ZVString.Get(Texts + "expandDescription"), ElementType.Button, rowActions),
            DetailOptionName.ArtistLink => (option.mainLabel.text, ElementType.Link, rowActions),
            _ => (option.mainLabel.text, ElementType.Button, rowActions),
        };
        // Positions are spoken from 1, so index 2 of 9 rows is the third of nine.
        Narration.Say(
            text,
            NarrationCategory.Navigation,
            currentOptionIndex + 1,
            CurrentOptions.Count,
            element,
            description: option.optionName == DetailOptionName.EditLevel ? ZVString.Get("narration.unavailable") : null,
            actions: actions
        );
    }

    /// <summary>
    /// Hands the keys to one reader per frame, unless a box, the importer or the ward is in front.
    /// The error list comes before the rows, as it lies over an open menu. A menu without levels
    /// works with nothing selected; otherwise an unselected television counts towards the mascot's
    /// sleep.
    /// </summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (!canReceiveInputs || !cls.CanReceiveInput || cls.dialog.gameObject.activeSelf || cls.importer.Showing || cls.ShowingWard)
            return;
        if (errors.showingErrorsContainer)
            errors.ReadKeys();
        else if (cls.SelectedLevel || !cls.feed.hasLoadedAnyLevel)
            ReadKeys();
        else
            mascot.CountSleepTime();
    }

    private string SpeedText => ZVString.Get("narration." + speed.CurrentLevelSpeedName);

    // What the television shows

    private void ShowPicture(Texture? picture)
    {
        // A level without a picture gets the test card. The size below is taken from whichever of
        // the two was set, so this has to come first.
        previewImage.picture = picture ?? Resources.LoadSprite("Menus/browser/testCard/0").texture;
        previewImage.rectTransform.sizeDelta = LevelValidation.GetImageFixedSize(
            new(previewImage.picture.width, previewImage.picture.height),
            LevelValidation.PreviewImageRecommendedDimensions
        );
    }

    private void ShowAuthor(string author)
    {
        // The name of the last level may still be scrolling. Its tween is stopped and its place
        // reset before the new name is measured.
        Tweens.Kill(authorNameText.rectTransform);
        authorNameText.rectTransform.anchoredX = 0;
        MenuWords.SetInFont(authorNameText, author.RemoveNewLines());
        TextScrolling.CheckTextScrolling(authorNameText.rectTransform, authorNameText, author, LevelDetailAuthorMaxWidth);
        // Puts the author back without a fade, in case the level before left its seizure warning
        // on or halfway.
        Tweens.Kill(authorContainer);
        Tweens.Kill(seizureWarningContainer);
        authorContainer.alpha = 1;
        seizureWarningContainer.alpha = 0;
    }

    private void ShowDifficulty(LevelDifficulty? difficulty)
    {
        // Leaves the sign's picture as it is; for a legacy level ShowContent has already hidden
        // the sign.
        if (difficulty is not { } shown)
            return;
        difficultySign.sprite = Resources.LoadSprite("UI/Difficulty", shown + "_normal");
        var words = ZVString.GetEnumValue(shown);
        // The small letters have no accents. Of the others, those of a word in lower case fit into the slot with theirs.
        var capitals = words.ToUpperInvariant();
        // Asks about the capitals, as those are what the small font would show. One letter it
        // lacks sends the whole word to the other font, in lower case.
        var areSmall = Fonts.Small.Supports(capitals);
        difficultyText.text = areSmall ? capitals : words.ToLowerInvariant();
        difficultyText.font = areSmall ? Fonts.Small : ZVString.GetAppropiateFontForString(words);
        var place = difficultyText.rectTransform;
        Tweens.Kill(place);
        place.anchoredX = 0;
        // Scrolling works on this same rect, so place and width are set back before the new word
        // is tried.
        place.SetSize(width: DifficultyWidth);
        // Needs the text and font set above, as preferredWidth depends on both. A word wider than
        // 40 starts at its first letter and scrolls; a shorter one stands in the middle.
        difficultyText.alignment = difficultyText.preferredWidth > DifficultyWidth ? TextAnchor.MiddleLeft : TextAnchor.MiddleCenter;
        TextScrolling.CheckTextScrolling(place, difficultyText, difficultyText.text, DifficultyWidth);
    }

    private void CrossfadeAuthorAndSeizureWarning(bool showSeizureWarning)
    {
        Fade(authorContainer, showSeizureWarning ? 0 : 1);
        Fade(seizureWarningContainer, showSeizureWarning ? 1 : 0);

        static void Fade(CanvasGroup group, float alpha)
        {
            // Stops a fade still under way, so the new one starts from the alpha reached so far.
            Tweens.Kill(group);
            group.TweenAlpha(alpha, ContentSeconds, BrowserTween.With(Ease.OutExpo));
        }
    }

    private void PlaySelector(bool play)
    {
        selectorContainer.gameObject.SetActive(play);
        foreach (var corner in selectorFrameCorners)
            if (play)
                corner.Play();
            else
                corner.Stop();
    }

    // Keys

    private void ReadKeys()
    {
        // One action per frame, moving before changing before confirming. A step is dropped while
        // the opposite key is held, and turning the wheel down, a negative value, goes to the next
        // row.
        var turns = Engine.Input.mouseScroll.Y;
        if (ZVInput.downPress && !ZVInput.upIsPressed || turns < 0)
            Move(1);
        else if (ZVInput.upPress && !ZVInput.downIsPressed || turns > 0)
            Move(-1);
        else if (cls.SelectedLevel && (ZVInput.leftPress || ZVInput.rightPress))
            ChangeValue(ZVInput.rightPress);
        else if (ZVInput.confirmPress)
            SelectSetting(CurrentOption.optionName);
    }

    private void Move(int direction)
    {
        // The ends don't join. With firstOptionIndex 1, going up from row 1 would give 0, so the
        // border sound plays and the mark stays.
        var next = currentOptionIndex + direction;
        if (next >= firstOptionIndex && next < CurrentOptions.Count)
        {
            MoveDetailOptionSelector(direction);
            return;
        }
        cls.CLSPlaySound("sndPagerCursorBorder");
        // Someone who can't see the screen may go on past the last page to look for links. If the
        // last row isn't one, they are told that there are none.
        if (direction > 0 && currentOptionScreenName == ScreenName.Description && CurrentOption.optionName != DetailOptionName.ArtistLink)
            Narration.Say(ZVString.Get(Texts + "noArtistLinks"), NarrationCategory.Navigation);
    }

    private void MoveDetailOptionSelector(int direction)
    {
        // Going down sounds half a semitone lower and going up half a semitone higher.
        cls.CLSPlaySound("sndPagerCursorMove", pitch: ZVUtils.PitchSemitonesToPercent(direction * -0.5f));
        CurrentOptionIndex += direction;
        // Pages scroll through the description, the rows of a level through ScrollOptions. The
        // other screens don't scroll.
        if (currentOptionScreenName == ScreenName.Description)
            description.ScrollTo(currentOptionIndex);
        else if (currentOptionScreenName == ScreenName.PlayableLevel)
            ScrollOptions(currentOptionIndex > LastOptionBeforeScroll ? OptionsHeight : 0, ContentSeconds);
        NarrateSetting(CurrentOption);
    }

    private void ChangeValue(bool isRight)
    {
        // Left and right do the same here, as there are just two answers to switch between.
        if (CurrentOption.ShowingOptions)
        {
            if (deletionDelay.isOverForKeys)
                MarkAnswer();
            return;
        }
        string text;
        switch (CurrentOption.optionName)
        {
            case DetailOptionName.LevelSpeed:
                speed.ChangeLevelSpeed(isRight ? 1 : -1);
                text = SpeedText;
                break;
            // A level with a single play mode fails this test and falls to the default, where the
            // instructions are spoken.
            case DetailOptionName.StartLevel when start.canChangePlayMode:
                cls.CLSPlaySound("sndPagerValue");
                start.ChangePlayMode(isRight);
                // Read after the change, so that the new mode is spoken.
                text = start.PlayerModeText;
                break;
            default:
                // There is nothing to change here, so whoever can't see the row hears what its keys do.
                Narration.Stop();
                Narration.SayInstructions();
                return;
        }
        Narration.Say(text, NarrationCategory.Navigation, actions: valueActions);
    }

    // Deleting asks for an answer in its own row.

    private void DeleteLevel()
    {
        // Runs twice for one deletion: the first press opens the answers, the second carries out
        // the marked one. A busy row ignores both.
        var row = CurrentOption;
        if (row.isBusy)
            return;
        if (!row.ShowingOptions)
        {
            cls.CLSPlaySound("sndLevelDetailsDeleteWarning");
            Narration.Set(ZVString.Get(Texts + "deleteLevelPrompt"), ElementType.HorizontalMenu, 2);
            // Cancelling is announced as the marked answer, so a second press without a choice
            // keeps the level.
            NarrateAnswer(confirm: false);
            selectorContainer.gameObject.SetActive(false);
            row.Press(showOptions: true);
            cls.CLSPlaySound("sndPagerButton");
            deletionDelay.Start();
            return;
        }
        // A press held or repeated from opening the row is dropped here, before it can count as an
        // answer.
        if (!deletionDelay.isOverForKeys)
            return;
        row.Press(showOptions: true);
        if (row.ConfirmOptionIsSelected)
            ConfirmDeletion(cls.CurrentLevelData!);
        else
        {
            cls.CLSPlaySound("sndPagerButton");
            CloseAnswers();
        }
    }

    /// <summary>Deletes an installed level. Before an author loses a level of their own, they see what lies in its folder.</summary>
    private void ConfirmDeletion(CustomLevelData level)
    {
        // If no files are named, nothing more is asked and the level is deleted at once.
        if (LevelDeletion.FilesOfAuthor(level) is not { Length: > 0 } files)
        {
            Delete();
            return;
        }
        var names = string.Join(", ", files.Take(MostFilesToName));
        if (files.Length > MostFilesToName)
            names += $" ... (+{files.Length - MostFilesToName})";
        var isConfirmed = false;
        // The answer is kept in isConfirmed and carried out when the box has gone. A box closed
        // without an answer leaves it false, which returns to the row.
        WaitForDialog(() => (isConfirmed ? (Action)Delete : CloseAnswers)());
        cls.dialog.Show(
            $"{ZVString.Get(Texts + "deleteLevelPrompt")}\n\n{names}",
            [ZVString.Get(Texts + "deleteLevelConfirm"), ZVString.Get(Texts + "deleteLevelCancel")],
            answer =>
            {
                // Answer 0 is the first button, the one that deletes.
                isConfirmed = answer == 0;
                cls.dialog.Hide(null);
            },
            first: 1
        );

        // Works on the level handed in, so a change of the current level while the box is open
        // doesn't change what is removed.
        void Delete() => cls.StartRoutine(cls.deletion.RemoveLevel(level));
    }

    /// <summary>The player has deleted the level's folder by hand, so the library forgets the level too.</summary>
    /// <param name="isAsked">The player wanted to delete the level, so there is nothing to tell.</param>
    private void ForgetLevel(bool isAsked)
    {
        // Taken before the box is shown, so that Forget removes the level the message was about.
        // Both ways end in the same removal.
        var level = cls.CurrentLevelData!;
        if (isAsked)
            Forget();
        else
            Tell(ZVString.Get(Texts + "playLevelNotFoundError"), Forget);

        void Forget() => cls.StartRoutine(cls.deletion.RemoveLevel(level));
    }

    private void MarkAnswer()
    {
        var row = CurrentOption;
        // Switched first, so the sound and the words below are those of the answer now marked.
        row.ConfirmOptionIsSelected = !row.ConfirmOptionIsSelected;
        cls.CLSPlaySound(row.ConfirmOptionIsSelected ? "sndLevelDetailsDeleteHover" : "sndPagerCursorMove");
        NarrateAnswer(row.ConfirmOptionIsSelected);
    }

    private void CloseAnswers()
    {
        CurrentOption.Select();
        // Brings back the frame that DeleteLevel hid. The introduction is then spoken again,
        // because the narration was still set to the menu of two answers.
        selectorContainer.gameObject.SetActive(true);
        ZVInput.NoteNewMenu();
        NarrateIntro();
    }

    /// <summary>
    /// The numbers follow the places on the screen: confirming is 1 of 2, cancelling 2 of 2.
    /// </summary>
    private static void NarrateAnswer(bool confirm) =>
        Narration.Say(
            ZVString.Get(Texts + (confirm ? "deleteLevelConfirm" : "deleteLevelCancel")),
            NarrationCategory.Navigation,
            confirm ? 1 : 2,
            2,
            ElementType.Button,
            actions: answerActions
        );

    // What rows do

    private void ToggleDescription()
    {
        if (description.isDescriptionExpanded)
        {
            if (!descriptionDelay.isOverForClicks)
                return;
            CloseDescription();
            NarrateIntro();
            cls.CLSPlaySound("sndHammer");
            return;
        }
        // Opened before the narration below, which counts the pages and reads the current one.
        description.ExpandDescription(expand: true);
        descriptionDelay.Start();
        Narration.Set(ZVString.Get(Texts + "expandDescription"), ElementType.VerticalList, description.descriptionOptions.Count);
        NarrateSetting(CurrentOption);
        cls.CLSPlaySound("sndPagerButton");
    }

    private void CloseDescription()
    {
        description.ExpandDescription(expand: false);
        ZVInput.NoteNewMenu();
    }

    private static void EditLevel()
    {
        var level = cls.CurrentLevelData!;
        // SelectSetting has found the folder, but the level file inside it can still be missing.
        if (!File.Exists(level.mainZVLevelFilePath))
        {
            cls.detail.Tell(ZVString.Get(Texts + "playLevelNotFoundError"));
            return;
        }
        scnCLS.CachedData.SaveData();
        // The author may come back with other pictures under the same names.
        scnCLS.CachedData.levelFileData = null;
        level.syringeIcon = null;
        cls.previewSongPlayer.StartingLevel = true;
        cls.previewSongPlayer.audioSource.DOFade(0, 0.5f, BrowserTween.With(Ease.InCirc));
        // The editor gets the path through static fields, set just before the scene changes and
        // not before the callback runs.
        cls.Leave(() =>
        {
            scnEditor.customLevelPath = level.mainZVLevelFilePath;
            scnEditor.cameFromCustomLevelSelect = true;
            scnBase.GoToLevelEditor();
        });
    }

    private void ShowErrors(CustomLevelData level)
    {
        var file = Path.GetFileName(level.mainZVLevelFilePath);
        Log.Info($"{level.mainZVLevelFilePath} - {file}");
        // Once the container is shown, OnFrame gives the keys to the error list and no longer to
        // the rows.
        errors.ToggleErrorContainer(show: true);
        errors.levelErrorPresentation.ShowErrors(cls.feed.currentLevelErrors, level.settings, file);
    }

    /// <summary>
    /// Changing the player mode is offered only where the level allows it, in step with the test in
    /// ChangeValue.
    /// </summary>
    private NarrationActionName[] StartActions() =>
        start.canChangePlayMode
            ?
            [
                NarrationActionName.ToStart,
                NarrationActionName.ToChangePlayerMode,
                NarrationActionName.ToNavigateVertical,
                NarrationActionName.ToGoBack,
            ]
            : [NarrationActionName.ToStart, NarrationActionName.ToNavigateVertical, NarrationActionName.ToGoBack];
}
