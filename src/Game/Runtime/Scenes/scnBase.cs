namespace Zomvara;

/// <summary>
/// The root of a scene. In each frame it runs before everything else and reads the players' devices, so that all others see the same
/// presses.
/// </summary>
public abstract partial class scnBase : ZVBase
{
    private const float DebugMessageSeconds = 4;
    private const int TypingSounds = 6;

    /// <summary>Hidden sequences of keys. They switch debug mode, switch samurai mode, and start the hidden level about the sea.</summary>
    public static Key[] DebugModeCheatCode = [Key.R, Key.E, Key.F, Key.L, Key.E, Key.X, Key.I, Key.O, Key.N];
    public static Key[] SamuraiModeCheatCode = [Key.S, Key.A, Key.M, Key.U, Key.R, Key.A, Key.I, Key.Digit7, Key.Digit7];
    public static Key[] SongOfTheSeaCheatCode = [Key.W, Key.A, Key.V, Key.E];

    public static scnBase? instance;

    /// <summary>The scene before this one.</summary>
    public static string? lastSceneName;

    /// <summary>The scene from which the player chose the level. After the level, the game returns to it.</summary>
    public static string? currentLevelSelect;

    public Camera? wrldCamera;
    public bool muteWhenGameUnfocused;

    private ZVCheatCode.CheatCode debugModeCheat = null!;

    private ZVCheatCode.CheatCode samuraiModeCheat = null!;

    private ZVCheatCode.CheatCode songOfTheSeaCheat = null!;

    /// <summary>How much of one of the hidden sequences was typed just now.</summary>
    protected int lettersOfHiddenWord =>
        Math.Max(debugModeCheat.currentIndex, Math.Max(samuraiModeCheat.currentIndex, songOfTheSeaCheat.currentIndex));

    private double timeSinceLastDebugMessage = double.NegativeInfinity;
    private string currentDebugMessage = "";
    private float debugMessageDuration = DebugMessageSeconds;
    private int previousTypingSound;
    private int lastTypingFrame = -1;

    public static bool isMac => platform == Platform.Mac;
    public static bool isWindows => platform == Platform.Windows;
    public static bool isLinux => platform == Platform.Linux;
    public static bool isDesktop => isMac || isWindows || isLinux;
    public static bool isMobile => DebugSettings.instance.EmulateMobile || platform is Platform.Android or Platform.iOS;
    public static bool isSwitch => Persistence.GetSwitchFlag() || platform == Platform.Switch;
    public static bool isSteamDeck => Persistence.GetFeatureSet() == FeatureSet.SteamDeck;
    public static bool isConsole => isSwitch || isSteamDeck;
    public static bool isBooth => ZVC.booth;
    public static bool isCustomButton => Persistence.GetCustomButtonFlag();
    public static bool isXbox => false;
    public static bool isMicrosoft => false;
    public static bool isDivekick => false;

    /// <summary>The player used a pad last, not the keyboard.</summary>
    public static bool isGamepad =>
        ZVStartup.InputManagerUsable && (DebugSettings.instance.RunningOnSteamDeck || PadPlayers.lastActive is not null);

    public static bool audioPaused
    {
        get => Audio.Paused;
        set => Audio.Paused = value;
    }

    /// <summary>What the chat service shows while this scene is open.</summary>
    public virtual PresencePlace presencePlace => PresencePlace.Elsewhere;

    protected override int FrameOrder => -100;

