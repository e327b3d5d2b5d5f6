namespace Zomvara;

// The names by which levels, events, rows and the editor reach the parts of the scene.
public partial class scnGame
{
    /// <summary>What the border of the picture tells the player.</summary>
    public enum BorderFeedbackType
    {
        Correct,
        Incorrect,
        DrumHit,
    }

    // Loading and start.

    public bool levelFinishedLoading => loading.isFinished;

    /// <summary>The bar of the checkpoint at which the level started; 0 if it started at its beginning.</summary>
    public int barToScrubTo
    {
        get => levelStart.barToScrubTo;
        set => levelStart.barToScrubTo = value;
    }

    /// <inheritdoc cref="LevelStart.isJumpingToCheckpoint"/>
    public bool isJumpingToCheckpoint => levelStart.isJumpingToCheckpoint;

    /// <summary>Begins the song, or goes on from a checkpoint.</summary>
    public IEnumerator<Wait> StartTheGame(float speed, string customMessage) => levelStart.Run(speed, customMessage);

    public void OpenBlades(bool instant = false) => blades.Open(instant);

    /// <summary>Closes the curtain, and the music fades out behind it.</summary>
    public void CloseBlades(float duration)
    {
        if (currentLevel.startImmediately)
            OpenBlades(instant: true);
        scrConductor.PlayImmediatelyIgnoringTimeScale("sndTransitionShort", 1, ZVUtils.GetMixerGroup(MixerPath.LevelInterface));
        statusText.Hide();
        blades.Close(duration);
        // After a defeat the song has stopped already.
        if (conductor.currentSong.Exists())
            currentLevel.FadeOutMusic(duration);
    }

    // Cutscenes and timed actions.

    public bool skippedLastSkippableCutscene => cutsceneSkip.skippedLast;
    public float skippingCutsceneElapsedTime => cutsceneSkip.secondsHeld;
    public float HoldDurationToSkipCutscene
    {
        get => cutsceneSkip.secondsToHold;
        set => cutsceneSkip.secondsToHold = value;
    }
    public List<TimedAction> timedActions => timedActionRunner.pending;

    // Presses.

    /// <summary>The last press meant no beat.</summary>
    public bool spacebarOnNothing = true;

    /// <summary>For each player, the held beat that the last press began.</summary>
    public Beat?[] playerCaughtHoldBeat => presses.caughtHolds;

    public PlayerHand HandOf(ZVPlayer player) => presses.HandOf(player);

    /// <summary>How many held beats autoplay holds its key for.</summary>
    public int autoHeldBeatCounter;

    /// <summary>On phones: the finger on the left half of the screen, -1 for none.</summary>
    public long leftFinger => fingers.left;
    public long rightFinger => fingers.right;

    public void TouchUpdate() => fingers.Update();

    /// <summary>Hands the press and the release that a player made in this frame to the rows.</summary>
    public void UpdateGameplayInput(ZVPlayer player, bool keyPressed, bool keyReleased) =>
        presses.Take(player, keyPressed, keyReleased, conductor.audioPos);

    // Judging and health.

    /// <summary>Seconds on either side of a beat within which a press hits it.</summary>
    public static float GetHitMargin(ZVPlayer player) => HitWindow.Of(player).Perfect;

    /// <summary>Seconds on either side of the end of a held beat within which a release hits it.</summary>
    public static float GetReleaseMargin(ZVPlayer player) => HitWindow.OfRelease(player).Perfect;

    public void AddHitOffset(int rowID, OffsetType offsetType)
    {
        var hit = new HitInfo(conductor.barNumber, offsetType);
        rowsHitOffsets[rowID].Add(hit);
        allHitOffsets.Add(hit);
    }

    public bool hasEnteredLowHealth => health.isLow;
    public int playersAlive => health.PlayersAlive;

    /// <summary>Every mistake (a weight above 0) and every heal (below 0) comes through here.</summary>
    public void OnMistakeOrHeal(
        float offset = 0,
        float weight = 1,
        Row? prop = null,
        bool removeMistakes = false,
        ZVPlayer currentPlayer = ZVPlayer.NoChange
    ) => health.OnMistakeOrHeal(offset, weight, prop, removeMistakes, currentPlayer);

