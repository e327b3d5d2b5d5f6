using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The scene in which a level plays. It builds its parts and calls them in order. Levels, events and rows reach the parts by the names in
/// the other files of this class.
/// </summary>
public partial class scnGame : scnBase
{
    private const float NoMistakeOffset = 999;
    private const float LetterboxHeight = 0.2f;

    /// <summary>The editor offers no more. A stranger's file could name any number.</summary>
    private const float MaxLevelVolume = 2;

    private const float TutorialHintSeconds = 4;
    private const float HealthBarsOutOfSight = 3000;

    /// <summary>The beat of a bar, counted from 0, at which levels with a pause on the seventh beat stop.</summary>
    private const int PauseBeat = 6;

    public static new scnGame instance => (scnBase.instance as scnGame)!;

    // The request: the scene before this one writes here which level to load, and how. A restart loads it again.

    public static LevelSource levelToLoadSource = LevelSource.InternalPath;

    /// <summary>The file of a level from outside. Once the level is loaded, the path that its text really came from.</summary>
    public static string? currentLevelPath;

    /// <summary>The name of a story level or cutscene.</summary>
    public static string? internalIdentifier;

    /// <summary>A player's level has led to a level of the story that is still locked. It is played, but nothing of it is saved.</summary>
    public static bool requestIsVisit;

    /// <summary>Loads the lesson before the level, if it has one.</summary>
    public static bool attemptToLoadTutorial;

    /// <summary>Loads the version of the level that dogs sing.</summary>
    public static bool loadDogMode;

    /// <summary>The speed that the player chose; 1 is normal.</summary>
    public static float levelSpeed = 1;

    /// <summary>The next level starts without waiting for a press.</summary>
    public static bool forceNextTimeStartImmediately;
    public static bool goToScnMenuAfterHelpingHands;

    /// <summary>The bar in which the player lost last; 0 for none. The level starts again at the checkpoint before it.</summary>
    public static int lastBarDiedAt;

    // The players' settings and results.

    /// <summary>Every press is a tap: the second one ends a held beat. It is always on while the drum is used.</summary>
    public static bool tapsOnly;

    /// <summary>The players use a drum.</summary>
    public static bool drumMode;

    /// <summary>How strictly player 1 is judged.</summary>
    public static DefibMode p1DefibMode = DefibMode.Normal;
    public static DefibMode p2DefibMode = DefibMode.Normal;

    /// <summary>By how many seconds the hits of player 1 were off.</summary>
    public static List<float> p1HitTimes = [];
    public static List<float> p2HitTimes = [];

    /// <inheritdoc cref="GamePause.isBlocked"/>
    public static bool pauseBlocked
    {
        get => instance is { } scene && scene.pause.isBlocked;
        set => instance?.pause.isBlocked = value;
    }

    /// <summary>A line that a level adds to what developers see.</summary>
    public static string customDebugText = "";

    // What the builder of the scene sets.

    public Transform roomsContainer = null!;
    public AudioListener listener = null!;
    public PauseMenu pauseMenu = null!;
    public Rankscreen rankscreen = null!;
    public LoadingBlades blades = null!;
    public PlayerSides sidesPanel = null!;
    public HitStripManager hitStripManager = null!;
    public HPBarController hpController = null!;
    public Notifications notifications = null!;
    public LEDSign statusText = null!;

    /// <summary>What lies over the rooms: health bars and the status sign.</summary>
    public Canvas canvas = null!;

    /// <summary>These cameras draw signs, results and the pause menu.</summary>
    public Camera[] uiCameras = [];

    /// <summary>Draws the hands over the closed curtain while the level waits for the first press.</summary>
    public Camera waitingHandsCamera = null!;

    // The level that plays.

    public LevelBase currentLevel = null!;

    /// <summary>Where this level came from. A level can request the next one while it plays, so the request doesn't tell.</summary>
    public LevelSource levelSource { get; private set; } = LevelSource.InternalPath;

    /// <inheritdoc cref="requestIsVisit"/>
    public bool isVisit { get; private set; }

