namespace Zomvara;

/// <summary>Stops time and sound, and shows the pause menu.</summary>
public sealed class GamePause(scnGame scene, WindowDance windows, PlaySpeed speed) : ZVClass
{
    /// <summary>The longest moment in the story that nobody can leave takes 45 seconds.</summary>
    private const double LongestBlock = 90;

    public bool isPaused;
    private double blockedUntil;
    private bool camerasAreOff;

    /// <summary>This pause stopped the sound, so its end starts it again. If the level had stopped it before, it stays silent.</summary>
    private bool unpauseAudioOnResume;

    /// <summary>
    /// The players can't pause now. Only levels that change the story can ask for this, and it ends by itself: everybody can leave the level of
    /// another player.
    /// </summary>
    public bool isBlocked
    {
        get => Time.unscaledTime < blockedUntil;
        set => blockedUntil = value && scene.changesStory ? Time.unscaledTime + LongestBlock : 0;
    }

    public void Toggle()
    {
        isPaused = !isPaused;
        if (isPaused)
        {
            unpauseAudioOnResume = !scnBase.audioPaused;
            scnBase.audioPaused = true;
            speed.Pause();
            Timer.Pause();
        }
        else
        {
            if (unpauseAudioOnResume)
                scnBase.audioPaused = false;
            speed.Resume();
            Timer.Resume();
            SetEnabledCameras(true);
        }
        if (scene.startTheGameCalled && windows.isRunning)
            windows.choreographer!.OnPauseChanged(isPaused);
        if (editorMode)
            return;
        windows.ShowMovementHint(isPaused);
        Pointer.visible = isPaused;
        scene.statusText.gameObject.SetActive(!isPaused);
        if (isPaused)
        {
            PauseMenu.contentsToSelect = LikelyEntries();
            scene.pauseMenu.Show();
        }
        else
            scene.pauseMenu.Hide();
    }

    public void SetEnabledCameras(bool enabled)
    {
        // Hidden rooms have switched off their cameras themselves: without a change, they stay off.
        if (camerasAreOff == !enabled)
            return;
        camerasAreOff = !enabled;
        foreach (var room in scene.rooms)
            room.camera.enabled = enabled;
        if (gm?.hudCamera is { } hud)
            hud.enabled = enabled;
        if (!editorMode || scene.windowDancing)
            return;
        foreach (var camera in scene.uiCameras)
            camera.enabled = enabled;
    }

    /// <summary>After a defeat, and in a lesson that the player knows, a sign has told what pausing is good for.</summary>
    private List<PauseContentName> LikelyEntries()
    {
        var triesAgain = scene.currentLevel is { isDefeat: true } || scene.rankscreen.asksForAnotherTry;
        if (triesAgain && scene.levelIsRestartable)
            return [.. PauseMenu.restarts];
        var isKnownLesson =
            scene.currentLevel is { levelType: LevelType.Tutorial, levelToSkipTo: var next }
            && Persistence.GetLevelRank((Level)next).isNormalRank;
        return isKnownLesson
            ? [PauseContentName.Skip, PauseContentName.Dog_Skip]
            : [PauseContentName.Continue, PauseContentName.Dog_Continue];
    }
}
