/*
 * Turns presses into actions for the screen that is showing. FollowInput picks one Follow method
 * by the current screen, and these read the button properties and then call SetScreen, lift the
 * barbell, move through the pause menu or answer a question. The gameplay screen has an order of
 * its own: pause first, then a failed lift, then the result, then the lift. Mouse callbacks go
 * through the same pause methods as the buttons. Whoever calls FollowInput must hold it back while
 * canReceiveInput is false, because a screen stays current until the flash that replaces it has
 * covered the picture.
 */
using Zomvara.RozezoZideruzedori;

namespace Zomvara;

// What presses do on each screen, and the pause menu.
public sealed partial class scnRozezoZideruzedori
{
    /// <summary>
    /// Shared by SelectPauseOption and SayPausedOption, so that the entry that toggles is also the
    /// one that is read out with its state.
    /// </summary>
    private const int MetronomeOption = 1;

    /// <summary>
    /// Counts from 0 and stays below PauseOptions, because ChangePausedOption clamps it. SetPaused
    /// brings it back to 0 at the start of a pause.
    /// </summary>
    public int pausedOptionIndex;

    /// <summary>
    /// LeaveGame sets this together with the input block, before the transition starts.
    /// </summary>
    private bool isLeaving;

    /// <summary>Begins when Escape closes the question whether to forget every lift. Pressed twice, it would leave the game too.</summary>
    private AnswerDelay questionDelay;

    /// <summary>
    /// Player 1 has the right side of the bar and player 2 the left. On mobile the right and left
    /// inputs therefore count as their presses too, so an arrow press there is also a player's
    /// press.
    /// </summary>
    private static bool P1Press => ZVInput.p1Press || isMobile && ZVInput.rightPress;
    private static bool P1Held => ZVInput.p1IsPressed || isMobile && ZVInput.rightIsPressed;
    private static bool P1Release => ZVInput.p1Release || isMobile && ZVInput.rightRelease;
    private static bool P2Press => ZVInput.p2Press || isMobile && ZVInput.leftPress;
    private static bool P2Held => ZVInput.p2IsPressed || isMobile && ZVInput.leftIsPressed;
    private static bool P2Release => ZVInput.p2Release || isMobile && ZVInput.leftRelease;
    private static bool AnyPress => P1Press || P2Press;

    /// <summary>The keys that delete all progress. They are asked for twice, because one hand can hit them by mistake.</summary>
    private static bool ResetPress =>
        Engine.Input.GetKey(Key.LeftControl) && Engine.Input.GetKey(Key.LeftShift) && Engine.Input.GetKeyDown(Key.R);

    /// <summary>
    /// The last entry, language, is offered on mobile only. Elsewhere the clamp in
    /// ChangePausedOption stops one entry earlier, so case 3 of SelectPauseOption can't be reached
    /// by moving.
    /// </summary>
    private static int PauseOptions => isMobile ? LiftingBoard.Options : LiftingBoard.Options - 1;

    /// <summary>-1 for the left arrow, 1 for the right one, 0 for none.</summary>
    private static int ArrowPress => (ZVInput.rightPress ? 1 : 0) - (ZVInput.leftPress ? 1 : 0);

    /// <summary>
    /// Doesn't test canReceiveInput itself. SetScreen leaves the old screen current until
    /// mid-flash, so a call in between would handle a second press for the screen that is being
    /// left.
    /// </summary>
    private void FollowInput()
    {
        switch (screen)
        {
            case Screen.Intro:
                FollowIntro();
                break;
            case Screen.LevelSelect:
                FollowLevelSelect();
                break;
            case Screen.Gameplay:
                FollowGameplay();
                break;
            case Screen.Ending:
                FollowEnding();
                break;
            case Screen.DeleteData:
                FollowDeleteData();
                break;
            case Screen.LanguageSelection:
                FollowLanguageSelection();
                break;
        }
    }