    /// <summary>What happens in this level is saved as part of the story.</summary>
    public bool changesStory => levelSource == LevelSource.InternalPath && !isVisit;

    /// <summary>The name of a story level, or the path of a file.</summary>
    public string levelIdentifier = "";

    /// <summary>One, or four in levels that use several.</summary>
    public ZVRoom[] rooms = [];

    /// <summary>The quads that show the images of the rooms, in the order of the rooms. A level with one room has none.</summary>
    public readonly List<GameObject> renderTextureQuads = [];

    /// <summary>Tells two players that they have hit together.</summary>
    public TextMesh? syncText;

    /// <summary>The conditions that every level knows, then those of this level.</summary>
    public List<Conditional> conditionals = [];
    public MultiplayerAppearance multiplayerAppearance;

    /// <summary>Draws what stands at the edges of each dancing window.</summary>
    public WindowCamera windowCamera = null!;

    /// <summary>A window has begun a dance.</summary>
    public bool windowDanceEventCalled;

    /// <summary>Presses do nothing while this is set.</summary>
    public bool ignoreInput;

    /// <summary>The nurse counts the beats aloud.</summary>
    public bool nurseCount;

    /// <summary>The saved setting for players who don't like bright flashes.</summary>
    public bool reducedFlash;

    /// <summary>Where the developers' key for it jumps to.</summary>
    public int barToSkipToOnSlash;

    /// <summary>While this is above 0, a hit of the other player counts as made together.</summary>
    public float syncHitRemainingTime;

    public MistakesManager mistakesManager = new();

    /// <summary>Shows the comments for the author of the level. Null while it is only played.</summary>
    public Action<ZVLevelEditor.LevelEvent_Comment>? commentShown;

    /// <summary>The hits and misses of each row.</summary>
    public List<HitInfo>[] rowsHitOffsets = [.. Enumerable.Range(0, GC.MaxRowCount).Select(static _ => new List<HitInfo>())];
    public List<HitInfo> allHitOffsets = [];
    public AudioGroup? cuesoundsGroup;

    // How the waves of oneshots move.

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

    // The parts.

    internal readonly LevelStart levelStart;
    private readonly LevelLoading loading;
    private readonly CutsceneSkip cutsceneSkip;
    private readonly TimedActionRunner timedActionRunner;
    private readonly FingerSides fingers = new();
    private readonly PlayerPresses presses;
    private readonly PatientHealth health;
    private readonly BorderFlash borderFlash;
    private readonly WindowDance windowDance;
    private readonly PlaySpeed playSpeed = new();
    private readonly GamePause pause;
    private readonly LevelFailure failure;
    private readonly LevelExit exit;
    private readonly DeveloperKeys developerKeys;
    private readonly DeveloperText developerText;

    public scnGame()
    {
        levelStart = new(this);
        loading = new(this);
        cutsceneSkip = new(this);
        timedActionRunner = new();
        presses = new(this);
        health = new(this);
        windowDance = new(this);
        borderFlash = new(this, windowDance);
        pause = new(this, windowDance, playSpeed);
        failure = new(this);
        exit = new(this);
        developerKeys = new(this);
        developerText = new(this);
    }

    internal static void ResetStatics()
    {
        levelToLoadSource = LevelSource.InternalPath;
        levelSpeed = 1;
        currentLevelPath = null;
        internalIdentifier = null;
        customDebugText = "";
        attemptToLoadTutorial = loadDogMode = requestIsVisit = forceNextTimeStartImmediately = goToScnMenuAfterHelpingHands = false;
        tapsOnly = drumMode = false;
        lastBarDiedAt = 0;
        p1DefibMode = DefibMode.Normal;
        p2DefibMode = DefibMode.Normal;
        p1HitTimes = [];
        p2HitTimes = [];
    }

