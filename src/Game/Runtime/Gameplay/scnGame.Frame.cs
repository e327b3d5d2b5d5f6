namespace Zomvara;

/// <summary>What the scene does in every frame and every bar while a level plays.</summary>
public partial class scnGame
{
    private const float LetterboxHeight = 0.2f;
    private const float TutorialHintSeconds = 4;

    public GameState _gameState;
    private GameState gameStateWatcher;

    /// <summary>A change of state leaves the hands alone.</summary>
    public bool dontLetGameStateToggleHands;
    public bool skippedLastSkippableCutscene;

    /// <summary>Seconds that the button is held to skip a cutscene, and has been held.</summary>
    public float HoldDurationToSkipCutscene = 0.6f;
    public float skippingCutsceneElapsedTime;

    /// <summary>Two players' hits count as one within this time.</summary>
    public float syncHitRemainingTime;
    public List<TimedAction> timedActions = [];
    public int barToSkipToOnSlash;

    private bool narratedLevelReady;

    private bool narratedSkipLabel;

    private bool narratedKeepHoldingLabel;

    private bool narratedSkippingLabel;

    public bool startTheGameCalled => gameState != GameState.PreStart;
    public bool started => gameState >= GameState.HandmodePreCutscene;

    /// <summary>Presses and faces count now.</summary>
    public bool receptive =>
        !ignoreInput
        && (beats.Count > 0 || gameState is GameState.HandmodePreCutscene or GameState.Handmode && !ZVInk.activeDialoguePresent);

    public bool showMarginsNumerically => GC.d_showMarginsNumerically && !currentLevel.forceNoFrameOffsets;
    public bool showAbsoluteOffsets => GC.showAbsoluteOffsets && !currentLevel.forceNoFrameOffsets;

    public GameState gameState
    {
        get => _gameState;
        set
        {
            if (value == GameState.CutsceneSkippable && !editorMode && SeesStoryForTheFirstTime())
                value = GameState.Cutscene;
            _gameState = SpeedrunValues.currentGameState = value;
            if (dontLetGameStateToggleHands)
                return;
            if (value == GameState.Handmode && handControllerOnTop.lastHandAction is HandAction.Show or HandAction.Raise)
                handControllerOnTop.Show(true);
            if (value == GameState.Cutscene)
                handControllerOnTop.Show(show: false, fromCutscene: true);
        }
    }

    public void SetGameState(GameState state, float delayInCrotchets = 0)
    {
        if (delayInCrotchets == 0)
            gameState = state;
        else
            scrExecuteOnCertainBeat.Add(() => gameState = state, delayInCrotchets);
    }

    protected override void OnFrame()
    {
        if (currentLevel is not null)
            currentLevel.deltaTime = Time.deltaTime;
        base.OnFrame();
        if (currentLevel is null)
            return;
        var editorIsTyping = editorMode && editor!.userIsEditingAnInputField;
        SetLevelVolumes();
        if (!editorIsTyping)
        {
            if (editorMode)
                SwitchOffsetDisplays();
            else if (ZVInput.cancelPress && !paused)
                TogglePauseGame();
            if (started && Engine.Input.shift && (debugSettings.Debug || BuildKind.IsDevelopment))
                DeveloperKeys();
            if (gameState == GameState.PreStart && !paused && WaitForFirstPress())
                return;
        }
        if (gameState == GameState.CutsceneSkippable && !paused)
            LetSkipCutscene();
        else if (receptive && !paused && currentLevel.levelType != LevelType.Cutscene)
            HandOverPresses(editorIsTyping);
        FollowGameState();
        if (syncHitRemainingTime > 0)
            syncHitRemainingTime -= ZVTime.deltaTimeIndependentPauseAffected;
        if (!ZVInput.p1IsPressed && !ZVInput.p2IsPressed)
            skippingCutsceneElapsedTime = 0;
        ShowDeveloperText();
        Guard(static l => l.Update());
    }

    public override void OnPreBar()
    {
        base.OnPreBar();
        if (conductor!.playStyle != PlayStyle.BeatLoopOnly && !failedLevel)
        {
            Guard(static l => l.basePreactions());
            Guard(static l => l.preactions());
        }
        for (var i = 0; i < beatLoops.Count; i++)
            beatLoops[i].Cycle();
        if (!currentLevel.pauseOn7thBeat)
            return;
        conductor.PlayBeatInCrotchets("sndClickEcho", PauseBeat, 1, cuesoundsGroup);
        conductor.PlayBeatInCrotchets("sndClickEcho", PauseBeat + 1, 1, cuesoundsGroup);
    }