    public void UpdatePlayerHealthBars() => health.UpdateHealthBars();

    public void HealRowsToMinimum(float lives) => health.HealRowsToMinimum(lives);

    public void ReviveDeadRows() => health.ReviveDeadRows();

    // Speed and looks.

    public float visualSpeed
    {
        get => playSpeed.visualSpeed;
        set => playSpeed.visualSpeed = value;
    }
    public float oneshotSlowdownMultiplier
    {
        get => playSpeed.slowdown;
        set => playSpeed.slowdown = value;
    }

    /// <summary>Sets the speed of everything that moves, as a factor on the speed of the level.</summary>
    public void SetVisualSpeed(float speed) => playSpeed.SetVisualSpeed(speed);

    public void SetVisualSpeed(float speed, float beat) => scrExecuteOnCertainBeat.Add(() => SetVisualSpeed(speed), beat);

    /// <inheritdoc cref="PlaySpeed.ChangeVisualSpeed"/>
    public void ChangeVisualSpeed(float speed, float seconds, Ease ease) => playSpeed.ChangeVisualSpeed(speed, seconds, ease, this);

    public void SetSlowdown(float speed) => playSpeed.SetSlowdown(speed);

    public Color flashBorderColor => borderFlash.color;
    public Tween? flashBorderTween => borderFlash.fading;

    public void FlashBorderFeedback(bool correct, Row? source = null) =>
        FlashBorderFeedback(correct ? BorderFeedbackType.Correct : BorderFeedbackType.Incorrect, source);

    public void FlashBorderFeedback(BorderFeedbackType type, Row? rowSource = null)
    {
        if (!currentLevel.noHitFlashBorder)
            borderFlash.Show(type, rowSource);
    }

    /// <summary>Shows the health bars and messages in one room, as part of its picture, or over the whole screen for -1.</summary>
    public void MoveWorldSpaceToRoom(int room)
    {
        var overAll = room == scrVfxControl.AllRooms;
        canvas.camera = overAll ? uiCameras[0] : rooms[room].camera;
        canvas.gameObject.layer = overAll ? ZVLayer.UI : ZVLayer.Default;
        hpController.rectTransform.anchoredX = overAll ? 0 : HealthBarsOutOfSight;
    }

    /// <summary>The messages look like those of this kind of phone.</summary>
    public void SetupDistractions(Platform platform) => notifications.Setup(platform);

    public void ShowDistraction_OnePopup() => notifications.ShowOne();

    public void KillDistraction_OnePopup() => notifications.HideOne();

    public void ShowDistraction_ManyPopups() => notifications.ShowHeap();

    public void KillDistraction_ManyPopups() => notifications.HideHeap();

    /// <summary>Lets a patient who came back flash white, and then take the colours of all rows again.</summary>
    public IEnumerator<Wait> ReviveColorAnimation(RowEntity ent, float duration)
    {
        var look = ent.shaderData;
        Blend(Color.white, Color.white, 0.4f);
        yield return Wait.RealSeconds(0.45);
        Blend(Vfx.globalShaderData.overlayColor, Vfx.globalShaderData.borderColor, 0.3f);
        yield return Wait.RealSeconds(0.3);
        ent.shaderDataSource = null;

        void Blend(Color overlay, Color border, float seconds)
        {
            var options = new TweenOptions
            {
                ease = Ease.Linear,
                unscaled = true,
                target = ent,
            };
            Tween.To(() => look.overlayColor, v => look.overlayColor = v, overlay, seconds, options);
            Tween.To(() => look.borderColor, v => look.borderColor = v, border, seconds, options);
        }
    }

    // Windows that dance.

    /// <summary>None in a level whose windows don't dance.</summary>
    public WindowChoreographer? windowChoreographer => windowDance.choreographer;
    public bool windowDancing => windowDance.isRunning;