    private void FollowIntro()
    {
        // Cancel is asked for before the plates, and the return keeps a press in the same frame
        // from starting the game while it is being left.
        if (ZVInput.cancelPress && isDesktop)
        {
            LeaveGame();
            return;
        }
        var (right, left) = (stage.barbell.p1, stage.barbell.p2);
        if (ResetPress)
        {
            // The plates are taken off first, so that coming back from the question doesn't find a
            // side still wanted from before.
            right.Toggle(false);
            left.Toggle(false);
            SetScreen(Screen.DeleteData);
            return;
        }
        // Whoever only taps can't hold, so the plates stay after one tap.
        var rightHeld = P1Press || P1Held || HeldAnswer.onlyTaps && right.isWanted;
        var leftHeld = P2Press || P2Held || HeldAnswer.onlyTaps && left.isWanted;
        // Holding both sides isn't enough: both plates must also be showing. A quick double press
        // therefore waits here until the plates are there, and the start follows without another
        // press as long as both are held.
        if (rightHeld && leftHeld && right.showing && left.showing)
        {
            right.AnimateOuterCollar();
            left.AnimateOuterCollar();
            SetScreen(finishedCampaign ? Screen.LevelSelect : Screen.Gameplay);
            return;
        }
        FollowHold(right, rightHeld, flexHigh, wobbleHigh);
        FollowHold(left, leftHeld, flexLow, wobbleLow);
    }

    /// <summary>A button that was pressed before the picture was there counts too.</summary>
    private static void FollowHold(WeightView weight, bool isHeld, RWSound flex, RWSound wobble)
    {
        // isWanted is what was last asked for, so Toggle and the sound run only when the hold
        // changes, not in each frame of a long hold.
        if (isHeld == weight.isWanted)
            return;
        weight.Toggle(isHeld);
        (isHeld ? flex : wobble).Play();
    }

    private void FollowLevelSelect()
    {
        if (ZVInput.cancelPress)
        {
            if (isMobile)
                SetScreen(Screen.Intro);
            else
                LeaveGame();
        }
        else if (AnyPress && isDesktop || ZVInput.selectRelease)
        {
            // A player's button starts the level on desktop only, because on mobile the arrows
            // count as player presses and browsing would start it. There, releasing select does
            // it.
            SetScreen(Screen.Gameplay);
            PlayMenuSound("sndDogToyOut", "sndDesktopBeepD5_6");
        }
        else if (ArrowPress != 0 && !ZVInput.selectIsPressed && ChangeLevel(ArrowPress))
            PlayMenuSound("sndDogToy", "sndDesktopBeepD4_6");
    }

    /// <summary>
    /// The order matters. A pause hides the rest, and a failure must be handled before the bar can
    /// be lifted again. SetLevelFailed blocks the input but failure stays set until its flash, so
    /// running this during the block would fail the same lift again and cost another life.
    /// </summary>
    private void FollowGameplay()
    {
        if (paused)
            FollowPause();
        else if (failure != Failure.None)
            SetLevelFailed();
        else if (ShowingScore)
            FollowResult();
        else
            FollowLift();
    }

    private void FollowPause()
    {
        if (ZVInput.cancelRelease)
        {
            SetPaused(false);
            PlayMenuSound("sndDogToyOut", "sndDesktopBeepD4_6");
        }
        else if (ArrowPress != 0)
            MoveInPause(ArrowPress);
        else if (AnyPress && isDesktop || ZVInput.selectRelease)
            ConfirmInPause();
    }

    /// <summary>
    /// The step can be larger than one when it comes from the mouse. At the end of the list nothing
    /// changed, so there is neither sound nor speech.
    /// </summary>
    private void MoveInPause(int way)
    {
        if (!ChangePausedOption(way))
            return;
        PlayMenuSound("sndDogToy", "sndDesktopBeepD4_6");
        SayPausedOption();
    }

    private void ConfirmInPause()
    {
        SelectPauseOption();
        PlayMenuSound("sndDogToy", "sndDesktopBeepD5_6");
    }

    /// <summary>
    /// The callbacks arrive outside FollowInput, so they test the pause and the input block
    /// themselves. Pointing passes a difference: from entry 0 to entry 2 it is a step of 2, which
    /// ends on the pointed entry. Pointing at the chosen entry again is ignored, or it would repeat
    /// the sound.
    /// </summary>
    private void ListenToMouse()
    {
        stage.board.onPointed = option =>
        {
            if (paused && canReceiveInput && option != pausedOptionIndex)
                MoveInPause(option - pausedOptionIndex);
        };
        stage.board.onChosen = () =>
        {
            if (paused && canReceiveInput)
                ConfirmInPause();
        };
    }

