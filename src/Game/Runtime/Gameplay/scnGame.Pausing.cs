using Zomvara.Engine;

namespace Zomvara;

/// <summary>Pause, restart and leaving.</summary>
public partial class scnGame
{
    private const float LongestQuitSeconds = 1;

    public bool paused;

    /// <summary>This pause stopped the sound: resuming starts it again. A level that stopped it itself keeps its silence.</summary>
    private bool unpauseAudioOnResume;

    public void TogglePauseGame()
    {
        if (pauseBlocked) return;
        paused = !paused;
        if (paused)
        {
            unpauseAudioOnResume = !audioPaused;
            audioPaused = true;
            Time.timeScale = 0;
        }
        else
        {
            if (unpauseAudioOnResume) audioPaused = false;
            SetVisualSpeed(visualSpeed);
            SetEnabledCameras(true);
        }
        if (editorMode) return;
        Pointer.visible = paused;
        if (paused) pauseMenu.Show();
        else pauseMenu.Hide();
    }

    public void SetEnabledCameras(bool enabled)
    {
        foreach (var room in rooms) room.camera.enabled = enabled;
        if (gm?.hudCamera is { } hud) hud.enabled = enabled;
    }

    /// <summary>Neither the menu nor the scene takes input any more.</summary>
    public void BlockControls() => pauseMenu.enabled = enabled = false;

    public void Restart(bool fromCheckpoint = false)
    {
        if (currentLevel.levelType is LevelType.Tutorial or LevelType.Intro && !debugSettings.Debug) return;
        if (fromCheckpoint && lastBarDiedAt == 0) lastBarDiedAt = conductor!.barNumber;
        if (!fromCheckpoint) lastBarDiedAt = 0;
        BlockControls();
        pauseMenu.Hide();
        blades.Close(() =>
        {
            IncrementLevelTries();
            GoToScene(currentSceneName);
        });
    }

    /// <summary>The picture falls into large pixels and black, and the player is back where levels are chosen.</summary>
    public void Quit()
    {
        var seconds = MathF.Min(2 * conductor!.crotchet, LongestQuitSeconds);
        BlockControls();
        Vfx.PixelateAway(seconds);
        scrConductor.PlayImmediatelyIgnoringTimeScale("sndTransitionOut", 1, ZVUtils.GetMixerGroup("LevelInterface"));
        pauseMenu.FadeToBlack(whiteFirst: false, () =>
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
            if (!CheckForSpecialRoute()) GoToLevelSelect();
        }, seconds);
    }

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
}