    public override void OnNewBar()
    {
        if (gameState == GameState.HandmodePreCutscene)
            gameState = GameState.Cutscene;
        if (conductor!.playStyle != PlayStyle.BeatLoopOnly && !failedLevel)
        {
            Guard(static l => l.baseActions());
            Guard(static l => l.actions());
            if (currentLevel.levelType == LevelType.Tutorial && conductor.barNumber == 1)
                OfferToSkipTutorial();
        }
        base.OnNewBar();
        foreach (var row in rows)
            row.ent?.classicRowController.LoseShine();
        if (!currentLevel.pauseOn7thBeat)
            return;
        scrExecuteOnCertainBeat.Add(currentLevel.ChallengeModeFakePause, PauseBeat);
        scrExecuteOnCertainBeat.Add(currentLevel.ChallengeModeFakeResume, PauseBeat + 1);
    }

    public override void OnBeat()
    {
        base.OnBeat();
        if (editorMode)
            editor!.OnBeat();
    }

    public void ShowCutsceneBars(bool show)
    {
        if (!currentLevel.noCutsceneLetterbox)
            Vfx.ShowLetterbox(show, LetterboxHeight);
    }

    /// <summary>The conditional windows of events end that much earlier, and the dialogue goes on as if the time had passed.</summary>
    public virtual void MoveBackTimedActions(double moveBackBy)
    {
        if (currentLevel.data is not null)
        {
            foreach (var pending in timedActions)
                pending.timeOfEnd -= (float)moveBackBy;
            RunTimedActions();
        }
        FastForwardDialogue(moveBackBy);
    }