    private void FollowResult()
    {
        // The first release during a dialogue only ends it. The result stays until another press,
        // and Responsive holds that back for a moment after the dialogue.
        if (DialoguePlaying && (ZVInput.selectRelease || ZVInput.cancelRelease))
        {
            outGameInk.Stop(instant: false);
            return;
        }
        if (!AnyPress && !ZVInput.selectRelease || !Responsive)
            return;
        canReceiveInput = false;
        if (isInfiniteMode)
        {
            // Another round is a full entry into Gameplay as long as lives are left. This branch
            // leaves before the flags for the ending and the next level are read.
            SetScreen(infinite.infiniteModeCurrentLives > 0 ? Screen.Gameplay : Screen.LevelSelect);
            return;
        }
        // The setter sends the camera back to the floor, and ShowGameplayScreen plans to let input
        // through again after 0.375 seconds. Blocking it once more cancels that plan.
        ShowingScore = false;
        // The camera's move must not let presses through before the next screen is there.
        canReceiveInput = false;
        if (shouldShowEnding)
            SetScreen(Screen.Ending);
        // The infinite mode is entered from the level select, where its run begins.
        else if (shouldAdvanceLevel && LevelIndex + 1 < levels.Length - 1)
            Flash(() =>
            {
                canReceiveInput = true;
                // The old level is reset before the index moves. LevelIndex still equals
                // lastLevelPlayed here, so the reset says nothing, and ChangeLevel then announces
                // the new level and starts its dialogue once.
                ResetGameplay(playWhistle: false);
                ChangeLevel(1);
            });
        else
            SetScreen(Screen.LevelSelect);
    }

    private void FollowLift()
    {
        // During a dialogue cancel belongs to the dialogue and must not open the pause. On desktop
        // it stops both talks, elsewhere it is swallowed.
        if (ZVInput.cancelRelease && DialoguePlaying)
        {
            if (!isDesktop)
                return;
            inGameInk.Stop(instant: false);
            outGameInk.Stop(instant: false);
            return;
        }
        if (DialoguePlaying || !Responsive)
            return;
        // Whoever answers a chat can't lift meanwhile, and the bar would topple. Pads are still played on.
        if (ZVInput.cancelRelease || !App.isFocused && !isGamepad)
        {
            SetPaused(true);
            PlayMenuSound("sndDogToyIn", "sndDesktopBeepD4_6");
            return;
        }
        // The press may be older than this frame, so its age is taken off. At time 12.00 a press
        // aged 0.01 counts as 11.99, and the timing doesn't depend on the frame rate.
        var pressedAt = Time.time - Engine.Input.pressAge;
        if (P1Press)
            Barbell.Lift(ZVPlayer.P1, pressedAt);
        if (P2Press)
            Barbell.Lift(ZVPlayer.P2, pressedAt);
        // Asked after both presses, so a lift finished in this frame shows its result at once.
        if (Barbell.completed)
            ShowingScore = true;
    }

    private void FollowEnding()
    {
        var ending = stage.ending;
        // Presses count only while the down arrow is active. The first one shows the reward, the
        // next one leaves.
        if (!AnyPress && !ZVInput.selectPress || !ending.endingDownArrow.activeSelf)
            return;
        if (!ending.IsRewardShown)
        {
            ending.ShowReward();
            return;
        }
        // Without the arrow, later presses fail the test above while the flash to the intro is
        // still running.
        ending.endingDownArrow.SetActive(false);
        SetScreen(Screen.Intro);
    }

    private void FollowDeleteData()
    {
        if (ZVInput.selectPress || ResetPress)
        {
            ResetProgress();
            GoToRozezoZideruzedori();
        }
        else if (ZVInput.cancelPress)
        {
            // SetScreen doesn't remember the question itself as the last screen, so this leads to
            // the screen from which it was opened.
            SetScreen(lastScreenCache);
            questionDelay.Start();
        }
    }

