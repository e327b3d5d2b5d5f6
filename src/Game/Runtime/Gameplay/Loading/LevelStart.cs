namespace Zomvara;

/// <summary>Asks for the first press, waits for it, and starts the song: at its beginning, or at the last checkpoint reached.</summary>
public sealed class LevelStart(scnGame scene) : ZVClass
{
    private const float MessageSeconds = 4;

    /// <summary>If only one of two players has pressed so often, there may be nobody else.</summary>
    private const int PressesAlone = 3;

    /// <summary>The text that asks the players for their first press.</summary>
    public string beginLevel = "";

    /// <summary>The bar of the checkpoint at which the level started; 0 if it started at its beginning.</summary>
    public int barToScrubTo;

    /// <summary>The last checkpoint of this try. When the level is passed, the slot forgets it, and the bars that follow don't bring it back.</summary>
    private int notedBar;

    private bool narratedLevelReady;
    private ZVPlayer lastToPress;
    private int pressesInARow;

    /// <summary>The device of the last press, and whether another one was pressed before: then somebody else is there.</summary>
    private int lastDevice;
    private bool hasTwoDevices;

    /// <summary>The devices that the text is for: two buttons, one pad, or none but the usual one.</summary>
    private string textForDevices = "";

    /// <summary>
    /// The song clock jumps to the checkpoint. The bars before it run again, but what they cost the players was paid in the last try.
    /// </summary>
    public bool isJumpingToCheckpoint => !editorMode && conductor.isScrubbing && conductor.barNumber < barToScrubTo;

    /// <summary>The bar of the last checkpoint that the players have reached, where the next try goes on. 0 if it begins anew.</summary>
    public int nextCheckpoint
    {
        get
        {
            var level = scene.currentLevel;
            var kept = keepsCheckpoints ? Persistence.GetCheckpoint(scene.levelIdentifier) : 0;
            if (kept > 0 && kept == level.wonBar)
                return kept;
            // After a defeat, the song clock counts on without the players.
            var played = level.isDefeat ? 0 : conductor.barNumber;
            var reached = Math.Max(kept, Math.Max(played, scnGame.lastBarDiedAt));
            return Array.Find(level.checkpointBarsDesc, bar => reached >= bar);
        }
    }

    private bool seemsAlone => pressesInARow >= PressesAlone && !hasTwoDevices;

    private static string devices
    {
        get
        {
            if (PadPlayers.eachHasPad || scnBase.isCustomButton)
                return ".twoPads";
            return PadPlayers.hasPad && !scnBase.isMobile ? ".onePad" : "";
        }
    }

    public void AskForFirstPress()
    {
        ShowRequest();
        if (Narration.IsEnabled && !editorMode)
            ZVBase.PlaySound("sndPressToContinue", 1, ZVUtils.GetMixerGroup("InterfaceSoundsParent"));
        ShowNotes();
        Vfx.BlackScreenOn(-1);
    }

    /// <summary>Credits, a warning or advice, above the request for the first press.</summary>
    private void ShowNotes()
    {
        var credits = ZVString.GetWithCheck(scene.levelIdentifier + ".extraCredits", out var exists);
        if (exists)
            scene.rankscreen.ShowExtraCredits(credits.Trim(), 2);
        if (scene.currentLevel.warning is { } warning)
            scene.rankscreen.ShowExtraCredits(warning, 1);
        // Whoever tries again at once doesn't meet Zir in the ward.
        else if (!exists && scene.changesStory && PlayerAdvice.due is not Advice.None and var advice)
        {
            var text = advice == Advice.EasierButton && PlayerAdvice.buttonIsEasy ? "StillEasier" : $"{advice}";
            scene.rankscreen.ShowExtraCredits(ZVString.Get($"status.advice.{text}"), 1);
        }
    }

    /// <summary>Runs in each frame before the start. True in the frame in which the level starts.</summary>
    public bool Update()
    {
        if (!scene.levelFinishedLoading || !scene.showLoadingScreen)
            return false;
        var handsAreThere = !scene.handControllerOnTop.slidingIn;
        if (GC.twoPlayerMode && textForDevices != devices)
        {
            ShowRequest();
            narratedLevelReady = false;
        }
        if (handsAreThere && !narratedLevelReady)
        {
            narratedLevelReady = true;
            if (GC.twoPlayerMode)
                Narration.Say(
                    beginLevel + Narration.LongPause + ZVInput.PlayerPositions(),
                    NarrationCategory.Instruction,
                    actions: NarrationActionName.ToSwitchPlayers
                );
            else
                Narration.Say(beginLevel, NarrationCategory.Instruction);
        }
        if (handsAreThere && !scene.hasJustResumed && StartIsPressed())
        {
            if (!editorMode || !editor.preview.LoadBeforeStart())
                scene.StartRoutine(Run(scnGame.levelSpeed, ""));
            return true;
        }
        // On a pad the same buttons press and point left or right: a press is no wish to change sides.
        if (GC.twoPlayerMode && (!editorMode || Engine.Input.shift) && (ZVInput.leftPress || ZVInput.rightPress) && !ZVInput.anyPlayerPress)
            ZVInput.SwapP1AndP2Controls(changePersistence: true);
        return false;
    }

