/*
 * Plays a level with the pause menu open and checks settings, pages, clicks, pads and narration
 * through the real input path or the menu's own routines. Most tests create a Play, reach a page
 * with GoTo, pick a tab with ChangeCategory and get a row with Find, which looks only in the
 * current tab. Page and Find read the menu of the running scene, so a Play must exist first. Until
 * with a condition that is always false is the way to let a given number of seconds pass. Menu
 * changes run as routines, and inputsLocked tells whether the menu takes input.
 */
using System.Numerics;
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Menus;

public sealed class PauseMenuTests
{
    private static string Level => Path.Combine(BuiltContent.Folder, "InternalLevels", "BeatClassic", "BeatClassic.zvlevel");

    /// <summary>
    /// Looked up again at each use, so after a change of page it is the new one. It needs a running
    /// level.
    /// </summary>
    private static PauseMenuMode Page => scnGame.instance.pauseMenu.currentMode!;

    /// <summary>All pages that a player can reach in a level, with their tabs.</summary>
    private static readonly (PauseModeName Page, PauseModeName Tab)[] lists =
    [
        (PauseModeName.GameSettings, PauseModeName.DefaultCategory),
        (PauseModeName.GameSettings, PauseModeName.AccessibilitySettings),
        (PauseModeName.GameSettings, PauseModeName.AudioSettings),
        (PauseModeName.GameSettings, PauseModeName.AdvancedSettings),
        (PauseModeName.GameSettings, PauseModeName.GameGeneralSettings),
        (PauseModeName.AdvancedAudioSettings, PauseModeName.AdvancedAudioSettings),
        (PauseModeName.NarrationSettings, PauseModeName.NarrationSettings),
    ];

    /// <summary>
    /// Changes the rows in one game and compares them in a second one that uses the same data
    /// folder. Disposing the first Play before the second starts is part of what is tested.
    /// </summary>
    [Fact]
    public void Every_setting_is_kept_over_a_restart()
    {
        using var folder = new TestFolder();
        var chosen = new Dictionary<PauseContentName, string>();
        using (var play = new Play(Level, dataFolder: folder.Path))
            EachValue(
                play,
                row =>
                {
                    // Steps left where possible and right otherwise, so that a row at the left end
                    // of its range changes too.
                    row.arrows!.ChangeContentValue(row.entry.CanChangeLeft ? -1 : 1, shiftPressed: false);
                    // Add would throw on a name that comes twice. EachValue visits each name once,
                    // so this can't happen here.
                    chosen.Add(row.entry.name, row.arrows.valueText.text);
                }
            );
        // Guards against a walk that finds few rows, with which the comparison below would prove
        // little.
        Assert.True(chosen.Count > 40);
        // The name is part of both tuples only so that a failure tells which row it was.
        using (var play = new Play(Level, dataFolder: folder.Path))
            EachValue(play, row => Assert.Equal((row.entry.name, chosen[row.entry.name]), (row.entry.name, row.arrows!.valueText.text)));
    }

    [Fact]
    public void A_setting_changes_the_running_game_at_once()
    {
        using var play = new Play(Level);
        var loudness = ZVUtils.GetMixerParameter("MusicVolume");
        // One step left must already make the music quieter, without closing the menu or starting
        // the level again.
        Step(PauseModeName.AudioSettings, PauseContentName.MusicVolume, -1);
        Assert.True(ZVUtils.GetMixerParameter("MusicVolume") < loudness);
        Step(PauseModeName.AccessibilitySettings, PauseContentName.DefibrillatorP1, -1);
        // Only the first player's setting has changed, so the second player's margin serves as the
        // measure.
        Assert.True(scnGame.GetHitMargin(ZVPlayer.P1) > scnGame.GetHitMargin(ZVPlayer.P2));
        Step(PauseModeName.AccessibilitySettings, PauseContentName.FlashIntensity, -1);
        Assert.Equal(0.8f, ZVBase.Vfx.flashIntensity);
        // Two steps in the same direction turn the mode on and off again. tapsOnly has to follow
        // it both times.
        Step(PauseModeName.AccessibilitySettings, PauseContentName.DrumMode, 1);
        Assert.True(scnGame.drumMode && scnGame.tapsOnly);
        Step(PauseModeName.AccessibilitySettings, PauseContentName.DrumMode, 1);
        Assert.False(scnGame.drumMode || scnGame.tapsOnly);
        var late = ZVCalibration.calibration_i;
        Step(PauseModeName.AdvancedSettings, PauseContentName.InputOffsetP1, 1);
        // One step of the row is 0.01 in the calibration. The tolerance covers the rounding of
        // floats.
        Assert.Equal(late + 0.01f, ZVCalibration.calibration_i, 0.0001f);

        // Sides can be swapped, and the usual values bring everything back.
        GoTo(play, PauseModeName.AdvancedAudioSettings);
        Find(PauseContentName.PanningInvert).arrows!.ChangeContentValue(1, shiftPressed: false);
        Assert.Equal(-1, scrConductor.GlobalPanningInvert);
        Restore(play);
        Assert.Equal((1f, "editor.off"), (scrConductor.GlobalPanningInvert, Find(PauseContentName.PanningInvert).arrows!.valueKey));

        // Goes to the settings page again for each step, because an earlier step may have left the
        // menu on another tab.
        void Step(PauseModeName tab, PauseContentName name, int direction)
        {
            GoTo(play, PauseModeName.GameSettings);
            Page.ChangeCategory(tab);
            Find(name).arrows!.ChangeContentValue(direction, shiftPressed: false);
        }
    }

    [Fact]
    public void The_menu_comes_back_after_a_quick_look_through_it()
    {
        using var play = new Play(Level);
        play.Scene.TogglePauseGame();
        play.Until(static () => !PauseMenu.inputsLocked, 2);
        // No frame runs between down and up, so the menu gets both at once. It must still end
        // fully visible.
        InputFeed.KeyDown(Key.Tab);
        InputFeed.KeyUp(Key.Tab);
        play.Until(static () => false, 1);
        Assert.Equal(1, play.Scene.pauseMenu.canvasGroup.alpha);
    }