    /// <summary>
    /// Languages change on release, not on press, so that somebody can gather all four buttons for
    /// the delete question without scrolling the list on the way. A release while select is still
    /// down is ignored for the same reason.
    /// </summary>
    private void FollowLanguageSelection()
    {
        if (P1Held && P2Held && ZVInput.selectIsPressed && ZVInput.cancelIsPressed)
            SetScreen(Screen.DeleteData);
        else if (P1Release && !ZVInput.selectIsPressed)
            ChangeLanguage(-1);
        else if (P2Release && !ZVInput.selectIsPressed)
            ChangeLanguage(1);
        else if (ZVInput.selectRelease)
            ConfirmLanguageSelection();
        if (ZVInput.cancelRelease)
            SetScreen(lastScreenCache);
    }

    private void LeaveGame()
    {
        canReceiveInput = false;
        isLeaving = true;
        DoSceneTransition(fadeIn: false, GoToLevelSelect);
    }

    // The pause menu

    public void SetPaused(bool value)
    {
        const float VolumeInPause = 0.3f;
        // In a pause the bar sinks, and nobody can keep the pace. The lift begins again from the floor.
        if (paused && !value)
            Barbell.Reset();
        paused = Barbell.isPaused = value;
        Narration.StopSpeaking();
        ShowGameplayScreen(paused, showingScore: false);
        gameState = paused ? GameState.Paused : GameState.Playing;
        // The loop must exist before its volume is set below, and StartAmbience does nothing when
        // it is already there.
        if (!paused)
            StartAmbience();
        if (ambienceLoopAudioSrc.Exists())
            ambienceLoopAudioSrc.volume = paused ? VolumeInPause : 1;
        if (!paused)
        {
            // The help key spoke of the pause until now, so it gets the words for the lift back.
            SetLiftInstructions();
            return;
        }
        // The last choice may have been the way out. Whoever only wanted a rest would take it with the next press.
        ChangePausedOption(-pausedOptionIndex);
        Narration.Set(ZVString.Get("rozezoZideruzedori.paused"), 1, 3, ElementType.HorizontalList);
        SayPausedOption();
    }

    /// <summary>Returns false at the end of the list.</summary>
    public bool ChangePausedOption(int direction)
    {
        var last = pausedOptionIndex;
        // With three entries, a step of 1 from entry 2 wants 3 and is clamped to 2. The board gets
        // the same entry twice, and the comparison below returns false because 2 isn't 3.
        pausedOptionIndex = Math.Clamp(last + direction, 0, PauseOptions - 1);
        stage.board.SelectOption(last, pausedOptionIndex);
        return pausedOptionIndex == last + direction;
    }

    public void SelectPauseOption()
    {
        switch (pausedOptionIndex)
        {
            case 0:
                SetPaused(false);
                break;
            case MetronomeOption:
                ToggleMetronome(playSound: true);
                SayPausedOption();
                break;
            case 2:
                // This plans a release of the input, and SetScreen then cancels it by blocking
                // again. In the other order the old screen could take presses during the flash.
                ShowGameplayScreen(show: false, showingScore: false);
                SetScreen(Screen.LevelSelect);
                break;
            case 3:
                SetScreen(Screen.LanguageSelection);
                break;
        }
    }

    private void SayPausedOption()
    {
        var words = pausedOptionIndex switch
        {
            0 => ZVString.Get("rozezoZideruzedori.continue"),
            MetronomeOption => LiftingBoard.MetronomeWords(Metronome),
            2 => ZVString.Get("rozezoZideruzedori.quit"),
            _ => ZVString.Get("rozezoZideruzedori.language"),
        };
        Narration.Say(
            words,
            NarrationCategory.Navigation,
            pausedOptionIndex + 1,
            PauseOptions,
            pausedOptionIndex == MetronomeOption ? ElementType.None : ElementType.Button,
            actions: [NarrationActionName.ToSelect, NarrationActionName.ToNavigateHorizontal, NarrationActionName.ToGoBack]
        );
    }

    // The metronome

    public bool Metronome
    {
        get => metronome.IsOn;
        // The board's text changes together with the sound, so set this and not the metronome
        // itself. It glides only when the current screen is Gameplay, and during a change of
        // screen that is still the old one.
        set
        {
            stage.board.SetMetronomeText(value);
            metronome.Switch(value, glide: screen == Screen.Gameplay);
        }
    }

    public void ToggleMetronome(bool playSound)
    {
        Metronome = !Metronome;
        stage.phone?.ShowMetronome(Metronome);
        if (playSound)
            RWPlaySound(Metronome ? "sndLightsEnter" : "sndLightsExit");
    }
}
