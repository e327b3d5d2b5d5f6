namespace Zomvara;

// How the game gets from one scene to another.
public abstract partial class scnBase
{
    private const string MainMenu = "scnMenu";
    private const string ExpoMenu = "scnExpoMenu";
    private const string GameScene = "scnGame";
    private const string StoryLevels = "scnLevelSelect";

    // What the browser of levels tells the level that it starts, and what a level leaves for the scene after it.

    /// <summary>The browser knows a level by the hash of its folder; the level's rank is saved under it.</summary>
    public static string? CurrentLevelHash;

    /// <summary>The player left the last level before its end.</summary>
    public static bool playerQuitLevel;

    /// <summary>The last level could not be read. The browser of levels says so.</summary>
    public static bool errorLoadingLevel;

    /// <summary>Why the last level was refused. Null when it is only known that it could not be loaded.</summary>
    public static string? levelError;

    /// <summary>What the next scene tells the player about a level that could not be loaded. Asking for it ends the matter.</summary>
    public static string TakeLevelError()
    {
        var reason = levelError ?? ZVString.Get("customLevelSelect.errorLoadingLevel");
        levelError = null;
        errorLoadingLevel = false;
        return reason;
    }

    /// <summary>
    /// Changes the scene at the end of this frame. Autoplay is switched off, except in debug mode. If there is no such scene, the game stays
    /// where it is.
    /// </summary>
    public static void GoToScene(string name)
    {
        if (!Scenes.IsRegistered(name))
        {
            Log.Error($"There is no scene \"{name}\"");
            return;
        }
        // A level that the editor plays can't take the author away from unsaved work.
        if (editorMode && !editor.isLeaving)
            return;
        // How the next level begins was asked for one that follows at once. The calibration leads back to the level.
        if (name is not (GameScene or GC.SceneCalibration))
            scnGame.forceNextTimeStartImmediately = scnGame.loadDogMode = false;
        if (EndsStoryScene(name))
            Persistence.EndScene();
        if (!DebugSettings.instance.Debug)
            DebugSettings.instance.Auto = false;
        lastSceneName = Scenes.Active.name;
        AudioManager.Instance?.DestroyAllAudioSources();
        Scenes.Load(name);
    }

    /// <summary>
    /// However a cutscene is left, it has been seen. Only the calibration leads back to it, and the titles belong to the cutscene before them.
    /// </summary>
    private static bool EndsStoryScene(string next)
    {
        const string titles = nameof(Level.OpeningCreds);
        var goesOn = next == GC.SceneCalibration || next == GameScene && scnGame.internalIdentifier == titles;
        return !goesOn
            && instance is scnGame { levelSource: LevelSource.CutscenesPath } or scnGame { levelIdentifier: titles, changesStory: true };
    }

    /// <summary>Chooses the level for the gameplay scene: a file or package by its path, or a story level by its name.</summary>
    public static void GoToLevel(string path, bool loadGameScene = true, bool attemptToLoadTutorial = false)
    {
        if (path.Contains(".zvlevel", StringComparison.Ordinal) || path.Contains(".zvzip", StringComparison.Ordinal))
        {
            RequestLevel(LevelSource.ExternalPath, path);
        }
        else
        {
            RequestLevel(LevelSource.InternalPath, path);
            scnGame.attemptToLoadTutorial = attemptToLoadTutorial;
            SpeedrunValues.currentLevel = path;
        }
        Level_Boss2.passedCheckpoint &= path == nameof(Level.Boss2);
        Level_Boss2Booth.passedCheckpoint &= path == nameof(Level.Boss2Booth);
        Level_InsomniacHard.hasGlitched &= path == nameof(Level.InsomniacHard);
        if (loadGameScene)
            GoToScene(GameScene);
    }

    public static void GoToLevelWithEnum(Level level) => GoToLevel(level.ToString());

    public static void GoToLevelWithExternalPath(string path)
    {
        RequestLevel(LevelSource.ExternalPath, path);
        GoToScene(GameScene);
    }

    public static void GoToCutscene(string name)
    {
        RequestLevel(LevelSource.CutscenesPath, name);
        scnGame.levelSpeed = 1;
        GoToScene(GameScene);
    }

    public static string PathForCutscene(string name) => "InternalLevels/Cutscenes/" + name;

    public static void GoToLevelSelect()
    {
        scrVfxControl.FlushCustomLevelData();
        GoToScene(currentLevelSelect ??= isBooth ? ExpoMenu : StoryLevels);
    }

    public static void GoToMainMenu()
    {
        if (isBooth)
            GoToExpoLevelSelect();
        else
            GoToScene(MainMenu);
    }

    public static void GoToLevelEditor()
    {
        GC.twoPlayerMode = false;
        GoToScene("scnEditor");
    }

    public static void GoToExpoLevelSelect() => GoToScene(ExpoMenu);

    public static void GoToCustomLevelSelect() => GoToScene("scnCLS");

    public static void GoToCalibration() => GoToScene(GC.SceneCalibration);

    /// <summary>The calibration will lead back to this scene.</summary>
    public static void ReturnHereAfterCalibration()
    {
        if (instance is scnLevelSelect or scnGame or scnMenu)
            scnCalibration.nextSceneName = Scenes.Active.name;
        if (instance is scnGame level)
            level.RequestAgain();
        Log.Info("Next scene to go to after Calibration: " + scnCalibration.nextSceneName);
    }

    public static void GoToAlphaLevelSelect() => GoToScene("scnAlphaLevelSelect");

    public static void GoToSignupScreen() => GoToScene("scnSignup");

    public static void GoToWarning() => GoToScene("scnWarning");

    public static void GoToSleevePaint() => GoToScene("scnSleevePaint");

    public static void GoToZirDesktop() => GoToScene("scnZirDesktop");

    public static void GoToRozezoZideruzedori() => GoToScene("scnRozezoZideruzedori");

    /// <summary>Where somebody lost, and what they had seen by then, says nothing about the bosses of another story.</summary>
    public static void ForgetLastTry()
    {
        scnGame.lastBarDiedAt = 0;
        Level_Boss2.passedCheckpoint = Level_InsomniacHard.hasGlitched = false;
    }

    private static void RequestLevel(LevelSource source, string name)
    {
        ref var requested = ref source == LevelSource.ExternalPath ? ref scnGame.currentLevelPath : ref scnGame.internalIdentifier;
        // Where the player lost in one level says nothing about the checkpoints of another.
        if (source != scnGame.levelToLoadSource || name != requested)
            scnGame.lastBarDiedAt = 0;
        scnGame.levelToLoadSource = source;
        // Players' levels may lead into the story, but must not unlock it. The same holds for the level after such a visit.
        scnGame.requestIsVisit =
            source == LevelSource.InternalPath
            && instance is scnGame { levelSource: LevelSource.ExternalPath } or scnGame { isVisit: true }
            && Persistence.GetStateFromLevel(LevelSelector.LevelFromString(name)) == LevelState.NotAvailable;
        requested = name;
    }
}