    // This method is private because derived classes have one of the same name. The start of the game finds all of them by name.
    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        instance = null;
        lastSceneName = null;
        currentLevelSelect = null;
        CurrentLevelHash = null;
        levelError = null;
        playerQuitLevel = errorLoadingLevel = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        // The keys of the scene before do nothing here.
        Narration.Clear(clearInstructions: true);
        if (this is not scnGame)
            scrVfxControl.CheckForWindowDanceChanges();
    }

    protected override void OnStart()
    {
        base.OnStart();
        ZVInk.activeDialoguePresent = false;
        if (ink is { } dialogue)
            dialogue.isPlaying = false;
        Tweens.KillAllExcept(editorMode ? GC.NoKillOnReload : GC.NoKillOnReloadGeneral);
        MuteByFocus();
        audioPaused = false;
        ZVTime.speed = Time.timeScale = Tweens.timeScale = 1;
        debugModeCheat = new ZVCheatCode.CheatCode(DebugModeCheatCode);
        samuraiModeCheat = new ZVCheatCode.CheatCode(SamuraiModeCheatCode);
        songOfTheSeaCheat = new ZVCheatCode.CheatCode(SongOfTheSeaCheatCode);
        Pointer.visible = this is not scnGame || editorMode && !editor.view.fullscreen;
        // A level tells its own name once it is known.
        if (this is not scnGame)
            ZVRichPresence.instance?.UpdatePresence();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        ZVInput.Update();
        FollowHiddenSequences();
        var bothHeld = Engine.Input.GetKey(Key.LeftControl) && Engine.Input.GetKey(Key.LeftShift);
        if (isBooth && bothHeld && Engine.Input.GetKeyDown(Key.X))
            SwitchExpoMenu();
        if (bothHeld && Engine.Input.GetKeyDown(Key.L))
            ZVUtils.RevealInExplorer(Persistence.DataPath);
        if (Time.unscaledTime - timeSinceLastDebugMessage < debugMessageDuration)
            ShowGUIText(currentDebugMessage);
    }

    protected override void OnApplicationFocus(bool focused)
    {
        base.OnApplicationFocus(focused);
        MuteByFocus();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (instance == this)
            instance = null;
    }

    /// <summary>Called by the song clock when it prepares the next bar.</summary>
    public virtual void OnPreBar() { }

    public virtual void OnBeat() { }

    /// <summary>Called by the song clock when a bar begins.</summary>
    public virtual void OnNewBar()
    {
        if (gm is not { } manager)
            return;
        // The list can grow and shrink during this loop.
        for (var i = 0; i < manager.entityPool.Count; i++)
            if (manager.entityPool[i].Exists())
                manager.entityPool[i].OnNewBar();
    }

    public virtual void Localize() { }

    // What differs from scene to scene.

    /// <summary>What the scene uses the players' devices for now.</summary>
    public virtual InputContext inputContext => default;

    /// <summary>A dialogue of the scene's own is running.</summary>
    public virtual bool dialogueIsPlaying => false;

    /// <summary>Shows a message to the player. Null while the scene can't do that, and in scenes in which the player plays to music.</summary>
    public virtual Action<string>? tell => null;

    /// <summary>When menus that are read aloud say which item of how many they are at.</summary>
    public virtual ReportPosition reportPosition => Persistence.GetOtherMenusReportPosition();

    /// <summary>The hidden sequence of keys for it shows all texts of this scene in samurai mode.</summary>
    protected virtual bool hasSamuraiMode => true;

    /// <summary>The player closes the pause menu on its first page.</summary>
    public virtual void ResumeFrom(PauseMenu menu) => menu.Hide();

    /// <summary>The player leaves the scene by the pause menu.</summary>
    public virtual void QuitFrom(PauseMenu menu) => menu.Hide();

    /// <summary>The players entered the secret steps that let dogs sing.</summary>
    public virtual void OnDogCheat() { }

    /// <summary>The players entered the secret keys that lead to the sea.</summary>
    public virtual void OnSongOfTheSeaCheat() { }

    /// <summary>Shows developers a message for some seconds.</summary>
    public void ShowDebugMessage(string message, float duration = DebugMessageSeconds)
    {
        currentDebugMessage = message;
        debugMessageDuration = duration;
        timeSinceLastDebugMessage = Time.unscaledTime;
    }

    // Sounds that all menus use

    public void PlayHammerSound(string group, float pitch = 1) => PlayMenuSound("sndHammer", 0.8f, group, pitch);

    public void PlayCursorSound(string group, float pitch = 1) => PlayMenuSound("sndPagerCursorMove", 1, group, pitch);

    public void PlayButtonSound(string group, float pitch = 1) => PlayMenuSound("sndPagerButton", 1, group, pitch);

    public void PlayValueSound(string group, float pitch = 1) => PlayMenuSound("sndPagerValue", 1, group, pitch);

    public void PlayBorderSound(string group, float pitch = 1) => PlayMenuSound("sndPagerCursorBorder", 1, group, pitch);

    /// <summary>Plays at most one sound in a frame, and never the same one twice in a row.</summary>
    public void PlayTypingSound(string group)
    {
        if (lastTypingFrame == Time.frameCount)
            return;
        lastTypingFrame = Time.frameCount;
        var index = RXRandom.Range(0, TypingSounds);
        if (index == previousTypingSound)
            index = (index + 1) % TypingSounds;
        previousTypingSound = index;
        var pitch = RXRandom.Range(ZVUtils.PitchSemitonesToPercent(-0.5f), ZVUtils.PitchSemitonesToPercent(0.5f));
        PlayMenuSound($"sndTypingInput0{index}", 1, group, pitch, whilePaused: true);
    }

    private static void PlayMenuSound(string sound, float volume, string group, float pitch, bool whilePaused = false) =>
        scrConductor.PlayImmediately(sound, volume, ZVUtils.GetMixerGroup(group), pitch, ignoreListenerPause: whilePaused);

    private void MuteByFocus() =>
        scrGameManager.ToggleFullMute(muteWhenGameUnfocused && !GC.gameHasFocus && scrGameManager.muteInBackground);

    private void FollowHiddenSequences()
    {
        var toggle = debugModeCheat.CheckCheatCode() | (Engine.Input.GetKey(Key.LeftControl) && Engine.Input.GetKeyDown(Key.Home));
        if (toggle && isDev)
        {
            DebugSettings.instance.Debug = !DebugSettings.instance.Debug;
            ShowDebugMessage("Debug mode is now " + DebugSettings.instance.Debug);
        }
        if (samuraiModeCheat.CheckCheatCode() && hasSamuraiMode && !editorMode)
        {
            ZVString.samuraiMode = !ZVString.samuraiMode;
            GoToScene(currentSceneName);
        }
        if (songOfTheSeaCheat.CheckCheatCode())
            OnSongOfTheSeaCheat();
    }

    private void SwitchExpoMenu()
    {
        if (currentSceneName == ExpoMenu)
            GoToScene(MainMenu);
        else if (menu is not null)
            GoToExpoLevelSelect();
    }
}
