namespace Zomvara;

/// <summary>
/// The main menu. A press on the title screen leads to the options; from there the player goes down to the save slots, left to the credits
/// and right to the settings.
/// </summary>
public partial class scnMenu : scnBase
{
    public const int songBPM = 82;
    public const string songName = "sndIntro2";
    public const float minWardX = 750;
    public const float maxWardX = 1860;
    public const float MainCameraStartXPos = MenuStage.Width / 2;
    private const int BarsOfSong = 17;
    private const float BeatShare = 0.25f;
    private const string Sounds = MixerPath.MainMenu;

    public static new scnMenu? instance;

    /// <summary>The scene before closed its blind, and the menu opens it.</summary>
    public static bool doBarTransitionOnStart;

    /// <summary>The positions of the logo on the title screen and beside the options.</summary>
    public float[] logoPositionsX = [0, -56, -80];
    public KeyInfoPanel keys = null!;
    public Key[] titleScreenKeys = [];
    public Key[] mainMenuKeys = [Key.Space, Key.Escape];

    /// <summary>Units a second. The ward turns round when its end is reached.</summary>
    public float wardScrollingSpeed = 1;

    public RectTransform mainMenu = null!;
    public RectTransform slotMenu = null!;
    public RectTransform creditsTransform = null!;
    public CreditsScroller[] creditsPages = [];
    public TitleOptions options = null!;
    public SlotSection slotSection = null!;
    public Logo logo = null!;
    public RectTransform logoInstructions = null!;
    public Text logoInstructionsText = null!;
    public Image overlay = null!;
    public PauseMenu settingsMenu = null!;
    public BarTransition barTransition = null!;
    public ZVMainWard mainWard = null!;
    public SpriteRenderer washing = null!;
    public CreditsNight creditsNight = null!;
    public AudioSource? song;

    public MenuSection section;
    public ZVDialog? dialog;

    /// <summary>One of these blocks the player's input.</summary>
    public bool transitioningToAnotherScene;
    public bool changingSection;
    public bool showingPauseMenu;

    public bool showingSettings;
    public int currentCreditPageIndex;

    private IReadOnlyList<Sprite> washingFrames = [];
    private double lastBeatTime = -100;
    private bool onBeatRecentlyCalled;
    private bool saidFirstText;

    /// <summary>"Quit" may still be selected from before. A slow double press on the title must not end the game.</summary>
    private AnswerDelay quitDelay;

    /// <summary>The title was read aloud. Nothing else is before that.</summary>
    public bool hasSaidTitle => saidFirstText;

    private bool isCovered => transitioningToAnotherScene || showingPauseMenu || dialog is { gameObject.activeSelf: true };
    private bool isBlocked => isCovered || changingSection;

    /// <summary>The selection can move while its section still slides in. Only presses that choose something wait.</summary>
    private bool canMoveAlready =>
        section switch
        {
            MenuSection.MainMenu => ZVInput.upPress || ZVInput.downPress,
            MenuSection.SlotMenu => ZVInput.leftPress || ZVInput.rightPress,
            _ => false,
        };

    private static float canvasHeight => MenuStage.Height;

