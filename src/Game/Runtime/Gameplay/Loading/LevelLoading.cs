namespace Zomvara;

/// <summary>Builds the rooms of a level and loads its files, behind the closed curtain if the level waits for a first press.</summary>
public sealed class LevelLoading(scnGame scene) : ZVClass
{
    private const float PulseSeconds = 0.3f;

    /// <summary>The height of the status sign while the hands wait below it, in pixels above the lower edge.</summary>
    private const float SignHeight = 32;

    /// <summary>All files of the level are loaded.</summary>
    public bool isFinished;

    public IEnumerator<Wait> Run()
    {
        // A sound that was missing before has nothing to do with this level.
        _ = MissingSong();
        var waitsForPress = scene.showLoadingScreen;
        scene.blades.Show(waitsForPress);
        if (waitsForPress)
        {
            ShowHandsOverCurtain();
            ShowPulsingSign();
        }
        // The player sees the curtain before the game is busy with the rooms.
        yield return Wait.Frame;
        scene.MakeRooms();
        yield return Wait.Frame;

        var level = scene.currentLevel;
        level.PrepareMusic();
        scene.Localize();
        yield return Wait.For(scene.StartRoutine(level.LoadBigAssets()));
        if (level.data is not null)
            yield return Wait.For(scene.StartRoutine(level.LoadCustomAssets()));
        if ((level.budget.tooLarge ?? MissingSong()) is { } reason && Refuse(reason))
            yield break;
        yield return Wait.Until(() => scene.windowChoreographer is null or { setup: true });
        if (scnGame.forceNextTimeStartImmediately)
            scene.windowChoreographer?.StartUsingCustomWindows();
        _ = AudioManager.Instance;
        // The memory that loading used is freed now, so that it doesn't interrupt the song later.
        System.GC.Collect();
        GraphicsDevice.FreeUnseen();
        isFinished = true;
        SpeedrunValues.isLoading = false;

        if (scene.multiplayerAppearance == MultiplayerAppearance.Nothing)
            Vfx.SetHorizontalStripsVisible(false);
        if (waitsForPress)
        {
            scene.levelStart.AskForFirstPress();
            scene.handControllerOnTop.Show(true);
            scene.handControllerOnTop.SlideIn();
        }
        // The author sees where the level will go on.
        else if (editorMode && editor.scrubbing && !editor.playAsSoonItReloads)
            Vfx.FadeIn(0, -1);
        // The editor starts the level itself when its author wants it.
        else if (!(editorMode && (editor.playAsSoonItReloads || editor.scrubbing)))
        {
            // After another level, nobody has to press to begin, but the hands play all the same. Lessons let them in later.
            if (scnGame.forceNextTimeStartImmediately && level.data is not null && !level.startImmediately)
                scene.handControllerOnTop.SlideIn();
            // Whoever has paused meanwhile begins after the pause.
            yield return Wait.Until(() => !scene.paused);
            yield return Wait.For(scene.StartRoutine(scene.StartTheGame(scnGame.levelSpeed, "")));
        }
    }

    /// <summary>
    /// What the player reads when he didn't wait for a song of this level, or when the builder was ended before it. The next try asks for it
    /// again.
    /// </summary>
    private static string? MissingSong()
    {
        var lost = PendingContent.TakeLost();
        if (lost.Length == 0)
            return null;
        AudioManager.Instance?.Forget([.. lost.Select(Path.GetFileNameWithoutExtension)]);
        return ZVString.Get(PendingContent.IsBeingBuilt(Resources.folder) ? "status.songComesSoon" : "status.songIsMissing");
    }

    /// <summary>The game goes back to where the level was chosen. The editor keeps the level open, without what doesn't fit.</summary>
    private static bool Refuse(string reason)
    {
        Log.Error($"[scnGame] {reason}");
        if (editorMode)
        {
            editor.preview.TellOnce(reason);
            return false;
        }
        scnBase.errorLoadingLevel = true;
        scnBase.levelError = reason;
        scnBase.GoToLevelSelect();
        return true;
    }

    /// <summary>At first only the buttons are seen; the hands slide in when the level is loaded.</summary>
    private void ShowHandsOverCurtain()
    {
        scene.waitingHandsCamera.enabled = true;
        var hands = scene.handControllerOnTop;
        hands.SetHandsInFront(inFront: true, beforeGameStart: true);
        hands.ShowHandButtons();
        hands.moveButtonsWithArms = false;
    }

    private void ShowPulsingSign()
    {
        var sign = scene.statusText;
        sign.showYPos = SignHeight;
        sign.SetText(ZVString.Get("status.loading"));
        sign.message.TweenColor(
            Theme.Red,
            PulseSeconds,
            new()
            {
                loops = -1,
                loop = LoopKind.Yoyo,
                unscaled = true,
            }
        );
    }
}
