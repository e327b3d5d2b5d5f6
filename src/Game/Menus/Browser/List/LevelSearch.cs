namespace Zomvara;

/// <summary>
/// The search of the library. While the player types, the beds stand in a column, and the list gets shorter with each letter. Return goes on
/// to the wheel with what was found.
/// </summary>
public sealed class LevelSearch : ZVBase
{
    private const string Texts = "customLevelSelect.";
    private const float OpenY = -4;
    private const float ClosedY = 44;
    private const float BarSeconds = 0.7f;
    private const float FadeSeconds = 0.3f;
    private const float PulseSeconds = 0.15f;

    public static readonly Color SearchExteriorBorderBrightColor = Color.Rgb(0xB4FFEF);
    public static readonly Color SearchExteriorBorderDarkColor = Color.Rgb(0x00CA90);
    public static readonly Color SearchExteriorBorderDefaultColor = Color.Rgb(0x00886E);

    public RectTransform searchBar = null!;
    public InputField searchBarInputField = null!;
    public Button closeButton = null!;
    public Button backgroundButton = null!;
    public Image exteriorBorder = null!;
    public Text levelsFoundText = null!;
    public Image searchingIcon = null!;

    /// <summary>The places of the found levels in the library.</summary>
    public List<int> searchLevelsDataIndex = [];

    /// <summary>Without blanks at its ends: they change nothing until the next word begins, and come along when a name is pasted.</summary>
    public string lastSearchInput = "";

    /// <summary>
    /// Begins when Return ends the typing. Pressed twice, it would also open the first level that was found. A press counts earlier if the
    /// television shows the level already.
    /// </summary>
    public AnswerDelay resultsDelay;

    /// <summary>The player has asked for the search while the library opens, and types already. It opens as soon as the list stands.</summary>
    public bool isWanted { get; private set; }

    private readonly List<CustomLevelData> found = [];

    /// <summary>The level that was current before the search. Its place in the library changes when others are deleted.</summary>
    private CustomLevelData? beforeSearchLevel;

    /// <summary>The player has chosen among the results, so the wheel stays with the one that was reached.</summary>
    private bool searchedOnce;
    private bool searching;
    private bool hadFocus;

    /// <summary>The search is open, and the list shows what it found.</summary>
    public bool showingSearchContent { get; private set; }

    /// <summary>The found levels in the order of the library.</summary>
    public IReadOnlyList<CustomLevelData> Found => found;

    /// <summary>The player is typing.</summary>
    public bool Searching
    {
        get => searching;
        private set
        {
            if (value)
                cls.canSelectLevel = false;
            else
                levelsFoundText.text = "";
            if (value)
                cls.detail.ShowContent(DetailContent.Search);
            if (value && scnCLS.showedAnyLevel)
                searchBarInputField.ActivateInputField();
            else
                EventSystem.selected = null;
            if (searching == value)
                return;
            searching = value;
            Tweens.Kill(exteriorBorder);
            exteriorBorder.TweenColor(
                value ? SearchExteriorBorderDarkColor : SearchExteriorBorderDefaultColor,
                value ? PulseSeconds : FadeSeconds,
                BrowserTween.With(Ease.InCirc, then: value ? Pulse : null)
            );
        }
    }

    private bool hasFocus => EventSystem.selected == searchBarInputField.gameObject;
    private bool canShowResults => found.Count > 0 && lastSearchInput != "";

    /// <summary>Called once by the scene when it is made.</summary>
    public void Initialize()
    {
        closeButton.onClick = () =>
        {
            // The list of a level's faults closes first.
            if (cls.detail.errors.showingErrorsContainer)
                cls.detail.errors.errorContainerBackButton.Click();
            else if (cls.canReadLibraryKeys)
                ToggleSearchMode(showing: false, skipAnimations: false);
        };
        backgroundButton.onClick = () =>
        {
            if (showingSearchContent && !cls.SelectedLevel)
                ToggleSearchMode(showing: false, skipAnimations: false);
        };
        searchBarInputField.onValueChanged += text =>
        {
            searchBarInputField.textComponent.font = ZVString.GetAppropiateFontForString(text);
            if (!ZVInput.cancelPress)
                Search(skippingBlankSpacesFilter: false, null);
            cls.PlayTypingSound(MixerPath.CustomLevelSelect);
        };
    }

    /// <summary>Opens the search as it was before a level was played: its results are on the wheel.</summary>
    public void Restore(string text, CustomLevelData played)
    {
        ToggleSearchMode(showing: true, skipAnimations: true);
        (beforeSearchLevel, searchedOnce) = (played, true);
        searchBarInputField.SetSilently(text);
        Search(skippingBlankSpacesFilter: true, played);
        ToggleLevelsSearchMode(oneColumnMode: false, skipAnimations: true);
    }

