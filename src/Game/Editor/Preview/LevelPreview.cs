using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// Plays the open level in the game's own scene, which is loaded beside the editor and draws into a picture. Each start loads it anew, so
/// nothing stays behind.
/// </summary>
public sealed class LevelPreview(scnEditor editor)
{
    private const string ActiveSounds = MixerPath.LevelEditorActive;

    private readonly EditorModel model = editor.model;
    private SceneLoad? scnGameLoad;
    private SceneLoad? scnGameUnload;
    private Scene? scene;
    private bool loadGameSceneAfterUnloading;
    private bool levelFinishedLoadingCache;

    /// <summary>What the game draws. Null until the first preview.</summary>
    public RenderTexture? picture;

    /// <summary>The level as text, as the preview reads it.</summary>
    public string zvlevelText = "";

    /// <summary>The bar from which the next play starts. 0 is the beginning.</summary>
    public int startBar;

    /// <summary>The author chose a bar, and the preview is being loaded for it.</summary>
    public bool scrubbing;
    public bool playAsSoonItReloads;
    public float speedToPlayAfterLoading = 1;
    public LevelPlayMode levelPlayMode;

    /// <summary>The preview was loaded for another number of players, or for another desktop.</summary>
    internal bool needsReload { get; private set; }
    private LevelSnapshot? loaded;
    private bool levelHasChanged;

    /// <summary>Why players can't open this level, if its author has read it.</summary>
    private string? told;

    /// <summary>What plays, or goes on after a pause, isn't the level as it is now. Before its start, a preview is loaded anew instead.</summary>
    public bool playsOldLevel => game is { started: true } && (needsReload || levelHasChanged);

    private static scnGame? game => scnEditor.gameInstance;

    public bool isPlaying => game is { started: true, paused: false, levelFinishedLoading: true };

    /// <summary>The preview is being loaded or removed, so the author can't start it yet.</summary>
    public bool isLoading => scnGameLoad is not null || scnGameUnload is not null || game is { levelFinishedLoading: false };

    /// <summary>The speed that the held keys ask for.</summary>
    public static float LevelSpeed
    {
        get
        {
            if (Input.GetKey(Key.LeftControl))
                return 0.75f;
            return Input.GetKey(Key.LeftShift) ? 1.5f : 1;
        }
    }

    public void MarkOld() => needsReload = true;

    /// <summary>Runs after changes of the level.</summary>
    internal void CompareWith(LevelSnapshot level) => levelHasChanged = loaded is not null && !level.SavesTheSameAs(loaded);

    /// <summary>Players can't open this level. Its author reads why once, and not at each play.</summary>
    internal void TellOnce(string reason)
    {
        if (reason == told || editor.dialog.gameObject.activeSelf)
            return;
        told = reason;
        editor.files.Tell(reason);
    }

    /// <summary>Loads the preview with the present state of the level.</summary>
    public void ReloadGameScene(bool playAsSoonItReloads, bool isNewlyOpenedFile)
    {
        if (game is { levelFinishedLoading: false })
        {
            Log.Warning("reloading game already!");
            // Whoever goes back to the start and plays at once still hears the level.
            this.playAsSoonItReloads |= playAsSoonItReloads;
            return;
        }
        needsReload = levelHasChanged = false;
        loaded = model.document.TakeSnapshot();
        editor.view.SaveWindowDance();
        this.playAsSoonItReloads = playAsSoonItReloads;
        zvlevelText = model.document.Encode();
        levelPlayMode = model.document.levelSettings.canBePlayedOn;
        if (isNewlyOpenedFile)
        {
            told = null;
            ChoosePlayers();
        }
        UnloadGameScene(loadGameSceneAfterwards: true);
    }

    public void UnloadGameScene(bool loadGameSceneAfterwards)
    {
        if (scnGameUnload is not null)
        {
            loadGameSceneAfterUnloading = loadGameSceneAfterwards;
            return;
        }
        if (scene is null)
        {
            // A preview that is being loaded takes the newest text as it starts.
            if (loadGameSceneAfterwards && scnGameLoad is null)
                LoadGameScene();
            return;
        }
        if (game?.windowChoreographer is { } choreographer)
            choreographer.enabled = false;
        scnGameUnload = Scenes.Unload(scene);
        scene = null;
        loadGameSceneAfterUnloading = loadGameSceneAfterwards;
        // In the rest of this frame, it could still start the sounds of its next bar.
        ZVEditorBase.conductor.enabled = false;
        AudioManager.Instance?.DestroyAllAudioSources();
        scnBase.audioPaused = false;
        Time.timeScale = ZVTime.speed = 1;
    }

    /// <summary>Starts the preview that is loaded.</summary>
    public void StartPlaying(float speed)
    {
        if (game is not { } scene)
            return;
        // The routine belongs to the preview, so that all that it makes goes with it.
        scene.StartRoutine(scene.StartTheGame(speed, ZVString.Get("status.starting")));
        scrubbing = false;
    }

    /// <summary>Moves the playhead to a bar and loads the preview for it.</summary>
    public void ScrubToBar(int bar, bool playAfterScrubbing)
    {
        speedToPlayAfterLoading = LevelSpeed;
        Log.Info($"To bar {bar} with speed {speedToPlayAfterLoading}");
        scrubbing = true;
        startBar = bar;
        ReloadGameScene(playAfterScrubbing, isNewlyOpenedFile: false);
        model.document.Tell(EditorChange.Place);
    }