    [Fact]
    public void Whoever_looks_through_the_menu_clicks_nothing_in_it()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.Game);
        // While Tab is held, the player looks through the menu. The click is sent straight to the
        // row, so only the menu itself can refuse it, and Continue must not resume the level.
        InputFeed.KeyDown(Key.Tab);
        play.Until(static () => false, 1);
        EventSystem.Click(Find(PauseContentName.Continue).rect.gameObject);
        play.Until(static () => false, 0.5);
        Assert.True(play.Scene.paused);
        InputFeed.KeyUp(Key.Tab);
    }

    /// <summary>
    /// The second pad presses Start two frames after the first, while the menu is still opening. If
    /// that press counted as a second toggle, the level would go on again.
    /// </summary>
    [Fact]
    public void A_level_stays_paused_when_two_players_pause_it_at_the_same_time()
    {
        using var play = new Play(Level);
        Pad[] pads = [InputFeed.ConnectPad("Pad"), InputFeed.ConnectPad("Pad")];
        play.Begin();
        GC.twoPlayerMode = true;
        foreach (var pad in pads)
        {
            InputFeed.PadDown(pad, PadButton.Start);
            play.Frame();
            play.Frame();
        }
        play.Until(static () => false, 1.5);
        Assert.True(play.Scene.paused);
    }

    [Fact]
    public void Two_players_who_only_tap_do_not_start_the_level_with_their_presses_in_the_menu()
    {
        using var play = new Play(Level);
        Pad[] pads = [InputFeed.ConnectPad("Pad"), InputFeed.ConnectPad("Pad")];
        // The level has to be loaded and at rest first. It isn't begun, so startTheGameCalled can
        // show whether a press in the menu has leaked into it.
        play.Until(() => play.Scene.levelFinishedLoading, 5);
        play.Until(static () => false, 2);
        GC.twoPlayerMode = scnGame.tapsOnly = true;
        // The first round pauses and the second one resumes. Each is a press of both pads
        // together, and neither may start the level behind the menu.
        PressStart();
        Assert.True(play.Scene.paused);
        PressStart();
        Assert.Equal((false, false), (play.Scene.paused, play.Scene.startTheGameCalled));

        // Both pads go down in the same frame and stay down for 0.1 seconds. The long wait
        // afterwards lets the menu finish opening or closing.
        void PressStart()
        {
            foreach (var pad in pads)
                InputFeed.PadDown(pad, PadButton.Start);
            play.Until(static () => false, 0.1);
            foreach (var pad in pads)
                InputFeed.PadUp(pad, PadButton.Start);
            play.Until(static () => false, 1.5);
        }
    }

    /// <summary>
    /// Quit is selected before the second press, so a Start button that confirmed the selected
    /// entry would leave the level. It has to resume instead, and playerQuitLevel stays false.
    /// </summary>
    [Fact]
    public void The_button_of_a_pad_that_pauses_also_resumes()
    {
        using var play = new Play(Level);
        var pad = InputFeed.ConnectPad("Pad");
        play.Begin();
        Tap(PadButton.Start);
        Assert.True(play.Scene.paused);
        play.Until(static () => !PauseMenu.inputsLocked, 2);
        Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(static row => row.entry.name == PauseContentName.Quit));
        // Sooner, it would be the second press of a double one.
        play.Until(static () => false, 0.3);
        Tap(PadButton.Start);
        Assert.True(play.Until(() => !play.Scene.paused, 1));
        Assert.False(scnBase.playerQuitLevel);

        void Tap(PadButton button)
        {
            InputFeed.PadDown(pad, button);
            play.Frame();
            InputFeed.PadUp(pad, button);
            play.Frame();
        }
    }

    /// <summary>
    /// The press of South is what makes the pad one that somebody plays on. Without it, the pad is
    /// only connected, and losing it must not interrupt the level.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_level_pauses_when_the_pad_drops_out_on_which_somebody_plays(bool isPlayedOn)
    {
        using var play = new Play(Level);
        var pad = InputFeed.ConnectPad("Pad");
        play.Begin();
        if (isPlayedOn)
            InputFeed.PadDown(pad, PadButton.South);
        play.Until(static () => false, 1);
        InputFeed.DisconnectPad(pad);
        play.Frame();
        Assert.Equal(isPlayedOn, play.Scene.paused);
    }

    /// <summary>
    /// With two players, the one who still has the keyboard may be in the middle of a beat when the
    /// pad drops out. The first Space is therefore ignored as an answer to the pause, and the
    /// second one resumes.
    /// </summary>
    [Fact]
    public void The_next_press_of_the_other_player_doesnt_end_the_pause_for_a_lost_pad()
    {
        using var play = new Play(Level, settings: "switcherTwoPlayer=1");
        var pad = InputFeed.ConnectPad("Pad");
        play.Begin();
        InputFeed.PadDown(pad, PadButton.South);
        play.Frame();
        InputFeed.DisconnectPad(pad);
        play.Until(static () => false, 0.5);
        play.Tap(Key.Space);
        play.Until(static () => false, 1);
        Assert.True(play.Scene.paused);
        play.Tap(Key.Space);
        play.Until(static () => false, 1);
        Assert.False(play.Scene.paused);
    }

    /// <summary>
    /// Covers the short time between the press on Continue and the moment the level really goes on.
    /// </summary>
    [Fact]
    public void A_pad_that_drops_out_right_after_the_press_on_continue_pauses_again()
    {
        using var play = new Play(Level);
        var pad = InputFeed.ConnectPad("Pad");
        play.Begin();
        InputFeed.PadDown(pad, PadButton.South);
        play.Frame();
        InputFeed.PadUp(pad, PadButton.South);
        play.Scene.TogglePauseGame();
        play.Until(static () => false, 1);
        // South confirms Continue. Two frames later the level is still paused, and the pad is lost
        // in just this state, so the resume must not go through.
        InputFeed.PadDown(pad, PadButton.South);
        play.Frame();
        play.Frame();
        Assert.True(play.Scene.paused);
        InputFeed.DisconnectPad(pad);
        play.Until(static () => false, 1);
        Assert.True(play.Scene.paused);

        // Now the keyboard takes over.
        play.Tap(Key.Space);
        play.Until(static () => false, 1);
        Assert.False(play.Scene.paused);
    }

    /// <summary>
    /// The pad that returns hasn't been pressed yet, but the player was using one before. Losing it
    /// again must pause the level, although the menu was left with the keyboard.
    /// </summary>
    [Fact]
    public void A_pad_that_came_back_and_drops_out_before_its_first_press_pauses_again()
    {
        using var play = new Play(Level);
        var pad = InputFeed.ConnectPad("Pad");
        play.Begin();
        InputFeed.PadDown(pad, PadButton.South);
        play.Frame();
        InputFeed.DisconnectPad(pad);
        play.Until(static () => false, 1);
        // A new connection gives a new Pad, so the variable has to be replaced before it can be
        // disconnected.
        pad = InputFeed.ConnectPad("Pad");
        Continue();
        InputFeed.DisconnectPad(pad);
        play.Until(static () => false, 1);
        Assert.True(play.Scene.paused);

        // Whoever goes on without it isn't disturbed by a pad that comes and goes by itself.
        Continue();
        pad = InputFeed.ConnectPad("Pad");
        play.Until(static () => false, 1);
        InputFeed.DisconnectPad(pad);
        play.Until(static () => false, 1);
        Assert.False(play.Scene.paused);

        // Resumes with the keyboard and checks that it worked, so that a later pause can only come
        // from the pad.
        void Continue()
        {
            play.Tap(Key.Space);
            play.Until(static () => false, 1);
            Assert.False(play.Scene.paused);
        }
    }

    /// <param name="lastPresses">The pads on which the players have pressed last; -1 stands for the keyboard.</param>
    [Theory]
    [InlineData(true, -1)]
    [InlineData(false, 0)]
    [InlineData(true, 0, -1)]
    [InlineData(false, 0, 1)]
    public void A_level_pauses_when_another_window_takes_the_keyboard_on_which_somebody_plays(bool pauses, params int[] lastPresses)
    {
        // The number of entries gives the number of players: one entry sets the switch to 0, two
        // set it to 1. With 0 and -1, one player is on a pad and the other on the keyboard, so the
        // level must pause.
        using var play = new Play(Level, settings: $"switcherTwoPlayer={lastPresses.Length - 1}");
        Pad[] pads = [InputFeed.ConnectPad("Pad"), InputFeed.ConnectPad("Pad")];
        play.Begin();
        // For -1 nothing is pressed at all, since a player who has touched no pad counts as one on
        // the keyboard.
        foreach (var pad in lastPresses)
            if (pad >= 0)
                InputFeed.PadDown(pads[pad], PadButton.South);
        play.Until(static () => false, 1);
        // The keys that lead to the other window are no presses.
        play.Tap(Key.LeftAlt);
        // Focus is lost after Alt, as when changing windows. The level pauses in the next frame if
        // at least one player needs the keyboard.
        play.Game.Focus(focused: false);
        play.Frame();
        Assert.Equal(pauses, play.Scene.paused);
        // With all players on pads, the lost focus alone doesn't matter. The same loss with the
        // window held does pause, and the case ends there.
        if (!pauses)
        {
            // Windows reads no pad, either, while the player holds the window.
            play.Game.Focus(focused: false, held: true);
            play.Frame();
            Assert.True(play.Scene.paused);
            return;
        }
        // With a mouse, the level can go on all the same.
        play.Scene.TogglePauseGame();
        // The window is still without focus here. The pause comes from losing the focus, not from
        // being without it, so the level may be resumed.
        play.Until(static () => false, 1);
        Assert.False(play.Scene.paused);
    }

    /// <summary>
    /// R and Q are shortcuts of the menu but can also be keys that somebody plays with. The three
    /// blocks cover a letter that was played with, one that wasn't, and a keyboard shared by two.
    /// </summary>
    [Theory]
    [InlineData(Key.R, PauseContentName.Restart)]
    [InlineData(Key.Q, PauseContentName.Quit)]
    public void A_letter_ends_a_level_only_if_nobody_plays_with_it(Key letter, PauseContentName meant)
    {
        using (var play = Pause(twoPlayers: false, letter))
        {
            Press(play);
            // The letter was the key played in the level, so it acts on the selected entry,
            // Continue, and not as a shortcut.
            Assert.False(play.Scene.paused);
        }
        using (var play = Pause(twoPlayers: false, Key.Space))
        {
            Press(play);
            Assert.Equal((meant, true), (Page.CurrentContentData.name, play.Scene.paused));
            // A scene that is no longer enabled shows that the entry has been carried out and not
            // just selected.
            Assert.False(play.Scene.enabled);
        }
        // Two players share the keyboard, so the next press decides.
        using (var play = Pause(twoPlayers: true, Key.Space))
        {
            Press(play);
            // The first press only selects the entry, and the scene stays enabled. The second one
            // carries it out.
            Assert.Equal((meant, true, true), (Page.CurrentContentData.name, play.Scene.paused, play.Scene.enabled));
            Press(play);
            Assert.False(play.Scene.enabled);
        }

        void Press(Play play)
        {
            play.Tap(letter);
            play.Until(static () => false, 0.4);
        }

        // Plays one key in the level before pausing, because that key decides how the letter is
        // taken later. The wait of 1.5 seconds lets the menu open fully. The caller has to dispose
        // the returned Play.
        static Play Pause(bool twoPlayers, Key played)
        {
            var play = new Play(Level, settings: $"switcherTwoPlayer={(twoPlayers ? 1 : 0)}").Begin();
            play.RunTo(1);
            play.Tap(played);
            play.Tap(Key.Escape);
            play.Until(static () => false, 1.5);
            Assert.Equal(PauseContentName.Continue, Page.CurrentContentData.name);
            return play;
        }
    }

    /// <summary>
    /// The level opens with its lesson, and the identifier is noted before leaving. Coming back
    /// must lead to that lesson again and not to the level that follows it.
    /// </summary>
    [Fact]
    public void The_calibration_leads_back_to_the_lesson_before_a_level()
    {
        using var play = new Play("Classy", settings: ["switcherLoadTutorial=1"]);
        var lesson = play.Scene.levelIdentifier;
        play.Scene.TogglePauseGame();
        // The place to return to has to be noted while the level is still the active scene, before
        // the calibration loads.
        scnBase.ReturnHereAfterCalibration();
        scnBase.GoToCalibration();
        // Waits until the dark overlay has faded completely, so the exit isn't asked for during
        // the way in.
        play.Until(static () => scnCalibration.instance is { overlay.color.a: 0 });
        scnCalibration.instance!.ExitScreen();
        play.Until(static () => scnGame.instance is { levelFinishedLoading: true }, 20);
        Assert.Equal(("ClassyTutorial", "ClassyTutorial"), (lesson, play.Scene.levelIdentifier));
    }

    /// <summary>
    /// Switching the extra difficulties off changes which values the row offers. Hard must still be
    /// shown afterwards, and one step left from it must give Normal, both in the row and in the
    /// saves.
    /// </summary>
    [Fact]
    public void A_difficulty_can_be_changed_after_others_were_switched_off()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.GameSettings);
        Page.ChangeCategory(PauseModeName.AccessibilitySettings);
        Step(PauseContentName.EnableExtraDifficultyOptions, 1);
        Step(PauseContentName.DefibrillatorP1, 1);
        // The same direction as before switches the option off again, since it has only two
        // values.
        Step(PauseContentName.EnableExtraDifficultyOptions, 1);
        Assert.Equal(DefibMode.Hard, Find(PauseContentName.DefibrillatorP1).entry.currentDefibValue);
        Step(PauseContentName.DefibrillatorP1, -1);
        Assert.Equal(DefibMode.Normal, Persistence.GetDefibrillatorP1());

        static void Step(PauseContentName name, int direction) => Find(name).arrows!.ChangeContentValue(direction, shiftPressed: false);
    }

    /// <summary>
    /// Both ways of changing the letters are tried: the row itself and the button for the usual
    /// values. Each leads to a question, because the change ends the level.
    /// </summary>
    [Theory]
    [InlineData(PauseContentName.RestoreDefaultSettings)]
    [InlineData(PauseContentName.ReducePixelFontUsage)]
    public void Other_letters_end_a_level_only_if_the_player_agrees(PauseContentName name)
    {
        using var play = new Play(Level);
        Persistence.SetReducePixelFontUsage(true);
        GoTo(play, PauseModeName.GameSettings);
        Page.ChangeCategory(PauseModeName.AccessibilitySettings);
        // Escape and Space decline, since the button that keeps everything is selected first.
        // Right moves to the other button and so leaves the question open for the Space after the
        // loop.
        foreach (var answer in (Key[])[Key.Escape, Key.Space, Key.Right])
        {
            Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(row => row.entry.name == name));
            // The row only takes effect when it is confirmed, so its value is changed first and
            // SelectContent asks afterwards.
            if (name == PauseContentName.ReducePixelFontUsage)
                Page.ChangeContentValue(-1, finerChange: false);
            // Restore answers the first question, about the usual values, with yes. What is open
            // after the wait is the second question, about leaving the level.
            if (name == PauseContentName.RestoreDefaultSettings)
                Restore(play);
            else
                play.Scene.pauseMenu.StartRoutine(Page.SelectContent(-1));
            play.Until(static () => false, 2);
            // Locked input shows here that the question is open and the page behind it is out of
            // reach.
            Assert.True(PauseMenu.inputsLocked);
            play.Tap(answer);
            play.Until(static () => false, 0.5);
            Assert.True(Persistence.GetReducePixelFontUsage());
            if (answer == Key.Right)
                break;
            // After a no, the row shows the old value again and the menu takes input.
            Assert.Equal((true, false), (Find(PauseContentName.ReducePixelFontUsage).entry.CurrentBoolValue, PauseMenu.inputsLocked));
        }
        play.Tap(Key.Space);
        // Agreeing leads to the main menu, and only then is the setting changed.
        Assert.True(play.Until(static () => scnMenu.instance is not null, 5));
        Assert.False(Persistence.GetReducePixelFontUsage());
    }

    /// <summary>
    /// Restoring the usual values must not make the game harder for somebody who needs easier
    /// buttons. The difficulty is kept, while the flash intensity goes back from 0.8 to 1.
    /// </summary>
    [Fact]
    public void Usual_values_come_after_a_question_and_leave_the_buttons_as_easy_as_they_are()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.GameSettings);
        Page.ChangeCategory(PauseModeName.AccessibilitySettings);
        Find(PauseContentName.EnableExtraDifficultyOptions).arrows!.ChangeContentValue(1, shiftPressed: false);
        // Three steps left lead from Normal to Unmissable, which is only on offer after the extra
        // difficulties are switched on above.
        for (var i = 0; i < 3; i++)
            Find(PauseContentName.DefibrillatorP1).arrows!.ChangeContentValue(-1, shiftPressed: false);
        Find(PauseContentName.FlashIntensity).arrows!.ChangeContentValue(-1, shiftPressed: false);
        Assert.Equal((DefibMode.Unmissable, 0.8f), (scnGame.p1DefibMode, ZVBase.Vfx.flashIntensity));
        // Space on the question takes the first button, which keeps the player's own values.
        // Nothing may have changed yet.
        Press(play, PauseContentName.RestoreDefaultSettings, thenKey: Key.Space);
        Assert.Equal(DefibMode.Unmissable, scnGame.p1DefibMode);
        Restore(play);
        play.Until(static () => false, 2);
        Assert.Equal((DefibMode.Unmissable, DefibMode.Unmissable), (Persistence.GetDefibrillatorP1(), scnGame.p1DefibMode));
        Assert.Equal(DefibMode.Unmissable, Find(PauseContentName.DefibrillatorP1).entry.currentDefibValue);
        Assert.Equal(1, ZVBase.Vfx.flashIntensity);
        // The question is answered, so the menu must be free again with the level still paused.
        Assert.Equal((true, false), (play.Scene.paused, PauseMenu.inputsLocked));
        // Without one of the extra difficulties, their switch has its usual value again.
        for (var i = 0; i < 2; i++)
            Find(PauseContentName.DefibrillatorP1).arrows!.ChangeContentValue(1, shiftPressed: false);
        // Two steps right have led from Unmissable to Easy, which is offered without the extra
        // options. The switch can go back to off this time, and Easy stays.
        Restore(play);
        play.Until(static () => false, 2);
        Assert.Equal((false, DefibMode.Easy), (Persistence.GetExtraDifficultyOptions(), Persistence.GetDefibrillatorP1()));
        Assert.Equal(DefibMode.Easy, Find(PauseContentName.DefibrillatorP1).entry.currentDefibValue);
    }

    /// <summary>
    /// Calls the handlers of the setting directly, without opening the menu. Switching the extra
    /// volumes on keeps the saved value of 3; switching them off sets the cue sounds to 10, both in
    /// the saves and in the game. The music volume of 4 isn't one of the extra ones and stays.
    /// </summary>
    [Fact]
    public void Without_more_volumes_all_kinds_of_sounds_are_as_loud_as_usual()
    {
        using var play = new Play(Level);
        Persistence.SetCuesoundsVolume(3);
        Persistence.SetMusicVolume(4);
        // Storing a volume doesn't apply it to the running game. This call brings both in line
        // before the comparison.
        scrGameManager.LoadSavedVolumes();
        var setting = PauseSettings.All[PauseContentName.EnableMoreVolumeSettings];
        setting.Changed!(new() { currentIndex = PauseMenuContentData.TrueInt });
        Assert.Equal(3, scrGameManager.cuesoundsVolume);
        setting.Changed!(new() { currentIndex = PauseMenuContentData.FalseInt });
        Assert.Equal((10, 10, 4), (Persistence.GetCuesoundsVolume(), scrGameManager.cuesoundsVolume, scrGameManager.musicVolume));
    }

    [Fact]
    public void A_press_turns_a_switch_on_and_off()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.GameSettings);
        Page.ChangeCategory(PauseModeName.AccessibilitySettings);
        // The entry is kept in a variable, so the second check reads the same object that the
        // first press has changed.
        var extra = Find(PauseContentName.EnableExtraDifficultyOptions).entry;
        Press(play, extra.name);
        Assert.True(extra.CurrentBoolValue);
        Press(play, extra.name);
        Assert.False(extra.CurrentBoolValue);
    }

    [Fact]
    public void Keys_walk_through_the_menu_and_back_into_the_level()
    {
        using var play = new Play(Level).Begin();
        play.RunTo(2);
        Tap(Key.Escape);
        Assert.Equal((PauseModeName.Game, PauseContentName.Continue), (Page.modeName, Page.CurrentContentData.name));
        // Up from the first entry is the last one, and the settings lie above it.
        Tap(Key.Up);
        Assert.Equal(PauseContentName.Quit, Page.CurrentContentData.name);
        Tap(Key.Up);
        Tap(Key.Space);
        Assert.Equal((PauseModeName.GameSettings, PauseContentName.CategorySelector), (Page.modeName, Page.CurrentContentData.name));
        // The tabs go round: Left from the first one leads to the last, the general settings.
        Tap(Key.Left);
        Assert.Equal(PauseModeName.GameGeneralSettings, Page.CurrentCategory.modeName);
        // Three steps right go from the general settings over the default tab and the
        // accessibility settings to the audio settings.
        Tap(Key.Right);
        Tap(Key.Right);
        Tap(Key.Right);
        Assert.Equal(PauseModeName.AudioSettings, Page.CurrentCategory.modeName);
        // Up from the selector of the tabs goes round to the last row of the page, Back.
        Tap(Key.Up);
        Assert.Equal(PauseContentName.Back, Page.CurrentContentData.name);
        // Escape goes back one level at a time: first from the settings to the first page, then
        // into the game. Another Escape pauses again.
        Tap(Key.Escape);
        Assert.Equal(PauseModeName.Game, Page.modeName);
        Tap(Key.Escape);
        Assert.False(play.Scene.paused);
        Tap(Key.Escape);
        Assert.True(play.Scene.paused);

        void Tap(Key key)
        {
            play.Tap(key);
            play.Until(static () => false, 0.5);
        }
    }

    [Fact]
    public void A_double_click_changes_nothing_but_the_row_that_was_clicked()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.GameSettings);
        Page.ChangeCategory(PauseModeName.AudioSettings);
        play.Until(static () => false, 0.5);
        // The place is compared after the click and after the page is built again, because a list
        // that scrolled in between would put another row under the pointer for the second click.
        var place = PlaceOf(Find(PauseContentName.BeatsoundsVolume).rect);
        EventSystem.Click(Find(PauseContentName.BeatsoundsVolume).rect.gameObject);
        play.Until(static () => false, 0.5);
        Assert.Equal(PauseContentName.BeatsoundsVolume, Page.CurrentContentData.name);
        Assert.Equal(place, PlaceOf(Find(PauseContentName.BeatsoundsVolume).rect));
        // Another language builds the page again.
        play.Scene.pauseMenu.StartRoutine(play.Scene.pauseMenu.UpdateCurrentMode());
        play.Until(static () => false, 0.5);
        Assert.Equal(place, PlaceOf(Find(PauseContentName.BeatsoundsVolume).rect));
        // The wheel has moved the row out of sight, and a key changes it.
        Page.ListPosition = 0;
        Page.ChangeContentValue(-1, finerChange: false);
        play.Until(static () => false, 0.5);
        // Changing a value scrolls the list so that the selected row is visible again. That row
        // lies near the end, so the position goes from 0 to more than 0.8.
        Assert.True(Page.ListPosition > 0.8f);

        Page.ListPosition = 0;
        place = PlaceOf(Find(PauseContentName.AdvancedAudioSettings).rect);
        ClickAt(play, place);
        Assert.True(play.Until(static () => Page.modeName == PauseModeName.AdvancedAudioSettings && !PauseMenu.inputsLocked, 1));
        // Taken on the new page before the second click. That click hits the same place, where
        // another row may now lie, and must change no value.
        var before = Values();
        ClickAt(play, place);
        Assert.Equal(before, Values());
        play.Until(static () => false, 0.5);
        // After half a second, a click on another row counts normally. This shows that the page
        // does react and was only ignoring the second half of a double click.
        ClickAt(play, Find(PauseContentName.PanningInvert).rect);
        Assert.NotEqual(before, Values());

        // Joins the value keys of the current rows into one string for comparing. A row without
        // arrows adds an empty piece.
        static string Values() => string.Join(' ', Page.CurrentCategory.rows.Select(static row => row.arrows?.valueKey));
    }

    [Theory]
    [InlineData(0.05)]
    [InlineData(0.1)]
    [InlineData(0.2)]
    [InlineData(0.3)]
    public void A_double_click_opens_one_page(double seconds)
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.GameSettings);
        Page.ChangeCategory(PauseModeName.AccessibilitySettings);
        Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(static row => row.entry.name == PauseContentName.NarrationSettings));
        play.Until(static () => false, 1);
        // Narration is a switch on the page that opens. If the second click reached that page, it
        // could change this value, so it is read before and after.
        var before = PauseSettings.All[PauseContentName.Narration].Read();
        var place = PlaceOf(Find(PauseContentName.NarrationSettings).rect);
        // Both clicks use the place measured before the first one, so the second hits whatever the
        // new page has there. The times cover a gap shorter than the change of page and longer
        // ones.
        ClickAt(play, place);
        play.Until(static () => false, seconds);
        ClickAt(play, place);
        play.Until(static () => false, 1);
        Assert.Equal((PauseModeName.NarrationSettings, before), (Page.modeName, PauseSettings.All[PauseContentName.Narration].Read()));
    }

    /// <summary>
    /// The counterpart of the double click: the second click also follows at once, but at another
    /// place. It is meant for the new page and must choose the second tab.
    /// </summary>
    [Fact]
    public void A_quick_click_on_a_new_page_counts_at_another_place_than_the_last_one()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.Game);
        play.Until(static () => false, 1);
        ClickAt(play, Find(PauseContentName.Settings).rect);
        Assert.True(play.Until(static () => Page.modeName == PauseModeName.GameSettings && !PauseMenu.inputsLocked, 1));
        ClickAt(play, Page.categories[1].icon!.rectTransform);
        play.Until(static () => false, 0.6);
        Assert.Equal(PauseModeName.AccessibilitySettings, Page.CurrentCategory.modeName);
    }

    [Fact]
    public void A_quick_click_acts_once_and_on_the_row_that_was_clicked()
    {
        using var play = new Play(Level);
        // One of these clicks comes in the very frame in which the page begins to take clicks.
        for (var frames = 8; frames < 20; frames++)
        {
            GoTo(play, PauseModeName.GameSettings);
            Page.ChangeCategory(PauseModeName.AccessibilitySettings);
            Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(static row => row.entry.name == PauseContentName.NarrationSettings));
            play.Until(static () => false, 0.6);
            ClickAt(play, Find(PauseContentName.NarrationSettings).rect);
            Assert.True(play.Until(static () => Page.modeName == PauseModeName.NarrationSettings, 1));
            // Steps single frames, so that the twelve rounds, from 8 to 19 frames, meet the moment
            // in which the new page begins to react at a different frame each time.
            for (var frame = 0; frame < frames; frame++)
                play.Frame();
            // Scrolls to the end, so that the row to be clicked is in sight and its place can be
            // measured.
            Page.ListPosition = 1;
            var row = Find(PauseContentName.NarrateDescriptions);
            var before = row.entry.CurrentBoolValue;
            ClickAt(play, row.rect);
            // The wheel turns right after the click and moves another row under the pointer. The
            // click must still act on the row it was made on.
            InputFeed.Wheel(new Vector2(0, -1));
            play.Until(static () => false, 0.6);
            // A click that was lost or acted twice would leave the old value. The number of frames
            // is only compared so that a failure names the round.
            Assert.Equal((frames, !before), (frames, row.entry.CurrentBoolValue));
        }

        // Another language builds the page again.
        GoTo(play, PauseModeName.GameSettings);
        Page.ChangeCategory(PauseModeName.DefaultCategory);
        play.Until(static () => false, 0.6);
        Page.ListPosition = 0;
        // Value and place are read before the page is built again. The click then comes 0.05
        // seconds into the rebuilding and still has to switch the value once.
        var (vSync, place) = (Persistence.GetVSync(), PlaceOf(Find(PauseContentName.VSync).rect));
        play.Scene.pauseMenu.StartRoutine(play.Scene.pauseMenu.UpdateCurrentMode());
        play.Until(static () => false, 0.05);
        ClickAt(play, place);
        play.Until(static () => false, 0.6);
        Assert.Equal(!vSync, Persistence.GetVSync());
    }

    [Fact]
    public void The_arrow_beside_a_long_value_can_be_clicked()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.GameSettings);
        Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(static row => row.entry.name == PauseContentName.Language));
        play.Until(static () => false, 0.6);
        var arrows = Find(PauseContentName.Language).arrows!;
        // Steps through the languages without confirming one. The loop ends only at this name, so
        // it has to be among the values.
        while (arrows.valueText.text != "Português (Brasil)")
            Page.ChangeContentValue(1, finerChange: false);
        // The left arrow lies beside the widest part of the row. Español is the value before this
        // one, so the click must have hit the arrow and not the text.
        ClickAt(play, arrows.leftArrow.sign.rectTransform);
        Assert.Equal("Español", arrows.valueText.text);
    }

    [Theory]
    [InlineData(false, PauseModeName.GameSettings)] // a double click
    [InlineData(true, PauseModeName.AdvancedAudioSettings)]
    public void Right_after_the_answer_to_a_question_only_a_click_at_another_place_counts(bool moves, PauseModeName page)
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.GameSettings);
        Page.ChangeCategory(PauseModeName.AudioSettings);
        Assert.True(Page.SelectFirstContentWithName(PauseContentName.RestoreDefaultSettings));
        play.Until(static () => false, 1);
        // Takes the first button of the dialog, which is the one that keeps the player's values.
        var keepMine = play.Scene.pauseMenu.canvas.GetComponentInChildren<ZVDialog>()!.GetComponentInChildren<Button>()!;
        var place = PlaceOf((RectTransform)keepMine.transform);
        ClickAt(play, place);
        // Moves the pointer and changes place as well, so the second click below goes to the row
        // for the advanced audio settings. Otherwise it repeats the click at the button's place.
        if (moves)
            InputFeed.MouseMove(place = PlaceOf(Find(PauseContentName.AdvancedAudioSettings).rect));
        // Long enough for the question to close, but still within the time of a double click. At
        // the same place the second click is dropped; at the new one it opens the page.
        play.Until(static () => false, 0.35);
        ClickAt(play, place);
        play.Until(static () => false, 1);
        Assert.Equal(page, Page.modeName);
    }

    /// <summary>
    /// Covers a switch that is applied at once and one that is applied a moment later, the latter
    /// by key and by mouse.
    /// </summary>
    [Theory]
    [InlineData(PauseModeName.GameSettings, PauseContentName.VSync, false)]
    [InlineData(PauseModeName.NarrationSettings, PauseContentName.Narration, false)] // is applied a moment later
    [InlineData(PauseModeName.NarrationSettings, PauseContentName.Narration, true)]
    public void Ten_presses_a_second_on_a_switch_all_count(PauseModeName page, PauseContentName name, bool byMouse)
    {
        using var play = new Play(Level);
        GoTo(play, page);
        Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(row => row.entry.name == name));
        var setting = PauseSettings.All[name];
        var before = setting.Read();
        // The number of presses is odd, so the switch must end on the other value. If a single
        // press were lost, eight would remain and bring it back to where it began.
        for (var presses = 1; presses <= 9; presses++)
        {
            if (byMouse)
                EventSystem.Click(Find(name).rect.gameObject);
            else
                play.Tap(Key.Return);
            play.Until(static () => false, 0.1);
        }
        play.Until(static () => false, 0.5);
        Assert.NotEqual(before, setting.Read());
        // The saved value and the one in the row must agree once the delayed change has been
        // applied.
        Assert.Equal(setting.Read(), Find(name).entry.CurrentBoolValue);
    }

    /// <summary>
    /// The second press comes while the menu is opening or has just opened. It must not resume the
    /// level, be it from the keyboard or from a pad.
    /// </summary>
    [Theory]
    [InlineData(false, 0.08)]
    [InlineData(false, 0.25)]
    [InlineData(true, 0.08)]
    [InlineData(true, 0.12)]
    [InlineData(true, 0.16)]
    [InlineData(true, 0.2)]
    [InlineData(true, 0.25)]
    public void A_double_press_pauses_and_does_not_go_on(bool byPad, double seconds)
    {
        using var play = new Play(Level).Begin();
        play.RunTo(2);
        var pad = InputFeed.ConnectPad("Pad");
        for (var i = 0; i < 2; i++)
        {
            if (byPad)
                InputFeed.PadDown(pad, PadButton.Start);
            else
                InputFeed.KeyDown(Key.Escape);
            // A press lasts 0.06 seconds, and the wait after it fills up the rest, so the two
            // presses begin the given time apart. With 0.08, the key is up for only 0.02 seconds.
            play.Until(static () => false, 0.06);
            if (byPad)
                InputFeed.PadUp(pad, PadButton.Start);
            else
                InputFeed.KeyUp(Key.Escape);
            play.Until(static () => false, seconds - 0.06);
        }
        play.Until(static () => false, 1);
        Assert.True(play.Scene.paused);
    }

    [Theory]
    [InlineData(PauseContentName.Settings, true)]
    [InlineData(PauseContentName.Continue, false)] // The second press must not pause the level again.
    public void Escape_counts_while_the_last_press_still_acts(PauseContentName pressed, bool staysPaused)
    {
        using var play = new Play(Level).Begin();
        play.RunTo(2);
        play.Tap(Key.Escape);
        play.Until(static () => false, 0.5);
        Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(row => row.entry.name == pressed));
        play.Tap(Key.Space);
        // Escape follows while the press of Space is still being carried out. On Settings it leads
        // back from the page that opens; on Continue it must be swallowed, or the level would
        // pause again.
        play.Until(static () => false, 0.05);
        play.Tap(Key.Escape);
        play.Until(static () => false, 1.5);
        Assert.Equal((staysPaused, PauseModeName.Game), (play.Scene.paused, Page.modeName));
    }

    /// <summary>
    /// The first Escape resumes the level. The second, a quarter of a second later, belongs to the
    /// same hurried double press and is ignored.
    /// </summary>
    [Fact]
    public void Escape_twice_on_the_pause_does_not_pause_again()
    {
        using var play = new Play(Level).Begin();
        play.RunTo(2);
        GoTo(play, PauseModeName.Game);
        play.Tap(Key.Escape);
        play.Until(static () => false, 0.25);
        play.Tap(Key.Escape);
        play.Until(static () => false, 1);
        Assert.False(play.Scene.paused);
    }

    /// <summary>
    /// Either the settings are just opening or they are already open. In both cases the first
    /// Escape leads back to the first page, and the second one must not close that as well.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Escape_twice_on_the_settings_leaves_the_level_paused(bool isOpening)
    {
        using var play = new Play(Level).Begin();
        play.RunTo(2);
        GoTo(play, isOpening ? PauseModeName.Game : PauseModeName.GameSettings);
        if (isOpening)
        {
            Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(static row => row.entry.name == PauseContentName.Settings));
            play.Tap(Key.Space);
        }
        play.Tap(Key.Escape);
        // The page that is already open gets a short gap between the two presses. The opening one
        // gets both without a pause.
        if (!isOpening)
            play.Until(static () => false, 0.1);
        play.Tap(Key.Escape);
        play.Until(static () => false, 1);
        Assert.Equal((true, PauseModeName.Game), (play.Scene.paused, Page.modeName));
    }

    /// <summary>
    /// Begin isn't called, so the level still waits for a press to start. That makes a press that
    /// leaks out of the menu visible in startTheGameCalled.
    /// </summary>
    [Fact]
    public void A_double_press_on_continue_does_not_begin_the_level_behind()
    {
        using var play = new Play(Level);
        play.Tap(Key.Escape);
        play.Until(static () => false, 0.5);
        play.Tap(Key.Space);
        play.Until(static () => false, 0.1);
        play.Tap(Key.Space);
        play.Until(static () => false, 0.4);
        Assert.Equal((false, false), (play.Scene.paused, play.Scene.startTheGameCalled));
        // After the pause of 0.4 seconds, the same key starts the level, so the protection doesn't
        // last too long.
        play.Tap(Key.Space);
        Assert.True(play.Until(() => play.Scene.startTheGameCalled, 1));
    }

    /// <summary>
    /// With two players on one keyboard, the other one may press a key of the level just after the
    /// pause. A press after 0.4 seconds chooses nothing; the same key counts once another second
    /// has passed.
    /// </summary>
    [Theory]
    [InlineData(Key.Q)] // leaves the level
    [InlineData(Key.R)] // starts it again
    [InlineData(Key.F)] // goes on
    public void Whoever_still_plays_when_the_other_player_pauses_chooses_nothing(Key key)
    {
        using var play = new Play(Level, settings: "switcherTwoPlayer=1").Begin();
        play.RunTo(2);
        play.Tap(Key.Escape);
        play.Until(static () => false, 0.4);
        play.Tap(key);
        play.Until(static () => false, 1);
        Assert.True(play.Scene.paused);
        play.Tap(key);
        play.Until(static () => false, 0.4);
        // A letter has only selected its entry.
        if (key != Key.F)
            play.Tap(key);
        // Leaving or restarting may remove the scene altogether, so its existence is checked
        // before paused is read.
        Assert.True(play.Until(() => !play.Scene.Exists() || !play.Scene.paused, 5));
    }

    [Fact]
    public void A_pad_alone_changes_a_setting_and_goes_back()
    {
        using var play = new Play(Level).Begin();
        play.RunTo(2);
        var pad = InputFeed.ConnectPad("Pad");
        // Start pauses with Continue selected. Up goes round to Quit and then to Settings, and
        // South opens the page on its selector of tabs.
        Push(PadButton.Start);
        Push(PadButton.Up);
        Push(PadButton.Up);
        Push(PadButton.South);
        Assert.Equal(PauseModeName.GameSettings, Page.modeName);
        // Two steps right lead to the audio tab, and Down goes to its first row, the main volume.
        // Left then lowers it by one.
        Push(PadButton.Right);
        Push(PadButton.Right);
        Push(PadButton.Down);
        var volume = scrGameManager.volume;
        Push(PadButton.Left);
        Assert.Equal(volume - 1, scrGameManager.volume);
        // East goes back one page at a time, first to the pause page and then into the level.
        Push(PadButton.East);
        Assert.Equal(PauseModeName.Game, Page.modeName);
        Push(PadButton.East);
        Assert.False(play.Scene.paused);

        void Push(PadButton button)
        {
            InputFeed.PadDown(pad, button);
            play.Frame();
            InputFeed.PadUp(pad, button);
            play.Until(static () => false, 0.5);
        }
    }

    [Fact]
    public void Every_example_of_a_sound_is_heard()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.SoundGlossary);
        PauseContentName[] volumes =
        [
            PauseContentName.BeatsoundsVolume,
            PauseContentName.HitsoundsVolume,
            PauseContentName.CountingVoiceVolume,
            PauseContentName.CuesoundsVolume,
            PauseContentName.FeedbackVolume,
            PauseContentName.InterfaceVolume,
            PauseContentName.DialogueVolume,
            PauseContentName.EditorUIVolume,
            PauseContentName.PanningStrength,
            PauseContentName.PanningStrength2P,
        ];
        // The volumes have no choices and get an empty one. The rows of the glossary give one
        // example for each of their choices.
        var examples = volumes
            .Select(static name => (name, ""))
            .Concat(
                Page.CurrentCategory.rows.SelectMany(static row =>
                    row.entry.stringSelectablesValue.Select(choice => (row.entry.name, choice))
                )
            )
            .ToArray();
        // Makes sure that the glossary really has been read, since an empty list would pass the
        // check below.
        Assert.True(examples.Length > 50);
        var silent = new List<string>();
        foreach (var (name, choice) in examples)
        {
            PauseMenuAudioPreview.PlayPreviewAudio(name, choice);
            play.Frame();
            play.Frame();
            // The game is paused, so only a source that ignores the pause of the listener can be
            // heard. It must also have a clip and be playing two frames after the call.
            if (
                !AudioManager.Instance!.liveSources.Exists(static s =>
                    s.Exists() && s.isPlaying && s.ignoreListenerPause && s.clip is not null
                )
            )
                silent.Add($"{name} {choice}");
            // Stops the example, so that its rest isn't taken for the sound of the next one.
            PauseMenuAudioPreview.StopPreviewAudio();
            play.Frame();
        }
        Assert.Empty(silent);
        // The fragment fits "sound" with a small or a capital letter as well as "found", so it
        // catches complaints about sounds and about missing files.
        Assert.DoesNotContain(play.Complaints, static line => line.Contains("ound"));
    }

    /// <summary>
    /// No frame runs between the two calls, so the opening is still under way when the menu is
    /// closed. The rest of the opening must not show the menu or its camera afterwards.
    /// </summary>
    [Fact]
    public void A_menu_that_closes_in_the_frame_in_which_it_opened_stays_closed()
    {
        using var play = new Play(Level).Begin();
        play.Scene.TogglePauseGame();
        play.Scene.TogglePauseGame();
        play.Until(static () => false, 1);
        Assert.Equal((false, false), (play.Scene.pauseMenu.showing, play.Scene.pauseMenu.pauseMenuCamera.enabled));
        // The menu must still open normally after that, and take input within half a second.
        play.Tap(Key.Escape);
        Assert.True(play.Until(static () => !PauseMenu.inputsLocked, 0.5));
    }

    /// <summary>
    /// Narration is on, so the count of spoken texts would grow if the menu read the row aloud over
    /// its own example.
    /// </summary>
    [Fact]
    public void Nobody_talks_over_the_example_of_a_sound()
    {
        using var play = new Play(Level, settings: "narration=1");
        GoTo(play, PauseModeName.SoundGlossary);
        var said = Speech.Spoken.Count;
        scnGame.instance.pauseMenu.StartRoutine(Page.SelectContent(-1));
        play.Until(static () => false, 1);
        Assert.Equal(said, Speech.Spoken.Count);
    }

    [Fact]
    public void A_page_that_was_left_from_its_last_row_is_read_again()
    {
        using var play = new Play(Level, settings: "narration=1");
        GoTo(play, PauseModeName.GameSettings);
        GoTo(play, PauseModeName.NarrationSettings);
        // One step up from the first row goes round to the last. The page is left from there, so
        // the menu has a last row to remember.
        Page.CurrentContentIndex--;
        play.Until(static () => false, 0.5);
        play.Tap(Key.Escape);
        Assert.True(play.Until(static () => !PauseMenu.inputsLocked && Page.modeName == PauseModeName.GameSettings, 2));
        GoTo(play, PauseModeName.NarrationSettings);
        // The newest text must begin with the name of the page, which shows that it is announced
        // again and not skipped as already read.
        Assert.StartsWith("Reading aloud, menu", Speech.Spoken[^1], StringComparison.Ordinal);
    }

    [Fact]
    public void A_confirmed_value_is_said()
    {
        using var play = new Play(Level, settings: "narration=1");
        GoTo(play, PauseModeName.GameSettings);
        Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(static r => r.entry.name == PauseContentName.Fullscreen));
        Page.ChangeContentValue(1, finerChange: false);
        play.Frame();
        // Fullscreen only takes effect when confirmed. Until then the voice adds how to confirm
        // it, and afterwards it says the value alone.
        Assert.Equal("On, Press to confirm. ", Speech.Spoken[^1]);
        scnGame.instance.pauseMenu.StartRoutine(Page.SelectContent(-1));
        play.Until(static () => false, 1);
        Assert.Equal("On. ", Speech.Spoken[^1]);
    }

    [Fact]
    public void A_value_that_was_not_confirmed_goes_back_and_a_confirmed_language_is_there_at_once()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.GameSettings);
        var row = Select(PauseContentName.Language);
        Page.ChangeContentValue(1, finerChange: false);
        Assert.Equal("Español", row.arrows!.valueText.text);
        // Leaving the row without a confirmation puts the old value back. The same is then tried
        // with a click on the right arrow in place of a key.
        Page.CurrentContentIndex++;
        Assert.Equal("English", row.arrows.valueText.text);
        play.Until(static () => false, 0.5);
        Click(row.arrows, PauseModeContentArrows.Width - 3);
        Assert.Equal("Español", row.arrows.valueText.text);
        Page.CurrentContentIndex++;
        Assert.Equal("English", row.arrows.valueText.text);

        Select(PauseContentName.Language);
        Page.ChangeContentValue(1, finerChange: false);
        play.Game.Frame();
        scnGame.instance.pauseMenu.StartRoutine(Page.SelectContent(-1));
        play.Until(static () => false, 1);
        // The confirmed language is saved and applied at once: the page is built again in Spanish,
        // with the same row selected and the input free.
        Assert.Equal(SystemLanguage.Spanish, Persistence.GetLanguage());
        Assert.Equal((PauseContentName.Language, false), (Page.CurrentContentData.name, PauseMenu.inputsLocked));
        Assert.Equal(ZVString.Get("pauseMenu.Settings"), Page.TitleText);
        // Needed beside the check above, because with the language unchanged both sides would read
        // "Settings" and agree.
        Assert.NotEqual("Settings", Page.TitleText);

        // Calls the handler of the arrows itself, with a point given in units from the left edge
        // of their area, so neither the fed mouse nor the timing of clicks plays a part.
        void Click(PauseModeContentArrows arrows, float x)
        {
            var place = (RectTransform)arrows.transform;
            arrows.OnPointerClick(
                new PointerEvent { button = 0, position = place.LocalToScreen(new Vector2(place.rect.x + x, place.rect.y + 5)) }
            );
        }

        static PauseRow Select(PauseContentName name)
        {
            Page.SelectDirectly(Page.CurrentCategory.rows.FindIndex(r => r.entry.name == name));
            return Find(name);
        }
    }

    /// <summary>
    /// Goes through all pages, tabs and rows in each language. The texts that don't fit are
    /// collected and not asserted one by one, so a single run lists them all.
    /// </summary>
    [Fact]
    public void Every_page_has_its_words_in_every_language_and_none_is_cut()
    {
        using var play = new Play(Level);
        var cut = new List<string>();
        foreach (var language in ZVString.AvailableLanguages.ToArray())
        {
            ZVString.ChangeLanguage(language, setLanguageForVoice: false);
            foreach (var page in PauseMenuData.Shared.modes.Select(static m => m.name))
            {
                // The language changes while the level runs, so each page has to be opened again
                // to be built with the new words.
                GoTo(play, page);
                foreach (var category in Page.categories.ToArray())
                {
                    Page.ChangeCategory(category.modeName);
                    for (var i = 0; i < category.rows.Count; i++)
                    {
                        // The explanation belongs to the selected row, so each row is selected
                        // before detailFits is read.
                        Page.SelectDirectly(i);
                        if (!scnGame.instance.pauseMenu.detailFits)
                            cut.Add($"{language}: explanation of {category.rows[i].entry.name}");
                        if (category.rows[i].label is { } label && !PauseWords.Fits(label))
                            cut.Add($"{language}: {label.text}");
                        cut.AddRange(CutChoices(category.rows[i]).Select(text => $"{language}: {text}"));
                    }
                }
            }
        }
        Assert.Empty(cut);
        Assert.DoesNotContain(play.Lines, static line => line.Contains("no key"));
    }

    /// <summary>Steps through the values that are words, and returns those that don't fit into two lines of the selected row.</summary>
    private static IEnumerable<string> CutChoices(PauseRow row)
    {
        // Numbers, switches, resolutions and the names of languages are left out; the other kinds
        // of values are taken as words.
        var isWord =
            row.entry.valueType
            is not (
                PauseContentValueType.Int
                or PauseContentValueType.Bool
                or PauseContentValueType.LanguageLocalization
                or PauseContentValueType.Resolution
            );
        if (!isWord || row.arrows is not { canChangeContentValue: true } arrows)
            yield break;
        // Goes to the first value before looking, so that no value is missed wherever the row
        // stood.
        while (row.entry.CanChangeLeft)
            arrows.ChangeContentValue(-1, shiftPressed: false);
        while (true)
        {
            if (arrows.valueText.lineCount > 2 || !PauseWords.Fits(arrows.valueText))
                yield return $"{row.entry.name} {arrows.valueText.text}";
            // Checked after the text has been measured, so the last value is included. The row is
            // left on that value. As this is an iterator, the steps are only taken while the
            // caller goes through the results.
            if (!row.entry.CanChangeRight)
                yield break;
            arrows.ChangeContentValue(1, shiftPressed: false);
        }
    }

    /// <summary>Opens a page and visits the rows whose values change without a confirmation.</summary>
    private static void EachValue(Play play, Action<PauseRow> visit)
    {
        var seen = new HashSet<PauseContentName>();
        foreach (var (page, tab) in lists)
        {
            GoTo(play, page);
            Page.ChangeCategory(tab);
            // A name can come on more than one page, and seen lets it through once. Add stands
            // last in the condition, so only rows that are really visited are noted.
            foreach (var row in Page.CurrentCategory.rows)
                if (row.arrows is not null && !row.entry.needsConfirmation && seen.Add(row.entry.name))
                    visit(row);
        }
    }

    /// <summary>
    /// Pauses the level first if it is running, then changes to the page. It returns only when that
    /// page is shown and takes input, and fails if this takes longer than a second.
    /// </summary>
    private static void GoTo(Play play, PauseModeName page)
    {
        if (!play.Scene.paused)
        {
            play.Scene.TogglePauseGame();
            play.Until(static () => !PauseMenu.inputsLocked, 1);
        }
        play.Scene.pauseMenu.StartRoutine(play.Scene.pauseMenu.ChangeMode(page, isGoingBackToLastMode: false));
        Assert.True(play.Until(() => !PauseMenu.inputsLocked && Page.modeName == page, 1));
    }

    /// <summary>
    /// Looks only in the tab that is shown, so the tab has to be chosen before. For a name that
    /// isn't there, the result is null in spite of its type.
    /// </summary>
    private static PauseRow Find(PauseContentName name) => Page.CurrentCategory.Find(name)!;

    private static Vector2 PlaceOf(RectTransform target) => target.LocalToScreen(target.rect.center);

    private static void ClickAt(Play play, RectTransform target) => ClickAt(play, PlaceOf(target));

    /// <summary>
    /// Holds the button for 0.05 seconds and runs just one frame after the release. What the click
    /// causes may still be under way, so callers add their own wait or use the gap for a second
    /// click.
    /// </summary>
    private static void ClickAt(Play play, Vector2 place)
    {
        InputFeed.MouseMove(place);
        InputFeed.MouseDown(0);
        play.Until(static () => false, 0.05);
        InputFeed.MouseUp(0);
        play.Frame();
    }

    /// <summary>
    /// Selects a row by its name and confirms it. A question that this opens has to be answered by
    /// thenKey, since the menu must take input again at the end.
    /// </summary>
    private static void Press(Play play, PauseContentName name, Key? thenKey = null)
    {
        Assert.True(Page.SelectFirstContentWithName(name));
        play.Until(static () => false, 0.6);
        if (thenKey is { } key)
        {
            play.Tap(key);
            play.Until(static () => false, 0.6);
        }
        Assert.False(PauseMenu.inputsLocked);
    }

    /// <summary>Chooses the usual values of the page, and agrees to the question.</summary>
    private static void Restore(Play play)
    {
        // The first button of the question keeps the player's values, so Right goes to the other
        // one before Space. Whether the menu is free afterwards isn't checked here, because a
        // second question may follow.
        Assert.True(Page.SelectFirstContentWithName(PauseContentName.RestoreDefaultSettings));
        play.Until(static () => false, 0.6);
        play.Tap(Key.Right);
        play.Tap(Key.Space);
        play.Until(static () => false, 0.6);
    }

    [Fact]
    public void With_a_calm_picture_the_noise_over_a_page_is_slow()
    {
        using var play = new Play(Level);
        Persistence.SetReducedFlash(true);
        GoTo(play, PauseModeName.GameSettings);
        play.Scene.pauseMenu.StartRoutine(play.Scene.pauseMenu.PlayStaticAnimation(2));
        play.Frame();
        var noise = GameObject.Find("Static")!.GetComponent<Image>()!;
        // Counts how often the picture of the noise changes within 60 frames. Four to six changes
        // mean a new picture about every 10 to 15 frames.
        var changes = 0;
        for (var i = 0; i < 60; i++)
        {
            var before = noise.sprite;
            play.Frame();
            changes += noise.sprite == before ? 0 : 1;
        }
        Assert.InRange(changes, 4, 6);
    }

    [Fact]
    public void F8_also_switches_the_voice_on_the_page_that_names_it()
    {
        using var play = new Play(Level, settings: "narration=1");
        GoTo(play, PauseModeName.NarrationSettings);
        // Narration is on at the start, so the first press turns it off and the second on again.
        // The saved value and the row on the open page must both follow.
        foreach (var on in (bool[])[false, true])
        {
            play.Tap(Key.F8);
            play.Until(static () => false, 0.6);
            Assert.Equal((on, on), (Persistence.GetNarration(), Find(PauseContentName.Narration).entry.CurrentBoolValue));
        }
    }

    [Fact]
    public void A_click_between_the_name_and_the_value_of_another_row_only_selects_it()
    {
        using var play = new Play(Level);
        GoTo(play, PauseModeName.GameSettings);
        Page.ChangeCategory(PauseModeName.AudioSettings);
        play.Until(static () => false, 1);
        var row = Find(PauseContentName.BeatsoundsVolume);
        var before = row.arrows!.valueText.text;
        var area = (RectTransform)row.arrows.transform;
        // The point lies 20 units inside the left edge of the arrows' area, beside the value. The
        // row wasn't selected before, so the click may select it but not change the volume.
        ClickAt(play, area.LocalToScreen(new(area.rect.xMin + 20, area.rect.center.Y)));
        play.Until(static () => false, 0.3);
        Assert.Equal((PauseContentName.BeatsoundsVolume, before), (Page.CurrentContentData.name, row.arrows.valueText.text));
    }
}