    /// <summary>Reads the keys while the library opens. Returns true if Escape was meant for the search.</summary>
    public bool ReadKeysAhead()
    {
        if (isWanted && ZVInput.cancelPress)
        {
            Forget();
            return true;
        }
        if (!isWanted && Engine.Input.GetKeyDown(Key.S))
        {
            isWanted = true;
            ToggleSearchBar(showing: true, skipAnimation: false);
            searchBarInputField.ActivateInputField();
        }
        return false;
    }

    /// <summary>The list stands now.</summary>
    public void OpenIfWanted()
    {
        if (!isWanted)
            return;
        var text = searchBarInputField.text;
        var isConfirmed = !searchBarInputField.isFocused;
        if (showingSearchContent)
            ToggleLevelsSearchMode(oneColumnMode: true, skipAnimations: false);
        else
            ToggleSearchMode(showing: true, skipAnimations: false);
        isWanted = false;
        if (text == "")
            return;
        Find(text, customLevelToSelect: null, loadingLevelsData: false);
        if (isConfirmed)
            Confirm();
    }

    /// <summary>The search isn't wanted any more, or there is nothing to search.</summary>
    public void Forget()
    {
        if (!isWanted)
            return;
        isWanted = false;
        EventSystem.selected = null;
        if (!showingSearchContent)
            ToggleSearchBar(showing: false, skipAnimation: false);
    }

    /// <summary>Reads the keys of the open search. Returns false if those of the list may follow.</summary>
    public bool ReadKeys()
    {
        if (ZVInput.cancelPress)
        {
            if (cls.SelectedLevel)
                cls.detail.CheckCancelOptions();
            else
                ToggleSearchMode(showing: false, skipAnimations: false);
            return true;
        }
        var gotFocus = hasFocus && !hadFocus;
        hadFocus = hasFocus;
        if (searching || !(gotFocus || Engine.Input.GetKeyDown(Key.S)))
            return searching;
        if (cls.SelectedLevel)
            cls.LetLevelGo();
        if (!cls.canSelectLevel)
        {
            // A level is still on its way to the television, and would cover the search there.
            cls.feed.Stop();
            cls.ShowDetailStaticNoise = false;
        }
        ToggleLevelsSearchMode(oneColumnMode: true, skipAnimations: false);
        return true;
    }

    /// <summary>Opens or closes the search. Closing it shows the whole library again.</summary>
    public void ToggleSearchMode(bool showing, bool skipAnimations)
    {
        var library = cls.levelsData;
        showingSearchContent = showing;
        cls.feed.Stop();
        ToggleSearchBar(showing, skipAnimations);
        if (showing)
        {
            searchedOnce = false;
            beforeSearchLevel = cls.CurrentLevelData;
            SetSearchData("");
            cls.ShowDetailStaticNoise = false;
            if (!skipAnimations)
            {
                ToggleLevelsSearchMode(oneColumnMode: true, skipAnimations);
                cls.carousel.ShowSyringes(found, 0, loadingLevelsData: false);
            }
            return;
        }

        var isOnResult = searchedOnce && cls.carousel.CurrentLevelIndex < searchLevelsDataIndex.Count;
        var index = isOnResult
            ? searchLevelsDataIndex[cls.carousel.CurrentLevelIndex]
            : library.FindIndex(level => level == beforeSearchLevel);
        if (cls.SelectedLevel)
            cls.LetLevelGo();
        cls.selection.TakeBackPress();
        cls.carousel.CurrentLevel?.ToggleSyringeUsb(showing: false, moveInstantly: true);
        ToggleLevelsSearchMode(oneColumnMode: false, skipAnimations);
        cls.carousel.ShowSyringesWithIndex(library, index);
        cls.feed.NarrateCurrentLevel();
        cls.feed.Restart(LevelFeed.TimeToUpdateDetail);
    }

    /// <summary>Changes between typing, with the beds in a column, and choosing on the wheel.</summary>
    public void ToggleLevelsSearchMode(bool oneColumnMode, bool skipAnimations)
    {
        if (oneColumnMode)
            cls.detail.speed.ToggleRankTicket(Rank.NotAvailable);
        cls.carousel.CurrentLevel?.ToggleScrolling(!oneColumnMode);
        if (!skipAnimations)
            cls.CLSPlaySound(oneColumnMode ? "sndLibrarySearchOpen" : "sndLibrarySearchClose");
        Searching = oneColumnMode;
        cls.carousel.ShowAsColumn(oneColumnMode, skipAnimations);
        cls.infoPanel.UpdateShortcutsRow(oneColumnMode ? scnCLS.SearchShortcuts : scnCLS.LibraryDefaultShortcuts);
        backgroundButton.interactable = oneColumnMode;
        if (!oneColumnMode)
            return;
        Narration.Say(ZVString.Get(Texts + "searchMode"), NarrationCategory.Navigation, -1, -1, ElementType.Inputfield);
        TellInstructions();
    }

