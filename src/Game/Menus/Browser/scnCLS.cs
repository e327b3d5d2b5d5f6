namespace Zomvara;

/// <summary>
/// The browser of levels that players made. It opens at its entrance, the ward. From there the player gets to the library, to the workshop and
/// to the panel that installs levels. This class reads the keys and joins the parts.
/// </summary>
public sealed class scnCLS : scnBase, IWorkshopBrowser
{
    /// <summary>Picture, song and hash of a level, loaded when it is first shown.</summary>
    public sealed class LevelPendingData
    {
        public Texture2D? previewImage;
        public AudioClip? clip;
        public string hash = "";

        /// <summary>What picture and song take in memory.</summary>
        internal long bytes =>
            4L * (previewImage?.width ?? 0) * (previewImage?.height ?? 0) + 2L * (clip?.Samples ?? 0) * (clip?.Channels ?? 0);
    }

    /// <summary>The library as it was before a level was played, so that the player finds it again.</summary>
    public static class CachedData
    {
        public static bool hasSavedData;
        public static List<CustomLevelData> levelsData = [];
        public static CustomLevelData currentLevelData = new();
        public static string currentLevelPath = "";
        public static LevelPendingData? levelFileData;
        public static string searchInput = "";
        public static bool selectedSearchedLevel;

        public static void SaveData()
        {
            var browser = scnCLS.instance!;
            levelsData = browser.levelsData;
            currentLevelData = browser.CurrentLevelData!;
            currentLevelPath = currentLevelData.path;
            levelFileData = browser.feed.CurrentLevelPendingData;
            selectedSearchedLevel = browser.search.showingSearchContent;
            searchInput = selectedSearchedLevel ? browser.search.lastSearchInput : "";
            hasSavedData = true;
        }

        public static void ClearData()
        {
            levelsData = [];
            currentLevelPath = searchInput = "";
            levelFileData = null;
            currentLevelData = new();
            hasSavedData = selectedSearchedLevel = false;
        }
    }

    public static readonly Key[] WardShortcuts = [Key.Tab, Key.Escape, Key.I, Key.Space];
    public static readonly Key[] LibraryDefaultShortcuts = [Key.Tab, Key.Escape, Key.S, Key.Space];
    public static readonly Key[] LibraryEmptyShortcuts = [Key.Tab, Key.Escape, Key.Space];
    public static readonly Key[] LibraryDetailShortcuts = [Key.Tab, Key.Escape, Key.Space];
    public static readonly Key[] SearchShortcuts = [Key.Tab, Key.Escape, Key.Return];

    private const int MaxPendingLevels = 9;
    private const long MaxPendingBytes = 64L << 20;
    private const float FadeTransitionDuration = 0.6f;
    private const float FadeDelay = 0.3f;
    private const float PreviewFadeSeconds = 0.2f;
    private const float NoiseVolume = 0.03f;

    public static new scnCLS? instance;

    /// <summary>What the link said with which the game was started. The browser follows it when it opens.</summary>
    public static string urlProtocolArg = "";

    /// <summary>The library was shown before, so its beds know their places.</summary>
    public static bool showedAnyLevel;

    /// <summary>All levels, in the order in which they are shown.</summary>
    public List<CustomLevelData> levelsData = [];

    /// <summary>What was loaded for the levels that were shown last, by their folders, the oldest first.</summary>
    public OrderedDictionary<string, LevelPendingData> lastLevelsPendingData = [];
    public BrowserWard ward = null!;
    public LevelCarousel carousel = null!;
    public LevelSearch search = null!;
    public LevelDetail detail = null!;
    public LevelFeed feed = null!;
    public LevelSelection selection = null!;
    public LevelDeletion deletion = null!;
    public PreviewSongPlayer previewSongPlayer = null!;
    public LevelImporter importer = null!;
    public KeyInfoPanel infoPanel = null!;
    public ZVDialog dialog = null!;

    /// <summary>Covers the whole screen while the scene begins or ends.</summary>
    public Image fadeTransitionImage = null!;

    /// <summary>Keeps the pointer from everything while no input is allowed.</summary>
    public Image raycastBlocker = null!;
    public Image staticNoise = null!;
    public AudioSource staticNoiseSource = null!;

    /// <summary>The levels are being read at the entrance.</summary>
    public Routine? firstReading;

    /// <summary>The television shows the current level, so it may be selected.</summary>
    public bool canSelectLevel;

