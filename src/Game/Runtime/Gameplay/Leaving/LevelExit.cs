namespace Zomvara;

/// <summary>The ways out of a level: to its beginning, to the next level, or back to where levels are chosen.</summary>
public sealed class LevelExit(scnGame scene) : ZVClass
{
    private const float MaxQuitSeconds = 1;
    private const string LevelMasterVolume = "LevelMasterVolume";

    private bool isSkipping;

    /// <summary>Closes the curtain and loads the level again. It starts at its beginning or at the last checkpoint.</summary>
    public void Restart(bool fromCheckpoint)
    {
        var level = scene.currentLevel;
        if (level.levelType is LevelType.Tutorial or LevelType.Intro && !debugSettings.Debug)
            return;
        foreach (var row in scene.rows)
            if (row.ent is { appearance: not RowVisibilityMode.Hidden })
                scene.DeleteRow(row.id);
        scene.RequestAgain();
        // Another try waits for the first press, also in a level that has followed another one at once.
        scnGame.forceNextTimeStartImmediately = false;
        scene.BlockControls();
        scene.pauseMenu.Hide();
        if (scene.gameState == GameState.PreStart)
            scene.OpenBlades(instant: true);
        scene.CloseBlades(gc.bladeRotationCloseDuration);
        Timer.Add(
            () =>
            {
                scene.IncrementLevelTries();
                scnBase.GoToScene(ZVBase.currentSceneName);
            },
            gc.bladeRotationCloseDuration
        );
        if (!fromCheckpoint)
        {
            scnGame.lastBarDiedAt = 0;
            scene.levelStart.ForgetCheckpoint();
        }
        else if (scnGame.lastBarDiedAt == 0)
            scnGame.lastBarDiedAt = conductor.barNumber;
    }

    /// <summary>Leaves the level before its end. The picture breaks up into large pixels and fades to black.</summary>
    public void Quit()
    {
        var seconds = MathF.Min(2 * conductor.crotchet, MaxQuitSeconds);
        scene.BlockControls();
        Vfx.PixelateAway(seconds);
        scrConductor.PlayImmediatelyIgnoringTimeScale("sndTransitionOut", 1, ZVUtils.GetMixerGroup(MixerPath.LevelInterface));
        scene.pauseMenu.FadeToBlack(whiteFirst: false, LeaveAfterQuit, seconds);
    }

    /// <summary>The player leaves the rank screen.</summary>
    public void EndLevel()
    {
        ZVUtils.SetMixerVolume(LevelMasterVolume, 1);
        GoBack();
    }

    public void SkipLevel()
    {
        if (!scene.levelIsSkippable || isSkipping || scene.isJumpingToCheckpoint)
            return;
        isSkipping = true;
        scene.BlockControls();
        scene.pauseMenu.FadeToBlack(whiteFirst: true, LeaveAfterSkip);
    }

    public void GoToNextLevel()
    {
        if (NextLevel != Level.None)
            scnBase.GoToLevelWithEnum(NextLevel);
    }

    /// <summary>After the very first levels the player comes to the main menu. Answers whether this is one of them.</summary>
    public bool CheckForSpecialRoute()
    {
        if (!scnGame.goToScnMenuAfterHelpingHands || scene.levelIdentifier != nameof(Level.HelpingHands))
            return false;
        scnGame.goToScnMenuAfterHelpingHands = false;
        scnBase.GoToMainMenu();
        return true;
    }

    private Level NextLevel => (Level)scene.currentLevel.levelToSkipTo;

    private void LeaveAfterQuit()
    {
        Time.timeScale = ZVTime.speed = 1;
        AudioManager.Instance?.StopAllSounds();
        ZVUtils.SetMixerVolume(LevelMasterVolume, 1);
        if (scene.currentLevel.levelType == LevelType.Intro && !debugSettings.Debug)
        {
            scnBase.GoToMainMenu();
            return;
        }
        scnBase.playerQuitLevel = true;
        GoBack();
    }

    private void LeaveAfterSkip()
    {
        // A lesson that is skipped as it begins may itself have followed another level at once. Its level waits for the first press.
        scnGame.forceNextTimeStartImmediately = false;
        if (scene.currentLevel.levelType == LevelType.Cutscene)
        {
            if (scene.levelIdentifier == "cutscene_rivar")
                scnBase.GoToLevelWithEnum(Level.HelpingHands);
            else
                scnBase.GoToLevelSelect();
        }
        else if (NextLevel != Level.None)
            scnBase.GoToLevelWithEnum(NextLevel);
        else
            scnBase.GoToLevelSelect();
    }

    private void GoBack()
    {
        if (!CheckForSpecialRoute())
            scnBase.GoToLevelSelect();
    }
}
