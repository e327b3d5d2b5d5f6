namespace Zomvara;

/// <summary>Pause, restart and leaving.</summary>
public partial class scnGame
{
    private const float LongestQuitSeconds = 1;

    public bool paused;
    private bool camerasAreOff;

    /// <summary>This pause stopped the sound: resuming starts it again. A level that stopped it itself keeps its silence.</summary>
    private bool unpauseAudioOnResume;

    public void TogglePauseGame()
    {
        if (pauseBlocked)
            return;
        paused = !paused;
        if (paused)
        {
            unpauseAudioOnResume = !audioPaused;
            audioPaused = true;
            Time.timeScale = 0;
        }
        else
        {
            if (unpauseAudioOnResume)
                audioPaused = false;
            // A oneshot that slows everything down, and a fake pause, go on where they were.
            SetSlowdown(oneshotSlowdownMultiplier);
            SetEnabledCameras(true);
        }
        if (editorMode)
            return;
        Pointer.visible = paused;
        statusText.gameObject.SetActive(!paused);
        if (paused)
            pauseMenu.Show();
        else
            pauseMenu.Hide();
    }

    public void SetEnabledCameras(bool enabled)
    {
        // Rooms that nobody sees have switched theirs off themselves.
        if (camerasAreOff == !enabled)
            return;
        camerasAreOff = !enabled;
        foreach (var room in rooms)
            room.camera.enabled = enabled;
        if (gm?.hudCamera is { } hud)
            hud.enabled = enabled;
        if (!editorMode || windowDancing)
            return;
        foreach (var camera in uiCameras)
            camera.enabled = enabled;
    }

    /// <summary>Neither the menu nor the scene takes input any more.</summary>
    public void BlockControls() => pauseMenu.enabled = enabled = false;

    /// <summary>Closes the curtain and loads the level anew, from its beginning or from the last checkpoint.</summary>
    public void Restart(bool fromCheckpoint = false)
    {
        if (currentLevel.levelType is LevelType.Tutorial or LevelType.Intro && !debugSettings.Debug)
            return;
        foreach (var row in rows)
            if (row.ent is { appearance: not RowVisibilityMode.Hidden })
                DeleteRow(row.id);
        if (currentLevel is { dogMode: true } && currentLevel.IsClassOf(Level.Diduza))
            loadDogMode = true;
        BlockControls();
        pauseMenu.Hide();
        if (gameState == GameState.PreStart)
            OpenBlades(instant: true);
        CloseBlades(gc.bladeRotationCloseDuration);
        Timer.Add(
            () =>
            {
                IncrementLevelTries();
                GoToScene(currentSceneName);
            },
            gc.bladeRotationCloseDuration
        );
        if (!fromCheckpoint)
            lastBarDiedAt = 0;
        else if (lastBarDiedAt == 0)
            lastBarDiedAt = conductor.barNumber;
    }

    /// <summary>The picture falls into large pixels and black, and the player is back where levels are chosen.</summary>
    public void Quit()
    {
        var seconds = MathF.Min(2 * conductor.crotchet, LongestQuitSeconds);
        BlockControls();
        Vfx.PixelateAway(seconds);
        scrConductor.PlayImmediatelyIgnoringTimeScale("sndTransitionOut", 1, ZVUtils.GetMixerGroup(MixerPath.LevelInterface));
        pauseMenu.FadeToBlack(
            whiteFirst: false,
            () =>
            {
                Time.timeScale = ZVTime.speed = 1;
                AudioManager.Instance?.StopAllSounds();
                ZVUtils.SetMixerVolume(LevelMasterVolume, 1);
                if (currentLevel.levelType == LevelType.Intro && !debugSettings.Debug)
                {
                    GoToMainMenu();
                    return;
                }
                scnLevelSelect.playerQuitLevel = true;
                if (!CheckForSpecialRoute())
                    GoToLevelSelect();
            },
            seconds
        );
    }

    public void CloseBlades(float duration)
    {
        if (currentLevel.startImmediately)
            OpenBlades(instant: true);
        scrConductor.PlayImmediatelyIgnoringTimeScale("sndTransitionShort", 1, ZVUtils.GetMixerGroup(MixerPath.LevelInterface));
        statusText.Hide();
        blades.Close(duration);
        currentLevel.FadeOutMusic(duration);
    }

    public void OpenBlades(bool instant = false) => blades.Open(instant);

    public void ToggleAutoplay()
    {
        debugSettings.Auto = !debugSettings.Auto;
        LEDSign.status = debugSettings.Auto ? "autoplay on!" : "autoplay off!";
    }

    public void ToggleDebugMode()
    {
        debugSettings.Debug = !debugSettings.Debug;
        Vfx.Flash(-1, 0.5f, 1);
        Log.Info("Debug mode " + debugSettings.Debug);
    }

    public void ResetAllData() => Persistence.DeleteSavedData();

    public void GoToLevelButtonClick() => GoToAlphaLevelSelect();
}