    /// <summary>The width of the screen in units. The picture always has the same shape, so it never changes.</summary>
    private static float ratioDistance => MenuStage.Width;

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        instance = null;
        doBarTransitionOnStart = false;
    }

    public override PresencePlace presencePlace => PresencePlace.MainMenu;
    public override Action<string>? tell => isBlocked ? null : Tell;

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        Persistence.ReturnToPlayedSlot();
        SpeedrunValues.inGame = false;
        GC.twoPlayerMode = HeartMonitor.preferTwoPlayerMode;
        scnGame.levelSpeed = GC.NormalLevelSpeed;
        washingFrames = Resources.LoadSheet("Menus/menu/washing").frames;
        options.onPointed = PointAt;
        options.onClick = () => OnClickIn(MenuSection.MainMenu, SelectOption);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Localize();
        slotSection.HighlightSlot(0, sound: false);
        settingsMenu.Initialize();
        Vfx.hudCameraOverlay.gameObject.SetActive(false);
        conductor.SetBPM(songBPM);
        conductor.crotchetsPerBar = 4;
        PlaySong();
        settingsMenu.toggleVisibility += OnToggleSettings;
        if (doBarTransitionOnStart)
        {
            doBarTransitionOnStart = false;
            barTransition.Hide(null);
        }
        keys.UpdateShortcutsRow(titleScreenKeys);
        // Nobody is in the picture twice.
        foreach (var walker in mainWard.walkingChars)
            walker.dontAppear |= Logo.crowdMembers.Contains(walker.GetComponent<scrChar>()!.character);
        mainWard.EnableBackgroundCharacters();
        // A level that can't be read leads here, as long as no browser of levels says so.
        if (errorLoadingLevel)
            Tell(TakeLevelError());
        else if (PlayerPrefsJson.TakeLoss() is not SaveLoss.None and var loss)
            Tell(ZVString.Get($"mainMenu.saveLoss.{loss}"));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (options.currentOption < 0)
        {
            HighlightOption(0, animated: false, sound: false);
            return;
        }
        SayFirstText();
        if (onBeatRecentlyCalled && Time.unscaledTime - lastBeatTime > conductor.crotchet * BeatShare)
            OnBeatInternal(on: false);
        ScrollWard();
        if (isCovered || isTypingHiddenWord)
            return;
        if (changingSection && !canMoveAlready)
        {
            ZVInput.KeepMenuKeys();
            return;
        }
        switch (section)
        {
            case MenuSection.TitleScreen:
                ReadTitleScreen();
                break;
            case MenuSection.MainMenu:
                ReadMainMenu();
                break;
            case MenuSection.SlotMenu:
                slotSection.ReadInput();
                break;
            case MenuSection.Credits:
                FollowCredits();
                break;
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (instance == this)
            instance = null;
    }

    /// <summary>Whether the song of the menus is over and begins again with this bar.</summary>
    public static bool SongStartsAgain(int bar) => bar > 3 && (bar - 1) % BarsOfSong == 0;

    /// <summary>
    /// The letters of a hidden word press, too. After the first one, they don't choose anything here. The buttons of a pad still do.
    /// </summary>
    private bool isTypingHiddenWord => lettersOfHiddenWord > 1 && Engine.Input.anyKeyDown;

    /// <summary>A story that hasn't come to this level is not changed by it, and the way back leads here.</summary>
    public override void OnSongOfTheSeaCheat()
    {
        var isVisit = Persistence.GetStateFromLevel(Level.SongOfTheSea) == LevelState.NotAvailable;
        currentLevelSelect = isVisit ? GC.SceneMainMenu : GC.SceneLevelSelect;
        GoToLevelWithEnum(Level.SongOfTheSea);
        scnGame.requestIsVisit = isVisit;
    }

    public override void OnBeat()
    {
        base.OnBeat();
        OnBeatInternal(on: true);
    }

    public override void OnPreBar()
    {
        base.OnPreBar();
        if (!transitioningToAnotherScene && SongStartsAgain(conductor.barNumber))
            PlaySong();
    }

    public override void Localize()
    {
        base.Localize();
        MenuWords.Set(logoInstructionsText, ZVString.Get("mainMenu.pressAnyButton"));
        FitInstructions();
        options.Localize();
        slotSection.Localize();
        foreach (var hint in keys.shortcutKeyHelpers)
            hint.Localize();
        keys.UpdateShortcutsRow(mainMenuKeys);
    }

    // Sounds, with the pitch in semitones

    public void PlayButton(float semitones = 0) => PlayButtonSound(Sounds, ZVUtils.PitchSemitonesToPercent(semitones));

    public void PlayHammer(float semitones = 0) => PlayHammerSound(Sounds, ZVUtils.PitchSemitonesToPercent(semitones));

    public void PlayValue() => PlayValueSound(Sounds);

    public void PlayBorder() => PlayBorderSound(Sounds);

    /// <summary>Plays the sound of a cursor that moves through a list: high at the first entry, low at the last.</summary>
    public void PlayCursor(int index, int count) =>
        PlayCursorSound(Sounds, ZVUtils.PitchSemitonesToPercent(4 - 10f * index / Math.Max(1, count - 1)));

    public void PlayNamed(string sound) => PlaySound(sound, 1, ZVUtils.GetMixerGroup(Sounds));

    public void PlayConfirmSound() => PlayNamed("sndMenuSelect");

    private void Tell(string message)
    {
        dialog = ZVDialog.Make(transform);
        dialog.Tell(message);
    }

    private void PlaySong() => song = conductor.PlaySong(songName, ZVUtils.GetMixerGroup(MixerPath.MenuMusic));

    private void OnBeatInternal(bool on)
    {
        if (on)
            lastBeatTime = Time.unscaledTime;
        onBeatRecentlyCalled = on;
        logo.OnBeat(on);
        options.OnBeat(on);
        slotSection.OnBeat(on);
        washing.sprite = washingFrames[on ? 1 : 0];
        if (on)
            creditsNight.OnBeat();
        logoInstructionsText.enabled = !on;
    }

    private void ScrollWard()
    {
        var x = mainWard.x + wardScrollingSpeed * Time.unscaledDeltaTime;
        if (x is < minWardX or > maxWardX)
        {
            wardScrollingSpeed = -wardScrollingSpeed;
            x = Math.Clamp(x, minWardX, maxWardX) + wardScrollingSpeed * Time.unscaledDeltaTime;
        }
        mainWard.x = x;
    }

    /// <summary>The sign is as wide as its text.</summary>
    private void FitInstructions()
    {
        const float Margin = 16;
        logoInstructions.sizeDelta = logoInstructions.sizeDelta with { X = logoInstructionsText.preferredWidth + Margin };
    }
}
