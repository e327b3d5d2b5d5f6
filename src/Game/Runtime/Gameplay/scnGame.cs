namespace Zomvara;

/// <summary>
/// The scene in which a level plays. What it shall play is asked for before it loads, in its static fields; a restart loads it again.
/// </summary>
public partial class scnGame : scnBase
{
    private const float NoMistakeOffset = 999;

    public static new scnGame instance => (scnBase.instance as scnGame)!;

    // The wish of the scene before
    public static LevelSource levelToLoadSource = LevelSource.InternalPath;
    public static bool attemptToLoadTutorial;

    /// <summary>The file of an outside level; afterwards, the resource that was really used.</summary>
    public static string? currentLevelPath;
    public static string? internalIdentifier;

    /// <summary>The next duet is sung by dogs.</summary>
    public static bool loadDogMode;

    /// <summary>The speed that the player chose; 1 is normal.</summary>
    public static float levelSpeed = 1;
    public static bool forceNextTimeStartImmediately;
    public static bool goToScnMenuAfterHelpingHands;

    /// <summary>Every press is a tap: the second one ends a hold. The drum needs that too.</summary>
    /// <summary>Every press is a tap: the second one ends a hold. The drum needs that too.</summary>
    public static bool tapsOnly;

    /// <summary>Every press is a tap: the second one ends a hold. The drum needs that too.</summary>
    public static bool drumMode;
    public static bool pauseBlocked;
    public static string customDebugText = "";

    public LevelBase currentLevel = null!;
    public string levelIdentifier = "";
    public ZVRoom[] rooms = [];
    public MultiplayerAppearance multiplayerAppearance;

    /// <summary>Windows dance on the desktop, or inside the picture.</summary>
    public bool windowDancing;
    public ZVWaveAnimation animationBoom = ZVWaveAnimation.Find("Boom");
    public ZVWaveAnimation animationRush = ZVWaveAnimation.Find("Rush");
    public ZVWaveAnimation animationRushSpecial = ZVWaveAnimation.Find("RushSpecial");
    public ZVWaveAnimation animationSingle = ZVWaveAnimation.Find("Single");
    public ZVWaveAnimation animationBallBoom = ZVWaveAnimation.Find("BallBoom");
    public ZVWaveAnimation animationBallRush = ZVWaveAnimation.Find("BallRush");
    public ZVWaveAnimation animationSpringBoom = ZVWaveAnimation.Find("SpringBoom");
    public ZVWaveAnimation animationSpringRush = ZVWaveAnimation.Find("SpringRush");
    public ZVWaveAnimation animationSpikeBoom = ZVWaveAnimation.Find("SpikeBoom");
    public ZVWaveAnimation animationSpikeHugeBoom = ZVWaveAnimation.Find("SpikeHugeBoom");

    // What the scene's builder sets
    public Transform roomsContainer = null!;
    public AudioListener listener = null!;
    public PauseMenu pauseMenu = null!;
    public Rankscreen rankscreen = null!;
    public LoadingBlades blades = null!;
    public PlayerSides sidesPanel = null!;

    /// <summary>What draws signs, results and the menu: they are switched together with the rooms' cameras.</summary>
    public Camera[] uiCameras = [];

    public AudioGroup? cuesoundsGroup;

    /// <summary>On phones: the fingers that press for the left and the right half of the screen, -1 for none.</summary>
    /// <summary>On phones: the fingers that press for the left and the right half of the screen, -1 for none.</summary>
    public int leftFinger = -1;

    /// <summary>On phones: the fingers that press for the left and the right half of the screen, -1 for none.</summary>
    public int rightFinger = -1;

    /// <summary>Set by others to make the scene deaf.</summary>
    public bool ignoreInput;

    /// <summary>Rows count aloud, in the nurse's voice.</summary>
    public bool nurseCount;