    protected override void OnCreate()
    {
        base.OnCreate();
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
        playerQuitLevel = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        Load();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        GraphicsDevice.mostRows = 0;
        windowChoreographer?.OnDestroy();
        // Autoplay may still hold a key, and nobody else would let it go.
        ZVInput.emuStates = [new(0), new(1)];
        // The editor still shows the song, and beside it the engine ends delayed calls.
        if (editorMode)
            return;
        // The next scene may not end delayed calls as it starts, and they would find nothing of the level.
        Tweens.KillAllExcept(GC.NoKillOnReloadGeneral);
        // An hour of sound takes long to read.
        if (currentLevel is not null)
            foreach (var clip in currentLevel.preparedAudioClips.Values)
                clip.StopLoading();
    }

    protected override void OnFrame()
    {
        if (currentLevel is not null)
            currentLevel.deltaTime = Time.deltaTime;
        if (isMobile)
            TouchUpdate();
        base.OnFrame();
        if (currentLevel is null)
            return;
        var editorIsTyping = editorMode && editor.isTyping;
        var wasPaused = paused;
        if (!editorMode)
            scrVfxControl.CheckKeyComboForResolutionChange();
        SetLevelVolumes();
        if (!editorIsTyping)
        {
            if (editorMode)
                DeveloperKeys.SwitchOffsetDisplays();
            else if (ZVInput.cancelPress && !paused && !hasJustResumed)
                TogglePauseGame();
            if (started && Engine.Input.shift && (debugSettings.Debug || BuildKind.IsDevelopment))
                developerKeys.Update();
            if (gameState == GameState.PreStart && !paused && levelStart.Update())
                return;
        }
        if (gameState == GameState.CutsceneSkippable && !paused)
            cutsceneSkip.Update();
        // Who presses in the very frame in which the pause begins was in time.
        else if (receptive && !wasPaused && currentLevel.levelType != LevelType.Cutscene)
        {
            presses.Update(editorIsTyping);
            if (currentLevel.data is not null && !paused)
                timedActionRunner.Update();
        }
        else if (paused)
            presses.FollowPause();
        FollowGameState();
        if (syncHitRemainingTime > 0)
            syncHitRemainingTime -= ZVTime.deltaTimeIndependentPauseAffected;
        cutsceneSkip.ForgetReleasedButton();
        developerText.Update();
        RunHook(static level => level.Update());
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        windowDance.UpdateAtFrameEnd();
        scrVfxControl.FitScreen(isReadClosely: editorMode);
    }

    // What the song clock calls.

    public override void OnPreBar()
    {
        base.OnPreBar();
        if (LevelHearsBars)
        {
            RunHook(static level => level.basePreactions());
            RunHook(static level => level.preactions());
        }
        for (var i = 0; i < beatLoops.Count; i++)
            beatLoops[i].Cycle();
        if (!currentLevel.pauseOn7thBeat)
            return;
        conductor.PlayBeatInCrotchets("sndClickEcho", PauseBeat, 1, cuesoundsGroup);
        conductor.PlayBeatInCrotchets("sndClickEcho", PauseBeat + 1, 1, cuesoundsGroup);
    }

    public override void OnNewBar()
    {
        if (gameState == GameState.HandmodePreCutscene)
            gameState = GameState.Cutscene;
        levelStart.NoteCheckpoint();
        if (LevelHearsBars)
        {
            RunHook(static level => level.baseActions());
            RunHook(static level => level.actions());
            if (currentLevel.levelType == LevelType.Tutorial && conductor.barNumber == 1)
                OfferToSkipTutorial();
        }
        base.OnNewBar();
        foreach (var row in rows)
            row.ent?.classicRowController.LoseShine();
        if (!currentLevel.pauseOn7thBeat)
            return;
        scrExecuteOnCertainBeat.Add(currentLevel.ChallengeModeFakePause, PauseBeat);
        scrExecuteOnCertainBeat.Add(currentLevel.ChallengeModeFakeResume, PauseBeat + 1);
    }

    /// <summary>The level asks for a certain controller. A scene that can show it overrides this.</summary>
    public virtual void ShowRequiredController() { }

    public virtual void HideRequiredController() { }

    public override void OnBeat()
    {
        base.OnBeat();
        if (editorMode)
            editor.OnBeat();
    }