    /// <summary>Null while the picture is on the screen as usual.</summary>
    public WindowChoreographer? shownWindows => windowDance.shown;

    /// <summary>The desktop that the game draws for simulated windows.</summary>
    public SimulateWDController? simulateWD;

    // Pause.

    public bool paused => pause.isPaused;

    /// <summary>
    /// Without their devices, players miss something now. Before the level begins, on its results and while it is left, they don't. In the
    /// editor, the author pauses and goes on.
    /// </summary>
    public bool needsPlayers => startTheGameCalled && enabled && !rankscreen.isLedByPresses && !editorMode;

    public void TogglePauseGame()
    {
        // While the song clock jumps, the sound is paused already, and goes on by itself.
        if (!pauseBlocked && (paused || !conductor.isScrubbing))
            pause.Toggle();
    }

    /// <summary>A player has lost the pad or the keyboard. Whoever is back and presses goes on, also where a pause usually skips or restarts.</summary>
    public void PauseForLostDevice()
    {
        TogglePauseGame();
        if (!paused)
            return;
        PauseMenu.contentsToSelect = [PauseContentName.Continue, PauseContentName.Dog_Continue];
        // The other player doesn't know yet that something is lost.
        ZVInput.NoteUnexpectedMenu();
    }

    private AnswerDelay resumeDelay;

    public override void ResumeFrom(PauseMenu menu)
    {
        TogglePauseGame();
        resumeDelay.Start();
    }

    /// <summary>A press may still be the second one of a double press that has closed the pause. On a row it counts all the same.</summary>
    public bool hasJustResumed => !resumeDelay.isOverForKeys;

    public override void QuitFrom(PauseMenu menu) => Quit();

    public void SetEnabledCameras(bool enabled) => pause.SetEnabledCameras(enabled);

    /// <summary>From now on neither the pause menu nor the scene reacts to keys.</summary>
    public void BlockControls() => pauseMenu.enabled = enabled = false;

    /// <summary>The next time that the scene is loaded, it begins this level again: the lesson before it if that is played, and with the dogs.</summary>
    public void RequestAgain()
    {
        attemptToLoadTutorial = currentLevel.levelType == LevelType.Tutorial;
        loadDogMode |= currentLevel.dogMode;
    }

    // The end of the level.

    public bool failedLevel => failure.hasFailed;

    public void WinLevel()
    {
        if (currentLevel.levelType is LevelType.Tutorial or LevelType.Intro or LevelType.Cutscene)
        {
            SkipLevel();
            return;
        }
        rankscreen.AdvanceGameover(isPlayer: false);
        if (paused)
            TogglePauseGame();
    }

    /// <summary>Ends the level because a heart broke, or because the level says so.</summary>
    public virtual void FailLevel(RowEntity? ent) => failure.Fail(ent);

    /// <summary>Stops the song, all beats and all scheduled actions. What follows is up to the level.</summary>
    public void FailLevelLite() => failure.StopEverything();

    public void LevelFailSequence(RowEntity? ent) => failure.ShowGameOver(ent);

    public void NoteDefeat() => failure.NoteDefeat();

    public void AddLevelDeath() => failure.AddLevelDeath();

    public void IncrementLevelTries() => failure.IncrementLevelTries();

    public void Restart(bool fromCheckpoint = false) => exit.Restart(fromCheckpoint);

    public void Quit() => exit.Quit();

    public void EndLevel() => exit.EndLevel();

    public void SkipLevel() => exit.SkipLevel();

    public void GoToNextLevel() => exit.GoToNextLevel();

    public bool CheckForSpecialRoute() => exit.CheckForSpecialRoute();

    // Developers.

    public void ToggleAutoplay() => DeveloperKeys.ToggleAutoplay();

    public void ToggleDebugMode()
    {
        debugSettings.Debug = !debugSettings.Debug;
        Vfx.Flash(-1, 0.5f, 1);
        Log.Info("Debug mode " + debugSettings.Debug);
    }

    public void ResetAllData() => Persistence.DeleteSavedData();

    public void GoToLevelButtonClick() => GoToAlphaLevelSelect();
}