    public void PlayPause()
    {
        editor.CancelColorPicking();
        // What was tried out in a pause may be a whole song. It would play over the level, or go on in the next pause.
        EditorSounds.Stop();
        if (game is { started: true } playing)
        {
            playing.TogglePauseGame();
            Play("sndEditorTransportPause");
        }
        else if (firstBookmark is { } bar)
            ScrubToBar(bar, playAfterScrubbing: true);
        else if (game is not { } scene)
        {
            speedToPlayAfterLoading = LevelSpeed;
            ReloadGameScene(playAsSoonItReloads: true, isNewlyOpenedFile: false);
            Play("sndEditorTransportPlay");
        }
        else if (!PlayAnewIfOld() && scene is { paused: false, startTheGameCalled: false })
            StartPlaying(LevelSpeed);
    }

    /// <summary>The player's button was pressed at the start. Returns false if the level that is loaded can begin.</summary>
    public bool LoadBeforeStart()
    {
        if (startBar > 0 || firstBookmark is not { } bar)
            return PlayAnewIfOld();
        ScrubToBar(bar, playAfterScrubbing: true);
        return true;
    }

    /// <summary>If the level has changed since the preview was loaded, loads it anew, plays it then and returns true.</summary>
    private bool PlayAnewIfOld()
    {
        if (!needsReload && game is { levelFinishedLoading: true } && zvlevelText == model.document.Encode())
            return false;
        speedToPlayAfterLoading = LevelSpeed;
        ReloadGameScene(playAsSoonItReloads: true, isNewlyOpenedFile: false);
        return true;
    }

    /// <summary>Stops and goes back to the beginning. A preview that waits there is removed, and its picture goes on asking for a press.</summary>
    public void Rewind()
    {
        editor.CancelColorPicking();
        var waitsAtStart = !scrubbing && game is { levelFinishedLoading: true, startTheGameCalled: false };
        startBar = 0;
        scrubbing = false;
        model.document.Tell(EditorChange.Place);
        if (firstBookmark is { } bar)
            editor.timelineScript.Reveal(new(bar, 1));
        else
            editor.timelineScript.ScrollTo(0, float.NaN);
        if (game is { started: true })
            ReloadGameScene(playAsSoonItReloads: false, isNewlyOpenedFile: false);
        else if (game is not null)
        {
            playAsSoonItReloads = false;
            UnloadGameScene(loadGameSceneAfterwards: !waitsAtStart);
        }
        Play("sndEditorTransportScrub");
    }

    /// <summary>Goes to the start of the bar or, if the playhead is already there, of the one before.</summary>
    public void PreviousBar()
    {
        editor.CancelColorPicking();
        var place = model.document.bars.PositionAt(Playhead.Column);
        var goesOneBack = place is { bar: > 1, beat: 1 } && !isPlaying;
        ScrubToBar(goesOneBack ? place.bar - 1 : place.bar, isPlaying || isAboutToPlay);
        Play("sndEditorTransportScrub");
    }

    public void NextBar()
    {
        if (!isPlaying)
            return;
        Play("sndEditorTransportScrub");
        ZVEditorBase.conductor.ScrubToNextBar();
    }

    public void PauseIfUnpaused()
    {
        // One that waits for its start would never begin.
        if (game is { started: true, paused: false })
            game.TogglePauseGame();
    }

    /// <summary>Follows the loading. Runs in each frame.</summary>
    public void Update()
    {
        var isLoaded = game is { levelFinishedLoading: true };
        if (isLoaded && !levelFinishedLoadingCache && playAsSoonItReloads && game is { started: false, startTheGameCalled: false })
            StartPlaying(speedToPlayAfterLoading);
        levelFinishedLoadingCache = isLoaded;
        if (scnGameUnload is { isDone: true })
        {
            scnGameUnload = null;
            levelFinishedLoadingCache = false;
            if (loadGameSceneAfterUnloading)
                LoadGameScene();
        }
        if (scnGameLoad is { isDone: true })
        {
            scene = scnGameLoad.scene;
            scnGameLoad = null;
        }
    }

    /// <summary>The level will begin as soon as it is loaded, or its song starts in a moment.</summary>
    public bool isAboutToPlay => isLoading ? playAsSoonItReloads : game is { started: false, startTheGameCalled: true };

    private int? firstBookmark =>
        model.document.bookmarks.Count == 0 ? null : model.document.bookmarks.Min(static bookmark => bookmark.barAndBeat.bar);

    private void LoadGameScene()
    {
        scnGame.levelToLoadSource = LevelSource.ExternalPath;
        var scale = GC.RoomRenderTextureScale;
        picture ??= scrVfxControl.CreateRenderTexture(scale, "TopCamera", 16);
        var (width, height) = (scale * scrVfxControl.CanvasWidth, scale * scrVfxControl.CanvasHeight);
        // The desktop of dancing windows is at least as large as the usual picture.
        if (editor.LevelUsesWindowDance && editor.view.currentWindowMovement == WindowMovement.Simulate)
        {
            var ratio = editor.currentWindowDanceRatio;
            (width, height) = (Math.Max(width, (int)(height * ratio)), Math.Max(height, (int)(width / ratio)));
        }
        picture.Resize(width, height);
        scnGameLoad = Scenes.LoadBeside(GC.SceneGame, picture);
    }

    /// <summary>The level says how many players it is for. So may the name of its file.</summary>
    private void ChoosePlayers()
    {
        if (levelPlayMode is LevelPlayMode.OnePlayerOnly or LevelPlayMode.TwoPlayerOnly)
            GC.twoPlayerMode = levelPlayMode == LevelPlayMode.TwoPlayerOnly;
        if (editor.openedFilePath.Contains("2p", StringComparison.OrdinalIgnoreCase))
            GC.twoPlayerMode = true;
    }

    private static void Play(string sound) => ZVEditorBase.LevelEditorPlaySound(sound, ActiveSounds);
}
