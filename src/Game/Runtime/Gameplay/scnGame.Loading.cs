/*
 * Turns the requested level into a running one. MakeLevel picks the text source by editorMode and
 * levelToLoadSource, builds the level object and publishes it as currentLevel, which PrepareScene
 * and LoadingRoutine then read, so it has to succeed before them. LoadingRoutine draws the
 * curtain, builds the rooms and waits for the assets; then it either asks for a press or runs
 * StartTheGame itself. StartTheGame takes up a checkpoint if one applies, uncovers the picture and
 * moves gameState on to Handmode. The flags attemptToLoadTutorial, forceNextTimeStartImmediately
 * and lastBarDiedAt carry wishes into a load and are cleared once used.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>From the wish to the level that waits for its first press.</summary>
public partial class scnGame
{
    private const float StartMessageSeconds = 4;
    private const float LoadingBeatSeconds = 0.3f;

    /// <summary>Where the sign that asks for the first press stands: the hands wait below it.</summary>
    private const float SignAboveHands = 32;
    private const string NightSuffix = "H";

    /// <summary>Every asset of the level is there.</summary>
    public bool levelFinishedLoading;

    /// <summary>The conditions that every level has, then the level's own.</summary>
    public List<Conditional> conditionals = [];

    /// <summary>What asks the players for their first press.</summary>
    public string beginLevel = "";

    /// <summary>The bar of the checkpoint at which the level was taken up; 0 for none.</summary>
    public int barToScrubTo;

    /// <summary>
    /// Worked out anew at each read from flags that change while a level loads and starts.
    /// LoadingRoutine and StartTheGame therefore keep the answer in a local, so that their later
    /// steps match their first ones.
    /// </summary>
    public bool showLoadingScreen =>
        currentLevel.levelType is not (LevelType.Tutorial or LevelType.Intro or LevelType.Cutscene)
        && !currentLevel.startImmediately
        && !forceNextTimeStartImmediately
        && !(editorMode && conductor.isScrubbing);

    /// <summary>Pixels a unit of the rooms' pictures; 0 fills the screen.</summary>
    public float roomScale => currentLevel.fullResolutionRenderTextures ? 0 : Persistence.GetRenderTextureScale();

    /// <summary>The first of these built-in texts that exists, and its path. Its folder may be written in lower case.</summary>
    public static string? LoadLevelTextAsset(string?[]? candidates, out string? resolvedPath)
    {
        resolvedPath = null;
        // A null list ends silently, while a list without a hit logs a warning with the paths
        // tried. Both give null and a null path.
        if (candidates is null)
            return null;
        var tried = new List<string>();
        foreach (var candidate in candidates)
        {
            if (string.IsNullOrEmpty(candidate))
                continue;
            var slash = candidate.LastIndexOf('/');
            // The path as written comes first, then the same with its folder in lower case; the
            // file name keeps its case. "InternalLevels/X1/X1" is followed by
            // "internallevels/x1/X1". A name without a folder is tried once.
            foreach (
                var path in slash > 0 ? [candidate, candidate[..slash].ToLowerInvariant() + candidate[slash..]] : (string[])[candidate]
            )
            {
                tried.Add(path);
                if (Resources.LoadText(path) is not { } text)
                    continue;
                Log.Info("[scnGame] level chart resolved: " + path);
                resolvedPath = path;
                return text;
            }
        }
        Log.Warning("[scnGame] no level chart found. Tried: " + string.Join(", ", tried));
        return null;
    }

    /// <summary>The sounds of the players' hands, each on its player's side when two play.</summary>
    public virtual void LoadPlayerHandPopSounds()
    {
        foreach (
            var (player, sound, pan) in ((ZVPlayer, GameSoundType, float)[])
                [(ZVPlayer.P1, GameSoundType.Hand1PopSound, GC.PanP1), (ZVPlayer.P2, GameSoundType.Hand2PopSound, GC.PanP2)]
        )
            ZVGameSounds.Set(sound, GetPlayerHandPopSound(player), pan: GC.twoPlayerMode ? pan : ZVGameSounds.Unchanged);
    }

    /// <summary>Some row names this one as its shadow or host.</summary>
    public bool CheckIfIsAHost(int rowID)
    {
        // The error is a warning to the caller and doesn't stop the search: the answer below is
        // given all the same.
        if (shadowRowStyle == 0)
            Log.Error("shouldnt be calling this!");
        return Array.Exists(rows, r => r.shadowOrHostID == rowID);
    }

    /// <summary>The players' sides and their controls agree.</summary>
    public void EnsureSwitchPlayersState()
    {
        // The stored wish to swap counts with two players alone. If it is stored but one person
        // plays, wanted is false, and controls that are still swapped are swapped back. The stored
        // wish must stay untouched here, as it is what the next call compares with.
        var wanted = GC.twoPlayerMode && ZVInput.persistenceSwapped;
        if (ZVInput.actuallySwapped != wanted)
            ZVInput.SwapP1AndP2Controls(changePersistence: false);
        else
            SwitchPlayers();
    }

    // The level's text

    /// <summary>Finds the text and makes the level of it. False when there is none: another scene is on its way then.</summary>
    private bool MakeLevel()
    {
        LevelBase? level = null;
        var tutorial = false;
        var text = editorMode
            ? EditorText()
            : levelToLoadSource switch
            {
                LevelSource.ExternalPath => ExternalText(),
                LevelSource.CutscenesPath => CutsceneText(),
                _ => InternalText(out tutorial, out level),
            };
        // InternalText may have made the level from a built-in class already. Such a level keeps
        // the type its class gave it, unless a case further down changes it.
        if (level is null)
        {
            level = LevelBase.InstantiateLevelClass(text);
            // Leaving here keeps currentLevel, Conditional.level and SoundData.sounds as they
            // were, so the caller must not go on to PrepareScene.
            if (level is null)
                return false;
            // Regular is a first guess that the tutorial and cutscene cases below may replace. A
            // text that failed to load still yields a level object; the editor reports it and
            // carries on with that object.
            if (level.loadingSuccessful)
                level.levelType = LevelType.Regular;
            else if (editorMode)
                editor!.ShowLevelLoadingError(LevelErrorName.LevelDataNull);
        }
        if (tutorial)
        {
            level.levelType = LevelType.Tutorial;
            // Skipping the lesson leads to the level it belongs to. That is read from
            // internalIdentifier, because levelIdentifier has "Tutorial" at its end by now.
            level.levelToSkipTo = (int)LevelSelector.LevelFromString(internalIdentifier);
        }
        else if (levelToLoadSource == LevelSource.CutscenesPath || level.cutsceneLevel)
            level.levelType = LevelType.Cutscene;
        currentLevel = level;
        // Conditions and sounds reach the level through these static members, so they have to
        // change together with currentLevel.
        Conditional.level = level;
        SoundData.sounds = new LevelSounds(level);
        return true;
    }

    private string EditorText()
    {
        // A level in the editor counts as external from here on, which keeps the built-in names
        // and rank texts away from it in PublishPresence and LoadingRoutine.
        levelToLoadSource = LevelSource.ExternalPath;
        return editor!.zvlevelText;
    }

    private string ExternalText()
    {
        // Taken before a package is unpacked: the identifier stays the path of the package, while
        // currentLevelPath moves on to the level inside the unpacked folder.
        levelIdentifier = currentLevelPath ?? "";
        try
        {
            // A package without a level throws into the catch below, so it ends like an unreadable
            // file: a logged error and an empty text, which MakeLevel still hands to
            // InstantiateLevelClass.
            if (levelIdentifier.EndsWith('.' + GC.ZVZipFileExtension, StringComparison.OrdinalIgnoreCase))
                currentLevelPath = Unpack(levelIdentifier) ?? throw new InvalidDataException("there is no level in the package");
            return ZVFile.ReadAllText(currentLevelPath ?? "");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException)
        {
            Log.Error($"[scnGame] {Path.GetFileName(levelIdentifier)} cannot be opened: {e.Message}");
            return "";
        }
    }

    /// <summary>Beside all other packages that are only played: the folder goes at the next start.</summary>
    private static string? Unpack(string package)
    {
        var folder = ZVUtils.GetAvailableDirectoryName(
            Path.Combine(LevelValidation.TempLevelsFolder, Path.GetFileNameWithoutExtension(package))
        );
        ZipUtils.Unzip(package, folder);
        return ZVPackageInstaller.FindZVLevel(folder);
    }

    private string CutsceneText()
    {
        levelIdentifier = internalIdentifier ?? "";
        // The path is overwritten even when nothing is found, and is null then. Find in
        // InternalText differs: it keeps the old path on a miss.
        return LoadLevelTextAsset([PathForCutscene(levelIdentifier)], out currentLevelPath) ?? "";
    }

    /// <summary>
    /// Tries the sources from the most special to the most general: lesson, two-player text, plain
    /// text, night text under the day's folder, and last a level class of that name. With the
    /// class, level is set and the text is empty.
    /// </summary>
    private string InternalText(out bool tutorial, out LevelBase? level)
    {
        var id = internalIdentifier ?? "";
        // All H at the end go, so "X1H" gives "X1", and a day id stays as it is.
        var day = id.TrimEnd('H');
        string? text = null;
        tutorial = false;
        level = null;
        if (attemptToLoadTutorial)
        {
            // Cleared before the search, so the wish holds for one load whether or not a lesson
            // exists. RequestAgain sets it again to repeat a lesson.
            attemptToLoadTutorial = false;
            text = Find($"{id}/{id}.tutorial", $"{day}/{day}.tutorial.night");
            tutorial = text is not null;
            if (tutorial && GC.twoPlayerMode && ZVInput.actuallySwapped)
                ZVInput.SwapP1AndP2Controls(changePersistence: false);
        }
        if (text is null && GC.twoPlayerMode)
            text = Find($"{id}/{id}.2p", $"{id}/{id}");
        text ??= Find($"{id}/{id}");
        // For "X1H" this looks for "X1/X1.night" and then "X1/X1.night.night".
        if (text is null && id.EndsWith(NightSuffix, StringComparison.Ordinal))
            text = Find($"{day}/{day}.night", $"{day}/{day}.night.night");
        if (text is null && Enum.TryParse(id, out Level known) && known != Level.None)
            level = LevelBase.InstantiateLevelClass(known);
        // A lesson gets an identifier of its own, such as "X1Tutorial", so that lookups by
        // identifier, like the extra credits, don't mix it up with its level.
        levelIdentifier = tutorial ? id + "Tutorial" : id;
        return text ?? "";

        string? Find(params string[] names)
        {
            var found = LoadLevelTextAsset([.. names.Select(static n => "InternalLevels/" + n)], out var path);
            if (found is not null)
                currentLevelPath = path;
            return found;
        }
    }

    /// <summary>
    /// Sets the scene's switches for the level that MakeLevel has just stored. A level without a
    /// document keeps the conditionals that are there already.
    /// </summary>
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
                && currentLevel.levelType
                    is LevelType.Regular
                        or LevelType.Boss
                        or LevelType.Bonus
                        or LevelType.Collab
                        or LevelType.Challenge
                        or LevelType.Intro
        );
        EnsureSwitchPlayersState();
        // loadDogMode holds for one load. Restart and RequestAgain set it again when the dogs
        // should come back.
        nurseCount = loadDogMode = false;
        conductor!.crotchetsPerBar = LevelBase.DefaultCrotchetsPerBar;
        GC.d_auto7th = debugSettings.BeatSounds = true;
        shadowRowStyle = document is null ? ShadowRowStyle.HostToShadowIf2P : ShadowRowStyle.ShadowToHost;
        listener.enabled = !editorMode;
    }

    private void PublishPresence()
    {
        if (ZVRichPresence.instance is not { } presence)
            return;
        // Built-in levels take their name from the localized texts. Lessons and levels from
        // elsewhere take the one in their settings, or the identifier if they have no document.
        var ownName = currentLevel.levelType != LevelType.Tutorial && levelToLoadSource == LevelSource.InternalPath;
        presence.PublishLevel(
            ownName ? ZVString.Get("levelSelect." + levelIdentifier) : currentLevel.data?.settings.levelName ?? levelIdentifier,
            currentLevel.levelType,
            levelToLoadSource == LevelSource.ExternalPath
        );
    }

    // Assets

    private IEnumerator<Wait> LoadingRoutine()
    {
        var waits = showLoadingScreen;
        blades.Show(waits);
        if (waits)
        {
            ShowHandsOverCurtain();
            SayThatItLoads();
        }
        // The curtain is seen before the rooms behind it are built.
        yield return Wait.Frame;
        MakeRooms();
        yield return Wait.Frame;

        currentLevel.PrepareMusic();
        if (levelToLoadSource == LevelSource.InternalPath && currentLevel.levelType == LevelType.Regular)
            currentLevel.SetRankDescriptionsFromLocalizationData(levelIdentifier);
        // Waited for one after the other: levelFinishedLoading below may turn true only when both
        // sets of assets are there.
        yield return Wait.For(StartRoutine(currentLevel.LoadBigAssets()));
        if (currentLevel.data is not null)
            yield return Wait.For(StartRoutine(currentLevel.LoadCustomAssets()));
        _ = AudioManager.Instance;
        // What loading left behind is cleared now, not in the middle of the song.
        System.GC.Collect();
        levelFinishedLoading = true;
        SpeedrunValues.isLoading = false;

        if (multiplayerAppearance == MultiplayerAppearance.Nothing)
            Vfx.SetHorizontalStripsVisible(false);
        // After a loading screen the routine ends with the request for a press, and StartTheGame
        // has to be called from elsewhere. Without one it starts the level itself, except in an
        // editor that is set to play as soon as it reloads.
        if (waits)
        {
            AskForFirstPress();
            handControllerOnTop.Show(true);
            handControllerOnTop.SlideIn();
        }
        else if (!(editorMode && editor!.playAsSoonItReloads))
            yield return Wait.For(StartRoutine(StartTheGame(levelSpeed, "")));
    }

    /// <summary>The word beats until the level is there.</summary>
    private void SayThatItLoads()
    {
        statusText.showYPos = SignAboveHands;
        statusText.SetText(ZVString.Get("status.loading"));
        // Runs without end and on unscaled time, so a stopped time scale doesn't freeze it.
        // AskForFirstPress has to kill it.
        statusText.message.TweenColor(
            Theme.Red,
            LoadingBeatSeconds,
            new()
            {
                loops = -1,
                loop = LoopKind.Yoyo,
                unscaled = true,
            }
        );
    }

    /// <summary>Their buttons are there first.</summary>
    private void ShowHandsOverCurtain()
    {
        waitingHandsCamera.enabled = true;
        handControllerOnTop.SetHandsInFront(inFront: true, beforeGameStart: true);
        handControllerOnTop.ShowHandButtons();
        // The buttons stay in place while the level waits; StartTheGame lets them follow the arms
        // again.
        handControllerOnTop.moveButtonsWithArms = false;
    }

    protected void MakeRooms()
    {
        // Needs currentLevel. A level with a single room draws straight to the screen; with more,
        // each room draws into a texture. Room 0 always exists, and its camera becomes the world
        // camera that carries the listener.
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

    private void AskForFirstPress()
    {
        // Two players in a level with dogs get "zomvaDog.status.beginLevelInstructions2P".
        beginLevel = ZVString.Get(
            (currentLevel.dogMode ? "zomvaDog." : "")
                + (GC.twoPlayerMode ? "status.beginLevelInstructions2P" : "status.beginLevelInstructions")
        );
        // The endless beat towards red would otherwise go on changing the colour of the white
        // request.
        Tweens.Kill(statusText.message);
        statusText.SetStatusText(beginLevel, Color.white);
        statusText.hideTextAfterSomeTime = false;
        if (Narration.IsEnabled && !editorMode)
            PlaySound("sndPressToContinue", 1, ZVUtils.GetMixerGroup("InterfaceSoundsParent"));
        var credits = ZVString.GetWithCheck(levelIdentifier + ".extraCredits", out var exists);
        if (exists)
            rankscreen.ShowExtraCredits(credits.Trim(), 2);
        // Stays black until StartTheGame calls Vfx.FadeIn.
        Vfx.BlackScreenOn(-1);
    }

    // The start

    /// <summary>Begins the song, or goes on from a checkpoint.</summary>
    public IEnumerator<Wait> StartTheGame(float speed, string customMessage)
    {
        handControllerOnTop.moveButtonsWithArms = true;
        // A repeated call stops here, before it can use up the checkpoint or empty the lists of
        // hit times.
        if (startTheGameCalled)
            yield break;
        ResumeAtCheckpoint();
        var waited = showLoadingScreen;
        p1HitTimes = [];
        p2HitTimes = [];
        // The editor and lessons play at the given speed too, but levelSpeed keeps its value
        // there.
        if (!editorMode && currentLevel.levelType != LevelType.Tutorial)
            levelSpeed = speed;
        ZVTime.speed = speed;
        SetVisualSpeed(1);
        gameState = GameState.SpacePressedPreStart;
        statusText.showYPos = LEDSign.UsualY;
        if (waited)
            statusText.SetStatusText(customMessage, null, StartMessageSeconds);
        sidesPanel.Show(false);
        ZVUtils.StopShake(gm?.hudCamera);

        currentLevel.OnLevelStartedBase();
        conductor!.OnPreBar();
        // With the curtain, the opening blades reveal the picture, so its fade takes no time.
        // Without it, the picture itself fades in over half a second.
        if (waited)
        {
            Vfx.FadeIn(0, -1);
            PlaySound("sndSwitch", 1, ZVUtils.GetMixerGroup("LevelInterface"));
            OpenBlades();
        }
        else
        {
            Vfx.FadeIn(0.5f, -1);
            blades.Show(false);
        }
        rankscreen.HideExtraCredits();
        yield return Wait.Frame;

        if (!currentLevel.noHands && !currentLevel.hideHandsOnStart && !currentLevel.hideHandsAfterStart)
            handControllerOnTop.OnTopHandForceUpdate();
        else
        {
            handControllerOnTop.Show(show: false, currentLevel.noHands, updateHandsAfterHiding: true);
            handControllerOnTop.UnsetLastArmActions();
        }
        yield return Wait.Frame;

        // Changing gameState may show or hide the hands by itself. The flag keeps the choice made
        // just above, and must be lifted right after.
        dontLetGameStateToggleHands = true;
        gameState = GameState.Handmode;
        dontLetGameStateToggleHands = false;
        if (currentLevel.data is not null)
            handControllerOnTop.shouldShow = true;
        // barToScrubTo is 0 without a checkpoint, so a normal start doesn't jump.
        if (conductor.barNumber < barToScrubTo)
            yield return Wait.For(StartRoutine(conductor.ScrubToBarNum(barToScrubTo)));
        if (!editorMode)
            yield return Wait.Seconds(1);
        if (waited)
            statusText.Hide();
        // Cleared last, since showLoadingScreen depends on it and would change its answer in the
        // middle of the start.
        forceNextTimeStartImmediately = false;
    }

    /// <summary>The last checkpoint that the player had reached, when this level was played last.</summary>
    private void ResumeAtCheckpoint()
    {
        if (
            currentLevel.levelType == LevelType.Tutorial
            || currentLevel.checkpointBarsDesc.Length == 0
            || levelIdentifier != Persistence.GetLastPlayedLevel()
        )
            return;
        // The bars run from last to first, so the first one not beyond lastBarDiedAt is the
        // furthest reached. With 33, 17, 9 and a defeat at bar 20 it is 17; with a defeat at bar 5
        // nothing matches, Find gives 0, and the level starts at its beginning.
        var checkpoint = Array.Find(currentLevel.checkpointBarsDesc, static bar => lastBarDiedAt >= bar);
        if (checkpoint > 0 && !editorMode)
        {
            barToScrubTo = checkpoint;
            conductor!.isScrubbing = true;
        }
        // Used up, so the next start doesn't jump unless a new bar is noted, as Restart does when
        // it is asked to go on from a checkpoint.
        lastBarDiedAt = 0;
    }
}