    /// <summary>
    /// Runs in each new bar. The slot keeps the last checkpoint, so that the next try goes on there, also on another day, and after the player
    /// has left without a defeat.
    /// </summary>
    public void NoteCheckpoint()
    {
        if (!keepsCheckpoints || scene.currentLevel.isDefeat)
            return;
        var bar = isWon ? scene.currentLevel.wonBar : nextCheckpoint;
        if (bar <= notedBar)
            return;
        notedBar = bar;
        // Zir gives no more advice for a fight that is won, also if the player leaves its last scene.
        if (bar == scene.currentLevel.wonBar)
        {
            PlayerAdvice.NoteResult(scene.levelIdentifier, isCured: true);
            // Whoever had cured this patient before comes back for the fight, and not for its last scene.
            if (!scene.isUncuredPatient)
            {
                ForgetCheckpoint();
                return;
            }
        }
        if (bar <= Persistence.GetCheckpoint(scene.levelIdentifier))
            return;
        Persistence.SetCheckpoint(scene.levelIdentifier, bar);
        Persistence.SaveCurrentSlot();
    }

    /// <summary>The player begins the level anew.</summary>
    public void ForgetCheckpoint()
    {
        if (!keepsCheckpoints || Persistence.GetCheckpoint(scene.levelIdentifier) == 0)
            return;
        Persistence.SetCheckpoint(scene.levelIdentifier, 0);
        Persistence.SaveCurrentSlot();
    }

    private bool keepsCheckpoints => scene is { changesStory: true, currentLevel.dogMode: false };

    /// <summary>Only the last scene of a fight is left. A beat that still waits for its press could break a heart.</summary>
    private bool isWon =>
        scene.currentLevel.wonBar is > 0 and var bar
        && conductor.barNumber >= bar
        && !scene.beats.Exists(static beat => beat is { unhittable: false, bomb: false, dead: false, hasPulsed7thBeat: false });

    /// <summary>Whoever can't see that the curtain is still closed hears again what opens it.</summary>
    public void AskAgain() => narratedLevelReady = false;

    /// <summary>Opens the curtain and starts the song.</summary>
    public IEnumerator<Wait> Run(float speed, string customMessage)
    {
        var level = scene.currentLevel;
        var hands = scene.handControllerOnTop;
        hands.moveButtonsWithArms = true;
        if (scene.startTheGameCalled)
            yield break;
        Narration.SetInstructions(level.instructions, NarrationActionName.ToPause);
        ResumeAtCheckpoint();
        scene.windowChoreographer?.StartUsingCustomWindows();
        var hasCurtain = scene.showLoadingScreen;
        scnGame.p1HitTimes = [];
        scnGame.p2HitTimes = [];
        if (!editorMode && level.levelType != LevelType.Tutorial)
            scnGame.levelSpeed = speed;
        ZVTime.speed = speed;
        scene.SetVisualSpeed(1);
        scene.gameState = GameState.SpacePressedPreStart;
        scene.statusText.showYPos = level.levelType == LevelType.Tutorial ? LEDSign.LessonY : LEDSign.UsualY;
        if (hasCurtain)
            scene.statusText.SetStatusText(customMessage, null, MessageSeconds);
        // In the editor, a bar can be chosen while the level is still loaded behind the curtain.
        else if (scene.statusText.text == beginLevel)
            scene.statusText.Hide();
        scene.sidesPanel.Show(false);
        ZVUtils.StopShake(gm?.hudCamera);

        level.OnLevelStartedBase();
        conductor.OnPreBar();
        if (hasCurtain)
        {
            Vfx.FadeIn(0, -1);
            ZVBase.PlaySound("sndSwitch", 1, ZVUtils.GetMixerGroup("LevelInterface"));
            scene.OpenBlades();
        }
        else
        {
            Vfx.FadeIn(0.5f, -1);
            scene.blades.Show(false);
        }
        scene.rankscreen.HideExtraCredits();
        yield return Wait.Frame;

        if (!level.noHands && !level.hideHandsOnStart && !level.hideHandsAfterStart)
            hands.OnTopHandForceUpdate();
        else
        {
            hands.Show(show: false, level.noHands, updateHandsAfterHiding: true);
            hands.UnsetLastArmActions();
        }
        yield return Wait.Frame;

        scene.dontLetGameStateToggleHands = true;
        scene.gameState = GameState.Handmode;
        scene.dontLetGameStateToggleHands = false;
        // In the next frame, this would hide the bars that events show during the jump.
        scene.FollowGameState();
        if (level.data is not null)
            hands.shouldShow = true;
        if (conductor.barNumber < barToScrubTo)
            yield return Wait.For(scene.StartRoutine(conductor.ScrubToBarNum(barToScrubTo)));
        // The hits that have beaten the boss belong to an earlier try.
        if (barToScrubTo > 0 && barToScrubTo == level.wonBar)
            scene.hpController.bossHP.SetMaxHP(0, compensateMisses: false);
        if (!editorMode)
            yield return Wait.Seconds(1);
        // The level may show a text of its own by now.
        if (hasCurtain && scene.statusText.text == customMessage)
            scene.statusText.Hide();
        scnGame.forceNextTimeStartImmediately = false;
    }