    /// <summary>The words about the rank. Players' levels bring their own, in one language.</summary>
    public override void Localize()
    {
        base.Localize();
        levelStart.Localize();
        if (levelSource == LevelSource.InternalPath && currentLevel is { levelType: LevelType.Regular } level)
            level.SetRankDescriptionsFromLocalizationData(levelIdentifier);
    }

    /// <summary>Makes the level that was asked for and begins to load its files.</summary>
    protected virtual void Load()
    {
        Narration.Clear();
        Narration.InitializeNarrateRowInfo();
        Vfx.ResetEffects();
        gameState = gameStateWatcher = GameState.PreStart;
        visualSpeed = oneshotSlowdownMultiplier = 1;
        LEDSign.showMarginError = false;
        hpController.Setup();
        SpeedrunValues.isLoading = true;
        drumMode = Persistence.GetDrumMode();
        tapsOnly = drumMode || Persistence.GetTapsOnly();
        ZVTime.speed = levelSpeed;
        if (ZVLevelData.current is { } old)
            old.usesWindowDance = false;
        // Without a level, another scene is on its way.
        if (!MakeLevel())
            return;
        // A level that starts by itself is heard soon, or only leads to another one, which says this again.
        if (!currentLevel.startImmediately)
            Narration.Say(ZVString.Get("status.loading"), NarrationCategory.Notification);
        PrepareScene();
        windowDance.Begin();
        StartRoutine(loading.Run());
    }

    protected internal void MakeRooms()
    {
        rooms = new ZVRoom[currentLevel.multiroom ? GC.RoomsCount : 1];
        for (var i = 0; i < rooms.Length; i++)
        {
            rooms[i] = ZVRoom.Template.Make<ZVRoom>(roomsContainer, "Room");
            rooms[i].Setup(i, useRenderTextures: rooms.Length > 1);
        }
        Vfx.SetHudClear(rooms.Length > 1);
        Vfx.LoadGameEffects();
        wrldCamera = rooms[0].camera;
        listener.transform.SetParent(wrldCamera.transform);
    }

    /// <summary>When the game is started with this scene, the level comes from the command line.</summary>
    private static void TakeDevelopmentStart()
    {
        if (editorMode || ZVStartup.firstScene != Scenes.Active.name)
            return;
        ZVStartup.firstScene = "";
        GC.twoPlayerMode = Preferences.GetInt(Persistence.SwitcherTwoPlayerKey) == 1;
        levelSpeed = Preferences.GetFloat(Persistence.SwitcherGameSpeedKey, 1);
        GoToLevel(
            Preferences.GetString(Persistence.SwitcherCustomLevelKey, nameof(Level.OrientalTechno)),
            loadGameScene: false,
            Preferences.GetInt(Persistence.SwitcherLoadTutorialKey) == 1
        );
    }

    private bool MakeLevel()
    {
        RequestedLevel found;
        if (editorMode)
        {
            levelToLoadSource = LevelSource.ExternalPath;
            found = new RequestedLevel(editor.zvlevelText, levelIdentifier);
        }
        else
            found = RequestedLevel.Find();
        levelSource = levelToLoadSource;
        isVisit = requestIsVisit;
        if (changesStory)
            Persistence.SetMistakeOffset(NoMistakeOffset);
        levelIdentifier = found.identifier;
        var level = found.storyClass is { } coded ? LevelBase.InstantiateLevelClass(coded) : null;
        if (level is null)
        {
            level = LevelBase.InstantiateLevelClass(found.text);
            if (level is null)
                return false;
            if (level.loadingSuccessful)
                level.levelType = LevelType.Regular;
            else if (editorMode)
                editor.ShowLevelLoadingError(LevelErrorName.LevelDataNull);
        }
        if (found.isTutorial)
        {
            level.levelType = LevelType.Tutorial;
            level.levelToSkipTo = (int)LevelSelector.LevelFromString(internalIdentifier);
        }
        else if (levelToLoadSource == LevelSource.CutscenesPath || level.cutsceneLevel)
            level.levelType = LevelType.Cutscene;
        currentLevel = level;
        Conditional.level = level;
        SoundData.sounds = new LevelSounds(level);
        AudioManager.Instance?.ForgetAllExternal();
        scrVfxControl.ForgetOtherLevels();
        return true;
    }