    private IReadOnlyList<Sprite> noiseFrames = [];
    private bool canReceiveInput;
    private bool isOpening;
    private bool selectedLevel;
    private bool showingWard = true;

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        instance = null;
        urlProtocolArg = "";
        showedAnyLevel = false;
        CachedData.ClearData();
    }

    public override PresencePlace presencePlace => PresencePlace.CustomLevelSelect;

    /// <summary>The entrance is shown, not the list of levels.</summary>
    public bool ShowingWard
    {
        get => showingWard;
        set
        {
            showingWard = value;
            SteamWorkshop.itemsUnsubscribed = 0;
        }
    }

    public bool CanReceiveInput
    {
        get => canReceiveInput;
        set
        {
            canReceiveInput = value;
            isOpening = false;
            raycastBlocker.gameObject.SetActive(!value);
        }
    }

    /// <summary>The menu of a level is open.</summary>
    public bool SelectedLevel
    {
        get => selectedLevel;
        set
        {
            selectedLevel = value;
            if (!value)
                detail.mascot.currentChickenSleepTime = 0;
        }
    }

    /// <summary>The television has no picture yet.</summary>
    public bool ShowDetailStaticNoise
    {
        get => staticNoise.gameObject.activeSelf;
        set
        {
            if (ShowDetailStaticNoise == value)
                return;
            staticNoise.gameObject.SetActive(value);
            Tweens.Kill(staticNoiseSource);
            staticNoiseSource.volume = 0;
            if (value)
            {
                staticNoiseSource.Play();
                staticNoiseSource.DOFade(NoiseVolume, 0.15f, BrowserTween.With(Ease.InCirc));
            }
            else
                staticNoiseSource.Stop();
        }
    }

    /// <summary>The library is being closed.</summary>
    public bool hidingLevels { get; private set; }

    public IReadOnlyList<CustomLevelData> CurrentLevelsData => search.showingSearchContent ? search.Found : levelsData;
    public CustomLevelData? CurrentLevelData => carousel.CurrentLevel?.level;
    public override Action<string>? tell => canReadKeys ? Tell : null;
    public bool canReadWardKeys => showingWard && canReadKeys;
    public bool canReadLibraryKeys => !showingWard && canReadKeys;

    protected override bool hasSamuraiMode => false;

    private bool canReadKeys =>
        canReceiveInput && !detail.errors.showingErrorsContainer && !importer.Showing && !dialog.gameObject.activeSelf;

    // The workshop

    public void SetOverlayShown(bool shown) => CanReceiveInput = !shown;

    public IEnumerator<Wait> ListLevels(IReadOnlyList<WorkshopFolder> items) =>
        DesktopLevelLoader.LoadLevels(items, LevelValidation.CustomLevelsPath);

    public void RemoveLevel(WorkshopFolder item)
    {
        if (levelsData.Find(level => level.publishedId == item.publishedId) is { } level)
            StartRoutine(deletion.RemoveLevel(level));
    }

    // What the parts share

    /// <summary>Nothing can be done until a part has opened, and then input is allowed again. Who cancels meanwhile closes the part.</summary>
    public void WaitForOpening()
    {
        CanReceiveInput = false;
        isOpening = true;
    }

    /// <summary>Keeps the picture of a level that is being shown, if it has one. Only the last few are kept.</summary>
    public void AddLevelFileDataToCache(Texture2D? image, string levelPath)
    {
        if (levelsData.Find(level => level.path == levelPath) is not { } shown)
            return;
        lastLevelsPendingData[levelPath] = new LevelPendingData { previewImage = image, hash = shown.Hash };
        ForgetOldLevelFiles();
    }

    /// <summary>Keeps the pictures and songs of the last levels, and at least those of the current one.</summary>
    public void ForgetOldLevelFiles()
    {
        var all = lastLevelsPendingData;
        while (all.Count > MaxPendingLevels || all.Count > 1 && all.Values.Sum(static files => files.bytes) > MaxPendingBytes)
        {
            all.GetAt(0).Value.previewImage?.FreeCopy();
            all.RemoveAt(0);
        }
    }

    public AudioSource? CLSPlaySound(
        string sound,
        float volume = 1,
        string groupPath = MixerPath.CustomLevelSelect,
        float pitch = 1,
        float pan = 0
    ) => scrConductor.PlayImmediately(sound, volume, ZVUtils.GetMixerGroup(groupPath), pitch, pan, ignoreListenerPause: true);

    /// <summary>Opens the library, or goes back to the entrance.</summary>
    public void ToggleLevels(bool showLevels)
    {
        hidingLevels = !showLevels;
        if (showLevels)
            WaitForOpening();
        else
            CanReceiveInput = false;
        CLSPlaySound(showLevels ? "sndLibraryOpen" : "sndLibraryExit");
        ward.PlayPauseWardBackgroundMusic(!showLevels);
        if (!showLevels)
        {
            feed.Stop(PreviewFadeSeconds);
            ShowDetailStaticNoise = true;
            carousel.CurrentLevel?.ToggleSyringeUsb(showing: false, moveInstantly: false);
            carousel.CurrentLevel?.PlayPlungerIdle(play: false);
            ward.Show(delay: carousel.CurrentLevel is null ? 0 : 0.4f);
        }
        carousel.Fly(showLevels);
        detail.MoveTo(showLevels ? LevelDetail.IdleLevelsPos : LevelDetail.IdleWardPos, 0.48f, () => Arrive(showLevels));
        // A message on the screen is read to its end first.
        if (dialog.gameObject.activeSelf)
            dialog.onHideComplete = () =>
            {
                dialog.onHideComplete = null;
                Narrate();
            };
        else
            Narrate();

        void Narrate()
        {
            Narration.Set(
                ZVString.Get(showLevels ? "customLevelSelect.ward.library" : "customLevelSelect.ward"),
                showLevels ? ElementType.VerticalList : ElementType.VerticalMenu,
                showLevels ? levelsData.Count : ward.wardOptions.Count
            );
            if (showLevels)
                feed.NarrateCurrentLevel();
            else
                ward.NarrateWardName(fullContext: false);
        }
    }

    /// <summary>The player types a search again, or closes it, while a level is selected.</summary>
    public void LetLevelGo()
    {
        SelectedLevel = false;
        infoPanel.UpdateShortcutsRow(LibraryDefaultShortcuts);
        // The bed may show another level from now on.
        carousel.CurrentLevel?.ToggleLiquidPressing(pressing: false, deletedLevel: false);
        detail.DeselectLevel();
    }

    /// <summary>A click beside the television does what Escape does in the library.</summary>
    public void ClickBeside()
    {
        if (!canReadLibraryKeys)
            return;
        if (selectedLevel)
            detail.CheckCancelOptions();
        else if (search.showingSearchContent)
            search.ToggleSearchMode(showing: false, skipAnimations: false);
        else if (!selection.IsBehindEnd())
            ToggleLevels(showLevels: false);
    }

    /// <summary>Goes back to the main menu.</summary>
    public void Exit()
    {
        ward.PlayPauseWardBackgroundMusic(play: false);
        ward.Hide();
        detail.rect.TweenAnchoredX(MenuStage.Width, FadeTransitionDuration, BrowserTween.With(Ease.OutCubic));
        Leave(GoToMainMenu);
    }

    /// <summary>Lets the screen get dark and then does this.</summary>
    public void Leave(Action go)
    {
        CanReceiveInput = false;
        Tweens.Kill(fadeTransitionImage);
        fadeTransitionImage.TweenAlpha(1, FadeTransitionDuration, BrowserTween.With(Ease.InCubic, delay: FadeDelay, then: go));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        currentLevelSelect = GC.SceneCustomLevelSelect;
        // The next level may come from somewhere else.
        CurrentLevelHash = null;
        GC.twoPlayerMode = false;
        feed = new LevelFeed(this);
        selection = new LevelSelection(this);
        deletion = new LevelDeletion(this);
        noiseFrames = Resources.LoadSheet("Menus/browser/staticNoise").frames;
        DesktopLevelLoader.InitializeCacheLevelsDict();
        search.Initialize();
        importer.Initialize();
        importer.onToggled = MoveBesideImporter;
        importer.onHidden = AfterImport;
        ward.Initialize();
        detail.errors.Initialize();
        dialog.hideOnEnterPressed = true;
        CanReceiveInput = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        var comesBack = CachedData.hasSavedData;
        ward.CurrentWardOptionIndex = 0;
        ward.Show(delay: 0);
        detail.ShowContent(DetailContent.Ward);
        infoPanel.UpdateShortcutsRow(WardShortcuts);
        fadeTransitionImage.TweenAlpha(
            0,
            FadeTransitionDuration,
            BrowserTween.With(
                Ease.InQuint,
                delay: FadeDelay,
                then: () =>
                {
                    if (!comesBack && !importer.Showing)
                        CanReceiveInput = true;
                }
            )
        );
        if (comesBack)
            StartRoutine(feed.LoadLevelsData(-1));
        else
            OpenEntrance();
        if (errorLoadingLevel)
            Tell(TakeLevelError());
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (SteamIntegration.initialized)
            SteamIntegration.CheckCallbacks();
        if (ShowDetailStaticNoise)
            staticNoise.sprite = TelevisionNoise.Of(noiseFrames);
        carousel.FollowScrolling();
        if (isOpening && !dialog.gameObject.activeSelf)
            FollowOpening();
        if (!canReadKeys)
            return;
        if (showingWard)
        {
            ward.ReadKeys();
            // S presses, too. Whoever opens the library with it and types on means the search, and not the first level.
            if (!showingWard)
                search.ReadKeysAhead();
        }
        else if (!ReadLibraryKeys() && ZVInput.cancelPress)
            ToggleLevels(showLevels: false);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (instance == this)
            instance = null;
    }

    private void FollowOpening()
    {
        if (!showingWard && !selectedLevel && search.ReadKeysAhead())
            return;
        if (selectedLevel && ZVInput.cancelPress)
            selection.DeselectLevel(deletedLevel: false);
        else
            ZVInput.KeepCancel();
    }

    private void OpenEntrance()
    {
        detail.rect.anchoredPosition = LevelDetail.IdleWardPos;
        // The list is read once here, so that the cache is ready when the library opens.
        firstReading = StartRoutine(DesktopLevelLoader.LoadLevelsPreviewFromPath(LevelValidation.CustomLevelsPath));
        if (urlProtocolArg == "")
        {
            ward.PlayPauseWardBackgroundMusic(play: true);
            detail.mascot.AnimateDetailIdle(animate: true);
            ward.NarrateWardName(fullContext: true);
        }
        else
        {
            // The entrance is told when the panel closes.
            importer.Showing = true;
            importer.ToggleInsertUrlContainer(show: true, select: true, playSound: false);
            importer.urlInput.text = urlProtocolArg;
            importer.ValidateUrl();
            urlProtocolArg = "";
        }
    }

    /// <summary>Returns false if nothing was done with the keys, so that Escape may close the library.</summary>
    private bool ReadLibraryKeys()
    {
        if (!feed.hasLoadedAnyLevel)
            return false;
        if (search.showingSearchContent && search.ReadKeys())
            return true;
        if (selectedLevel)
        {
            if (ZVInput.cancelPress)
                detail.CheckCancelOptions();
            return true;
        }
        // These letters press too. Whoever goes on typing right after S would open a level if the search waited for the television.
        if (Engine.Input.GetKeyDown(Key.S))
        {
            search.ToggleSearchMode(showing: true, skipAnimations: false);
            return true;
        }
        if (Engine.Input.GetKeyDown(Key.R) && carousel.Count > 1)
        {
            carousel.ShowRandomLevel();
            return true;
        }
        if (carousel.ReadKeys())
        {
            // Whoever goes on to another level means the next press.
            search.resultsDelay = default;
            return true;
        }
        selection.isWanted |= ZVInput.confirmPress && (canSelectLevel || search.resultsDelay.isOverForKeys);
        if (selection.isWanted && ZVInput.cancelPress)
        {
            selection.TakeBackPress();
            return true;
        }
        if (!canSelectLevel || !selection.isWanted)
            return false;
        selection.SelectLevel();
        return true;
    }

    private void Tell(string message)
    {
        dialog.onHideComplete = null;
        dialog.Tell(message);
    }

    private void Arrive(bool showLevels)
    {
        CanReceiveInput = true;
        detail.canReceiveInputs = showLevels;
        ShowingWard = !showLevels;
        if (!showLevels)
            detail.ShowContent(DetailContent.Ward);
        ShowDetailStaticNoise = false;
        showedAnyLevel = true;
        detail.mascot.AnimateDetailIdle(animate: true);
        infoPanel.UpdateShortcutsRow(showLevels ? LibraryDefaultShortcuts : WardShortcuts);
        if (showLevels)
            search.OpenIfWanted();
    }

    /// <summary>The television makes room for the import panel, and comes back after it.</summary>
    private void MoveBesideImporter(bool isOpen)
    {
        Tweens.Kill(detail.rect);
        detail.rect.TweenAnchoredY(
            isOpen ? MenuStage.Height + detail.rect.height : LevelDetail.IdleWardPos.Y,
            isOpen ? 0.56f : 0.8f,
            BrowserTween.With(isOpen ? Ease.InBack : Ease.OutBack, overshoot: 1.2f)
        );
        // Keys and their meanings stay bright.
        infoPanel.transform.SetParent(isOpen ? importer.transform.parent : raycastBlocker.transform.parent, keepWorldPlace: false);
        if (isOpen)
            infoPanel.transform.SetAsLastSibling();
        else
            infoPanel.transform.SetSiblingIndex(raycastBlocker.transform.siblingIndex);
        if (showingWard)
            ward.PlayPauseWardBackgroundMusic(!isOpen);
        if (isOpen)
            return;
        if (showingWard)
            ward.NarrateWardName(fullContext: true);
        else
            detail.NarrateIntro();
    }

    private void AfterImport()
    {
        // The library was empty, and now there is something to show.
        if (!showingWard && levelsData.Count > 0)
            StartRoutine(feed.LoadLevelsData(-1));
        else
            detail.mascot.AnimateDetailIdle(animate: true);
    }
}