    /// <summary>Asks in the player's new language, if the level still waits for the first press.</summary>
    public void Localize()
    {
        if (beginLevel == "" || scene.gameState != GameState.PreStart)
            return;
        ShowRequest();
        ShowNotes();
    }

    private void ShowRequest()
    {
        textForDevices = devices;
        var key = (scene.currentLevel.dogMode ? "zomvaDog." : "") + "status.beginLevelInstructions";
        if (GC.twoPlayerMode)
            key += "2P" + textForDevices;
        if (seemsAlone)
            key = "status.beginLevelAlone";
        beginLevel = ZVString.Get(key);
        Tweens.Kill(scene.statusText.message);
        scene.statusText.SetStatusText(beginLevel, Color.white);
        scene.statusText.hideTextAfterSomeTime = false;
    }

    /// <summary>In the editor, the other keys are commands. A pad has none there.</summary>
    public static bool IsPressedInEditor() =>
        Engine.Input.GetKeyDown(Key.Space) || editor.isPadFree && PadPlayers.AnyPadButtonDown && ZVInput.anyPlayerPress;

    private bool StartIsPressed()
    {
        if (editorMode)
            return IsPressedInEditor();
        if (!GC.twoPlayerMode)
            return ZVInput.anyPlayerPress;
        // A press only makes its sound, so that each player hears that the button works. The level starts in a later frame, with both held.
        if (ZVInput.p2Press && ZVInput.p2IsPressed)
            Answer(ZVPlayer.P2, GameSoundType.Hand2PopSound, "PlayerTwoHandPops");
        else if (ZVInput.p1Press)
            Answer(ZVPlayer.P1, GameSoundType.Hand1PopSound, "PlayerOneHandPops");
        else
            return ZVInput.p1IsPressed && ZVInput.p2IsPressed;
        return false;

        void Answer(ZVPlayer player, GameSoundType sound, string group)
        {
            scrConductor.PlayFeedback(sound, 1, ZVUtils.GetMixerGroup(group), ignoreListenerPause: true);
            NotePress(player);
        }
    }

    /// <summary>A single press on the chart chooses two players, and whoever plays alone doesn't know how to undo it.</summary>
    private void NotePress(ZVPlayer player)
    {
        var wasAlone = seemsAlone;
        var device = Seats.DeviceOf(ZVInput.KeysOf(player).Down);
        hasTwoDevices |= lastDevice != 0 && device != lastDevice;
        lastDevice = device;
        pressesInARow = player == lastToPress ? pressesInARow + 1 : 1;
        lastToPress = player;
        if (wasAlone == seemsAlone)
            return;
        ShowRequest();
        narratedLevelReady = false;
    }

    /// <summary>
    /// The level starts at the last checkpoint that the player has reached since it was begun anew or passed, and in the editor at the chosen bar.
    /// </summary>
    private void ResumeAtCheckpoint()
    {
        if (editorMode)
        {
            barToScrubTo = editor.startBar;
            conductor.isScrubbing = barToScrubTo > 1;
        }
        if (scene.currentLevel.levelType == LevelType.Tutorial)
            return;
        // Whoever has just won the first half of a fight plays the second from its first bar. Its checkpoint is kept for the next try.
        var followsAtOnce = scnGame.forceNextTimeStartImmediately;
        if (nextCheckpoint is > 0 and var checkpoint && !editorMode && !followsAtOnce)
        {
            barToScrubTo = checkpoint;
            conductor.isScrubbing = true;
            scene.windowChoreographer?.HideWindows();
        }
        scnGame.lastBarDiedAt = 0;
    }
}