    private void PrepareScene()
    {
        var document = currentLevel.data;
        if (document is not null)
            conditionals = [.. Conditionals.GetGlobalConditionals(), .. document.conditionals];
        PublishPresence();
        sidesPanel.Show(
            GC.twoPlayerMode
                && !forceNextTimeStartImmediately
                && !editorMode
                && currentLevel.levelType is not (LevelType.Tutorial or LevelType.Intermission or LevelType.Cutscene)
        );
        EnsureSwitchPlayersState();
        nurseCount = loadDogMode = false;
        conductor.crotchetsPerBar = LevelBase.DefaultCrotchetsPerBar;
        GC.d_auto7th = debugSettings.BeatSounds = true;
        shadowRowStyle = document is null ? ShadowRowStyle.HostToShadowIf2P : ShadowRowStyle.ShadowToHost;
        listener.enabled = !editorMode;
    }

    private void PublishPresence()
    {
        if (ZVRichPresence.instance is not { } presence)
            return;
        var isStoryLevel = currentLevel.levelType != LevelType.Tutorial && levelSource == LevelSource.InternalPath;
        presence.PublishLevel(
            isStoryLevel ? ZVString.Get("levelSelect." + levelIdentifier) : currentLevel.data?.settings.levelName ?? levelIdentifier,
            currentLevel.levelType,
            levelSource == LevelSource.ExternalPath
        );
    }

    private void SetLevelVolumes()
    {
        // The author hears a new volume at once.
        var settings = editorMode ? editor.model.document.levelSettings : currentLevel.data?.settings;
        ZVUtils.SetMixerVolume("LevelMasterVolume", Math.Clamp(settings?.levelVolume ?? 1, 0, MaxLevelVolume));
        ZVUtils.SetMixerVolume("PlayerOneMistakesVolume", MistakeVolume(mistakesManager.consecutiveMistakesP1));
        ZVUtils.SetMixerVolume("PlayerTwoMistakesVolume", MistakeVolume(mistakesManager.consecutiveMistakesP2));

        // The sound of a mistake gets softer for a player who makes one after the other.
        static float MistakeVolume(int consecutive) => 1 - 0.55f * Math.Clamp((consecutive - 2) * 0.2f, 0, 1);
    }

    /// <summary>Shows and hides what belongs to the state that the game is in now.</summary>
    internal void FollowGameState()
    {
        if (gameState == gameStateWatcher)
            return;
        ShowCutsceneBars(gameState is GameState.HandmodePreCutscene or GameState.Cutscene or GameState.CutsceneSkippable);
        if (currentLevel.shouldMakeHealthBar && !hpController.settingVisibilityManually)
        {
            if (gameState == GameState.Handmode && gameStateWatcher != GameState.SpacePressedPreStart)
                hpController.Show(show: true, 1);
            else if (gameStateWatcher == GameState.Handmode)
                hpController.Show(show: false, 1);
        }
        gameStateWatcher = gameState;
    }

    private bool LevelHearsBars => conductor.playStyle != PlayStyle.BeatLoopOnly && !failedLevel;

    /// <summary>An error in a level's own code ends this call only: the song goes on.</summary>
    private void RunHook(Action<LevelBase> hook)
    {
        try
        {
            hook(currentLevel);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"[{currentLevel.GetType().Name}] bar {conductor?.barNumber}");
        }
    }

    private void OfferToSkipTutorial()
    {
        var level = LevelSelector.LevelFromString(internalIdentifier);
        if (level == Level.Montage || !Persistence.GetLevelRank(level).isNormalRank)
            return;
        statusText.SetStatusText(ZVString.Get("status.skipTutorial"), null, TutorialHintSeconds, narrate: true, useUnscaledTime: true);
    }
}