    /// <summary>A level's hook may fail; the clock goes on.</summary>
    private void Guard(Action<LevelBase> hook)
    {
        try
        {
            hook(currentLevel);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"[{currentLevel.GetType().Name}] bar {conductor?.barNumber}");
        }
    }

    /// <summary>Nobody skips a story that they have not seen.</summary>
    private bool SeesStoryForTheFirstTime() =>
        levelToLoadSource == LevelSource.InternalPath
        && currentLevel.levelType is not (LevelType.Tutorial or LevelType.Intermission or LevelType.Cutscene)
        && !currentLevel.alwaysSkippableCutscene
        && Persistence.GetStateFromLevel(LevelSelector.LevelFromString(levelIdentifier)) != LevelState.Passed
        && Persistence.GetTriesToClearLevel(levelIdentifier) < 1;

    private void SetLevelVolumes()
    {
        ZVUtils.SetMixerVolume("LevelMasterVolume", currentLevel.data?.settings.levelVolume ?? 1);
        ZVUtils.SetMixerVolume("PlayerOneMistakesVolume", MistakeVolume(mistakesManager.consecutiveMistakesP1));
        ZVUtils.SetMixerVolume("PlayerTwoMistakesVolume", MistakeVolume(mistakesManager.consecutiveMistakesP2));

        // Whoever misses again and again knows it by now.
        static float MistakeVolume(int consecutive) => 1 - 0.55f * Math.Clamp((consecutive - 2) * 0.2f, 0, 1);
    }

    /// <summary>In the editor, Shift with O or C shows by how much presses are off.</summary>
    private static void SwitchOffsetDisplays()
    {
        if (!Engine.Input.shift || Engine.Input.control)
            return;
        if (Engine.Input.GetKeyDown(Key.O))
            Persistence.SetFrameOffsets(Say("frameOffsets", GC.showAbsoluteOffsets = !GC.showAbsoluteOffsets));
        if (Engine.Input.GetKeyDown(Key.C))
            Persistence.SetErrorMargins(Say("errorMargins", GC.d_showMarginsNumerically = !GC.d_showMarginsNumerically));

        static bool Say(string what, bool on)
        {
            LEDSign.status = ZVString.Get($"status.{what}.{(on ? "On" : "Off")}");
            return on;
        }
    }

    /// <summary>True in the frame in which the level starts.</summary>
    private bool WaitForFirstPress()
    {
        if (!levelFinishedLoading || !showLoadingScreen)
            return false;
        var ready = !handControllerOnTop.slidingIn;
        if (ready && !narratedLevelReady)
        {
            narratedLevelReady = true;
            Narration.Say(beginLevel, NarrationCategory.Instruction);
        }
        if (ready && StartIsPressed())
        {
            StartRoutine(StartTheGame(levelSpeed, ""));
            return true;
        }
        if (GC.twoPlayerMode && (!editorMode || Engine.Input.shift) && (ZVInput.leftPress || ZVInput.rightPress))
            ZVInput.SwapP1AndP2Controls(changePersistence: true);
        return false;
    }

    private static bool StartIsPressed()
    {
        if (!GC.twoPlayerMode)
            return ZVInput.anyPlayerPress;
        // Each hears that the own button works; together they start, in the frame after the later press.
        if (ZVInput.p2Press && ZVInput.p2IsPressed)
            PopHand(GameSoundType.Hand2PopSound, "PlayerTwoHandPops");
        else if (ZVInput.p1Press)
            PopHand(GameSoundType.Hand1PopSound, "PlayerOneHandPops");
        else
            return ZVInput.p1IsPressed && ZVInput.p2IsPressed;
        return false;

        static void PopHand(GameSoundType sound, string group) =>
            scrConductor.PlayFeedback(sound, 1, ZVUtils.GetMixerGroup(group), ignoreListenerPause: true);
    }

    private void LetSkipCutscene()
    {
        skippedLastSkippableCutscene = false;
        if (skippingCutsceneElapsedTime > HoldDurationToSkipCutscene)
        {
            skippingCutsceneElapsedTime = 0;
            gameState = GameState.Cutscene;
            var bar = conductor!.barNumber;
            var (_, end) = Array.Find(currentLevel.cutsceneBarsDesc, c => c.start < bar);
            if (bar < end)
                StartRoutine(conductor.ScrubToBarNum(end));
            else
                Log.Warning("Cutscene endpoint has already passed, but we're still in the cutscene??");
            Label("status.skipping", ref narratedSkippingLabel);
            narratedSkipLabel = narratedKeepHoldingLabel = false;
            skippedLastSkippableCutscene = true;
            return;
        }
        var holds = ZVInput.p1IsPressed || ZVInput.p2IsPressed;
        if (holds)
            skippingCutsceneElapsedTime += Time.unscaledDeltaTime;
        var key = holds ? "status.keepHoldingInstructions" : "status.skipCutsceneInstructions";
        key =
            currentLevel.dogMode ? "zomvaDog." + key
            : drumMode ? key + ".drumMode"
            : tapsOnly ? key + ".tapsOnly"
            : key;
        if (holds)
            Label(key, ref narratedKeepHoldingLabel);
        else if (Label(key, ref narratedSkipLabel))
            narratedKeepHoldingLabel = narratedSkippingLabel = false;

        bool Label(string textKey, ref bool narrated)
        {
            var text = ZVString.Get(textKey);
            rankscreen.SkippableLabel.text = text;
            if (narrated)
                return false;
            Narration.Say(text, NarrationCategory.Notification);
            return narrated = true;
        }
    }

    private void HandOverPresses(bool editorIsTyping)
    {
        var single = !GC.twoPlayerMode;
        var first = editorIsTyping ? ZVInput.emuStates[0].GetKey(ZVInput.PlayerEmuKey.Down) : ZVInput.p1Press || single && ZVInput.p2Press;
        UpdateGameplayInput(ZVPlayer.P1, first, ZVInput.p1Release || single && ZVInput.p2Release);
        if (!single)
            UpdateGameplayInput(
                ZVPlayer.P2,
                editorIsTyping ? ZVInput.emuStates[1].GetKey(ZVInput.PlayerEmuKey.Down) : ZVInput.p2Press,
                ZVInput.p2Release
            );
        if (currentLevel.data is not null && timedActions.Count > 0)
            RunTimedActions();
    }

    private void RunTimedActions()
    {
        // An action may open further windows: those wait for the next frame.
        var count = timedActions.Count;
        for (var i = 0; i < count && i < timedActions.Count; i++)
        {
            var pending = timedActions[i];
            if (pending.timeOfEnd < Time.time || !Holds(pending))
                continue;
            pending.levelEvent.timesRun++;
            LevelBase.Guard(pending.levelEvent, _ => pending.action());
        }
        timedActions.RemoveAll(static t => t.timeOfEnd < Time.time);
    }

    private bool Holds(TimedAction pending)
    {
        foreach (var reference in pending.conditionals)
        foreach (var conditional in conditionals)
            if (conditional.Matches(reference) && !conditional.Check(pending.levelEvent, reference.negated))
                return false;
        return true;
    }

    private void FollowGameState()
    {
        if (gameState == gameStateWatcher)
            return;
        ShowCutsceneBars(gameState is GameState.HandmodePreCutscene or GameState.Cutscene or GameState.CutsceneSkippable);
        if (currentLevel.shouldMakeHealthBar && !hpBarController.settingVisibilityManually)
        {
            if (gameState == GameState.Handmode && gameStateWatcher != GameState.SpacePressedPreStart)
                hpBarController.Show(show: true, 1);
            else if (gameStateWatcher == GameState.Handmode)
                hpBarController.Show(show: false, 1);
        }
        gameStateWatcher = gameState;
    }

    private void OfferToSkipTutorial()
    {
        var level = LevelSelector.LevelFromString(internalIdentifier);
        if (level == Level.Montage || !Persistence.GetLevelRank(level).isNormalRank)
            return;
        statusText.SetStatusText(ZVString.Get("status.skipTutorial"), null, TutorialHintSeconds, narrate: true, useUnscaledTime: true);
    }
}