    internal static void ResetStatics()
    {
        levelToLoadSource = LevelSource.InternalPath;
        levelSpeed = 1;
        currentLevelPath = null;
        internalIdentifier = null;
        customDebugText = "";
        attemptToLoadTutorial = loadDogMode = forceNextTimeStartImmediately = goToScnMenuAfterHelpingHands = false;
        tapsOnly = drumMode = pauseBlocked = false;
        lastBarDiedAt = framesElapsed = fps = 0;
        lastTimeReference = 0;
        p1DefibMode = DefibMode.Normal;
        p2DefibMode = DefibMode.Normal;
        p1HitTimes = [];
        p2HitTimes = [];
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Persistence.SetMistakeOffset(NoMistakeOffset);
        scrChar.FlushCharacters();
        ZVGameSounds.LoadDefaults();
        p1DefibMode = Persistence.GetDefibrillatorP1();
        p2DefibMode = Persistence.GetDefibrillatorP2();
        LoadPlayerHandPopSounds();
        rankscreen.Setup();
        TakeDevelopmentStart();
        cuesoundsGroup = ZVUtils.GetMixerGroup("CuesoundsParent");
        reducedFlash = Persistence.GetReducedFlash();
        pauseMenu.Initialize();
        scnLevelSelect.playerQuitLevel = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        Load();
    }

    /// <summary>Reads what was wished for and begins to load it.</summary>
    protected virtual void Load()
    {
        Narration.Clear();
        Narration.Say(ZVString.Get("status.loading"), NarrationCategory.Notification);
        Vfx.ResetEffects();
        gameState = gameStateWatcher = GameState.PreStart;
        visualSpeed = oneshotSlowdownMultiplier = 1;
        LEDSign.showMarginError = false;
        hpBarController.Setup();
        SpeedrunValues.isLoading = true;
        drumMode = Persistence.GetDrumMode();
        tapsOnly = drumMode || Persistence.GetTapsOnly();
        ZVTime.speed = levelSpeed;
        if (ZVLevelData.current is { } old)
            old.usesWindowDance = false;
        if (!MakeLevel())
            return;
        PrepareScene();
        StartRoutine(LoadingRoutine());
    }

    /// <summary>The players changed sides: marks and hands follow.</summary>
    public virtual void SwitchPlayers()
    {
        sidesPanel.Refresh();
        foreach (var hands in AllHands)
        {
            hands.leftArm.BelongTo(ZVInput.actuallySwapped ? ZVPlayer.P1 : ZVPlayer.P2);
            hands.rightArm.BelongTo(ZVInput.actuallySwapped ? ZVPlayer.P2 : ZVPlayer.P1);
        }
    }

    /// <summary>The dialogue that runs is over: the clock jumps.</summary>
    public virtual void StopActiveDialogue() { }

    /// <summary>The main dialogue goes on as if so many seconds had passed.</summary>
    public virtual void FastForwardDialogue(double seconds) { }

    /// <summary>The clock jumped: rooms that events moved stand where those end.</summary>
    public void FinishScrubbingRooms()
    {
        foreach (var room in rooms)
            if (room.roomMovedByLevelEvent)
                room.FinishScrubbing();
    }

    /// <summary>The sound with which a player's hand presses: it tells how strict the player is judged.</summary>
    public string GetPlayerHandPopSound(ZVPlayer player)
    {
        var (one, two) = (player == ZVPlayer.P2 ? p2DefibMode : p1DefibMode) switch
        {
            DefibMode.Hard => (GC.PopSoundSpring, GC.PopSoundSpring2),
            DefibMode.Normal when Persistence.GetGameCompletion().percentCompletion >= 100 => (GC.PopSoundGold, GC.PopSoundGold2),
            DefibMode.Normal => (GC.PopSound, GC.PopSound2),
            _ => (GC.PopSoundLarge, GC.PopSoundLarge2),
        };
        return player == ZVPlayer.P2 ? two : one;
    }

    /// <summary>Height of a dancing window as a share of the picture; 1 for the whole.</summary>
    public virtual float WindowScale(int windowIndex) => 1;

    /// <summary>Dancing windows flash by themselves; says whether any did.</summary>
    protected virtual bool FlashWindowBorders(Color color, float seconds, Row? source) => false;

    /// <summary>As the first scene of the program it takes its wish from the preferences: the way in for developers.</summary>
    private static void TakeDevelopmentStart()
    {
        if (ZVStartup.firstScene != Scenes.Active.name)
            return;
        ZVStartup.firstScene = "";
        GC.twoPlayerMode = Preferences.GetInt("switcherTwoPlayer") == 1;
        levelSpeed = Preferences.GetFloat("switcherGameSpeed", 1);
        GoToLevel(
            Preferences.GetString("switcherCustomLevel", nameof(Level.OrientalTechno)),
            loadGameScene: false,
            Preferences.GetInt("switcherLoadTutorial") == 1
        );
    }
}