    /// <summary>Shows what the text in the field finds.</summary>
    /// <param name="skippingBlankSpacesFilter">Searches again although only a blank at the end is new.</param>
    /// <param name="customLevelToSelect">The level that becomes the current one, if it is among them.</param>
    public void Search(bool skippingBlankSpacesFilter, CustomLevelData? customLevelToSelect)
    {
        var text = searchBarInputField.text;
        if (skippingBlankSpacesFilter || text.Trim() != lastSearchInput && showingSearchContent && !isWanted)
            Find(text, customLevelToSelect, loadingLevelsData: skippingBlankSpacesFilter);
    }

    private void Find(string text, CustomLevelData? customLevelToSelect, bool loadingLevelsData)
    {
        SetSearchData(text);
        // The stethoscope has found a heart, or none.
        searchingIcon.sprite = Resources.LoadSheet("Menus/browser/ear").frames[found.Count > 0 ? 1 : 0];
        MenuWords.SetInFont(levelsFoundText, ZVString.Get(Texts + "searchLevelsFound").Replace("[levels]", $"{found.Count}"));
        Narration.Say($"{text} {levelsFoundText.text}", NarrationCategory.Navigation);
        TellInstructions();
        cls.carousel.ShowSyringes(found, customLevelToSelect is null ? 0 : found.IndexOf(customLevelToSelect), loadingLevelsData);
    }

    /// <summary>Finds the levels whose song, artist, author or tags contain the text.</summary>
    public void SetSearchData(string textToSearch)
    {
        lastSearchInput = textToSearch.Trim();
        var searched = CustomLevelData.ForSearch(lastSearchInput);
        searchLevelsDataIndex.Clear();
        found.Clear();
        for (var i = 0; i < cls.levelsData.Count; i++)
        {
            var level = cls.levelsData[i];
            if (!level.SearchText.Contains(searched, StringComparison.Ordinal))
                continue;
            searchLevelsDataIndex.Add(i);
            found.Add(level);
        }
    }

    /// <summary>Leaves the screen to a level that begins. What was found stays.</summary>
    public void MoveAway() => ToggleSearchBar(showing: false, skipAnimation: false);

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (!showingSearchContent || !searching)
            return;
        // The field knows whether Enter ends the editing or only a word of an input method.
        if (hasFocus && !searchBarInputField.isFocused)
            Confirm();
        // A click on something that does nothing has taken the focus from the field.
        else if (Engine.Input.GetMouseButtonUp(0) && !hasFocus)
            searchBarInputField.ActivateInputField();
    }

    private static void TellInstructions() =>
        Narration.SetInstructions(
            ZVString.Get(Texts + "searchInstructions"),
            NarrationActionName.ToViewSearchResults,
            NarrationActionName.ToGoBack
        );

    /// <summary>Ends the typing, and the results can be chosen.</summary>
    public void Confirm()
    {
        if (!canShowResults)
        {
            cls.detail.mascot.ShakeContainer();
            cls.CLSPlaySound("sndError");
            // Enter or a click has taken the focus from the field, but the player goes on typing.
            searchBarInputField.ActivateInputField();
            return;
        }
        cls.ShowDetailStaticNoise = true;
        ToggleLevelsSearchMode(oneColumnMode: false, skipAnimations: false);
        cls.feed.NarrateCurrentLevel();
        cls.feed.Restart(LevelFeed.TimeToUpdateDetail);
        searchedOnce = true;
        resultsDelay.Start();
    }

    private void ToggleSearchBar(bool showing, bool skipAnimation)
    {
        Tweens.Kill(searchBar);
        if (showing && !isWanted)
            searchBarInputField.SetSilently("");
        searchBar.TweenAnchoredY(showing ? OpenY : ClosedY, skipAnimation ? 0 : BarSeconds, BrowserTween.With(Ease.OutExpo));
    }

    private void Pulse() =>
        exteriorBorder.TweenColor(
            SearchExteriorBorderBrightColor,
            PulseSeconds,
            new()
            {
                ease = Ease.InCirc,
                loops = -1,
                loop = LoopKind.Yoyo,
                unscaled = true,
            }
        );
}
